import type { ReactNode } from "react";
import type { AppCommandId } from "#shared/commands.ts";
import { HelpDialog } from "../features/help/HelpDialog.tsx";
import { NewProjectDialog } from "../features/projects/NewProjectDialog.tsx";
import { SettingsDialog } from "../features/settings/SettingsDialog.tsx";
import type { DialogBaseProps } from "../ui/useDialogs.tsx";
import type { Navigation } from "./navigation.ts";

export interface AppDialogProps extends Navigation {
  /** Starts the tour of the editor; absent while no project is open. */
  readonly onTour: (() => void) | undefined;
}

/** What the commands that work anywhere open. They may take anything of the navigation as props. */
export const APP_DIALOGS = {
  newProject: NewProjectDialog,
  settings: SettingsDialog,
  help: HelpDialog,
} satisfies Record<AppCommandId, (props: AppDialogProps & DialogBaseProps) => ReactNode>;

export function isAppDialog(command: string): command is keyof typeof APP_DIALOGS {
  return Object.hasOwn(APP_DIALOGS, command);
}
