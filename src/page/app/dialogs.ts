import type { ReactNode } from "react";
import { NewProjectDialog } from "../features/projects/NewProjectDialog.tsx";
import { SettingsDialog } from "../features/settings/SettingsDialog.tsx";
import type { DialogBaseProps } from "../ui/useDialogs.tsx";
import type { Navigation } from "./navigation.ts";

/**
 * The application's dialogs, each by the menu command that opens it. They may take anything of the
 * navigation as props.
 */
export const APP_DIALOGS = {
  newProject: NewProjectDialog,
  settings: SettingsDialog,
} satisfies Record<string, (props: Navigation & DialogBaseProps) => ReactNode>;

export function isAppDialog(command: string): command is keyof typeof APP_DIALOGS {
  return Object.hasOwn(APP_DIALOGS, command);
}
