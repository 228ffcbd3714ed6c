import type { ReactNode } from "react";
import { HelpDialog } from "../features/help/HelpDialog.tsx";
import { NewProjectDialog } from "../features/projects/NewProjectDialog.tsx";
import { SettingsDialog } from "../features/settings/SettingsDialog.tsx";
import type { DialogBaseProps } from "../ui/useDialogs.tsx";
import type { Navigation } from "./navigation.ts";

export interface AppDialogProps extends Navigation {
  /** Starts the tour of the editor; absent while no project is open. */
  readonly onTour: (() => void) | undefined;
}

/**
 * The application's dialogs, each by the menu command that opens it. They may take anything of the
 * navigation as props.
 */
export const APP_DIALOGS = {
  newProject: NewProjectDialog,
  settings: SettingsDialog,
  help: HelpDialog,
} satisfies Record<string, (props: AppDialogProps & DialogBaseProps) => ReactNode>;

export function isAppDialog(command: string): command is keyof typeof APP_DIALOGS {
  return Object.hasOwn(APP_DIALOGS, command);
}
