import { deepEqual } from "#domain/core/deepEqual.ts";
import { languageCommand } from "#shared/languageCommand.ts";
import type { LanguageMenuState } from "#shared/LanguageMenuState.ts";
import { t } from "./hostLanguage.ts";
import type {
  CommandItem,
  DesktopShell,
  Menu,
  MenuItem,
  StandardItem,
} from "./shell/DesktopShell.ts";

export interface AppMenuActions {
  /** Takes the id of a chosen command to the page. */
  send(command: string): void;
  revealDataDirectory(): void;
  /** Absent where the application doesn't update itself. */
  readonly checkForUpdates?: (() => void) | undefined;
}

export interface AppMenu {
  /** Shows the languages of the open project; null when none is open. */
  showLanguages(state: LanguageMenuState | null): void;
  /** Labels everything anew in the interface's language. */
  refresh(): void;
}

/** The menu bar. It can't be changed in place: every change builds it anew. */
export function installAppMenu(shell: DesktopShell, actions: AppMenuActions): AppMenu {
  let languages: LanguageMenuState | null = null;
  const show = (state: LanguageMenuState | null): void => {
    shell.setMenuBar(menus(shell, actions, state));
    languages = state;
  };
  const refresh = (): void => {
    show(languages);
  };
  refresh();
  return {
    refresh,
    showLanguages(state) {
      // The page tells the state after every redraw of its language bar.
      if (!deepEqual(state, languages)) show(state);
    },
  };
}

/** Makes the item of a command of the page. */
type MakeItem = (
  label: string,
  command: string,
  accelerator?: string,
  isEnabled?: boolean,
) => CommandItem;

const SEPARATOR: MenuItem = { kind: "separator" };

/** Commands whose dialogs and panels the page doesn't have yet. */
const COMING_COMMANDS: ReadonlySet<string> = new Set(["settings", "toggleInspector", "help"]);

function menus(
  shell: DesktopShell,
  actions: AppMenuActions,
  languages: LanguageMenuState | null,
): readonly Menu[] {
  const item: MakeItem = (
    label,
    command,
    accelerator,
    isEnabled = !COMING_COMMANDS.has(command),
  ) => ({
    kind: "command",
    label: t(label),
    accelerator,
    isEnabled,
    choose: () => {
      actions.send(command);
    },
  });
  /** The keys choose it wherever the focus is; all other keys go to the page first. */
  const registered: MakeItem = (...values) => ({ ...item(...values), isRegistered: true });
  const action = (label: string, choose: () => void): MenuItem => ({
    kind: "command",
    label: t(label),
    choose,
  });
  const standard = (label: string, role: StandardItem): MenuItem => ({
    kind: "standard",
    label: t(label),
    role,
  });
  const menu = (label: string, items: readonly MenuItem[]): Menu => ({
    label: `&${t(label)}`,
    items,
  });

  return [
    menu("File", [
      registered("New Project…", "newProject", "Ctrl+N"),
      registered("Settings…", "settings", "Ctrl+,"),
      action("Show Projects Folder", actions.revealDataDirectory),
      SEPARATOR,
      standard("Exit", "quit"),
    ]),
    menu("Edit", [
      item("Undo", "undo", "Ctrl+Z"),
      item("Redo", "redo", "Ctrl+Shift+Z"),
      SEPARATOR,
      item("Cut", "cut", "Ctrl+X"),
      item("Copy", "copy", "Ctrl+C"),
      item("Paste", "paste", "Ctrl+V"),
      item("Select All", "selectAll", "Ctrl+A"),
      item("Duplicate", "duplicate", "Ctrl+D"),
      item("Delete", "delete", "Delete"),
      item("Deselect", "deselect", "Escape"),
      item("Lock / Unlock", "lock", "Ctrl+L"),
      SEPARATOR,
      item("Bring to Front", "bringToFront", "Ctrl+Shift+]"),
      item("Send to Back", "sendToBack", "Ctrl+Shift+["),
    ]),
    menu("View", [
      item("Show / Hide Inspector", "toggleInspector", "Ctrl+Alt+I"),
      SEPARATOR,
      item("Zoom In", "zoomIn", "Ctrl+="),
      item("Zoom Out", "zoomOut", "Ctrl+-"),
      item("Actual Size", "actualSize", "Ctrl+0"),
      item("Focus on Selection", "focusOnSelection", "F"),
      SEPARATOR,
      standard("Toggle Full Screen", "fullScreen"),
      ...(shell.build.isInstalled
        ? []
        : [
            SEPARATOR,
            standard("Reload", "reload"),
            standard("Toggle Developer Tools", "developerTools"),
          ]),
    ]),
    menu("Language", languageMenu(item, languages)),
    menu("Help", [
      registered("Zentarro Help", "help", "F1"),
      SEPARATOR,
      ...(actions.checkForUpdates ? [action("Check for Updates…", actions.checkForUpdates)] : []),
      standard("About Zentarro", "about"),
    ]),
  ];
}

function languageMenu(item: MakeItem, state: LanguageMenuState | null): readonly MenuItem[] {
  const locales = state?.locales ?? [];
  const hasSeveral = locales.length > 1;
  const hasProject = state !== null;
  const switches = locales.map(({ code, label }): MenuItem => ({
    ...item("", languageCommand(code), undefined, code !== state?.activeCode),
    // A project's own words: neither translated nor with an access key.
    label: label.replaceAll("&", "&&"),
  }));
  return [
    item("Previous Language", "previousLanguage", "Ctrl+[", hasSeveral),
    item("Next Language", "nextLanguage", "Ctrl+]", hasSeveral),
    SEPARATOR,
    item("Switch to Base Language", "baseLanguage", "Ctrl+Alt+0", hasProject && !state.isBase),
    ...(hasSeveral ? [SEPARATOR, item("Switch To", "", undefined, false), ...switches] : []),
    SEPARATOR,
    item("Revert to Base Language…", "revertLanguage", undefined, state?.canRevert === true),
    SEPARATOR,
    item("Edit Translations…", "editTranslations", undefined, state?.canEditTranslations === true),
    item("Manage Languages…", "manageLanguages", undefined, hasProject),
    item("Copy AI Localization Prompt", "copyLocalizationPrompt", undefined, hasProject),
  ];
}
