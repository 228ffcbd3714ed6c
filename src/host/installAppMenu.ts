/*
 * Turns the command table, the open project's languages and the host's translations into the menu
 * bar handed to the shell. Choices leave through the actions: commands and languages go to send as
 * ids, while the projects folder and the update check have callbacks of their own. The language
 * state shown last is kept between builds: showLanguages rebuilds only when a new state differs
 * from it, and refresh rebuilds from it regardless.
 */
import { deepEqual } from "#domain/core/deepEqual.ts";
import { type CommandId, COMMANDS } from "#shared/commands.ts";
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
    // The bar comes before the assignment on purpose: if building it throws on a damaged state,
    // both the old bar and the old state remain, and a later refresh still works.
    shell.setMenuBar(menus(shell, actions, state));
    languages = state;
  };
  const refresh = (): void => {
    show(languages);
  };
  // Sets a first bar with no project open, before the caller can report any languages.
  refresh();
  return {
    refresh,
    showLanguages(state) {
      // The page tells the state after every redraw of its language bar.
      if (!deepEqual(state, languages)) show(state);
    },
  };
}

/** Makes the item of a command. */
type MakeItem = (id: CommandId, isEnabled?: boolean) => CommandItem;

const SEPARATOR: MenuItem = { kind: "separator" };

function menus(
  shell: DesktopShell,
  actions: AppMenuActions,
  languages: LanguageMenuState | null,
): readonly Menu[] {
  const item: MakeItem = (id, isEnabled = true) => {
    // Only the first of a command's keys is shown beside its label. The default label keeps t
    // supplied with a string for commands that have none.
    const { label = "", keys, when } = COMMANDS[id];
    return {
      kind: "command",
      label: t(label),
      accelerator: keys?.[0],
      // All other keys go to the page first.
      isRegistered: when === "anywhere",
      isEnabled,
      choose: () => {
        actions.send(id);
      },
    };
  };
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
  // The ampersand makes the first letter of the translated label the access key: "File" becomes
  // "&File".
  const menu = (label: string, items: readonly MenuItem[]): Menu => ({
    label: `&${t(label)}`,
    items,
  });

  // Labels are translated during each build, which is why a rebuild is enough after a change of
  // language. Reload and the developer tools appear only in a build that isn't installed, and the
  // update check only when its callback was given.
  return [
    menu("File", [
      item("newProject"),
      item("settings"),
      action("Show Projects Folder", actions.revealDataDirectory),
      SEPARATOR,
      standard("Exit", "quit"),
    ]),
    menu("Edit", [
      item("undo"),
      item("redo"),
      SEPARATOR,
      item("cut"),
      item("copy"),
      item("paste"),
      item("selectAll"),
      item("duplicate"),
      item("delete"),
      item("deselect"),
      item("lock"),
      SEPARATOR,
      item("bringToFront"),
      item("sendToBack"),
    ]),
    menu("View", [
      item("toggleInspector"),
      SEPARATOR,
      item("zoomIn"),
      item("zoomOut"),
      item("actualSize"),
      item("focusOnSelection"),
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
    menu("Language", languageMenu(item, actions.send, languages)),
    menu("Help", [
      item("help"),
      SEPARATOR,
      ...(actions.checkForUpdates ? [action("Check for Updates…", actions.checkForUpdates)] : []),
      standard("About Zentarro", "about"),
    ]),
  ];
}

/**
 * Commands that don't apply stay in place but disabled; only the list of languages comes and goes.
 * One locale gives 10 entries, separators included; two give 14, adding a separator, the heading
 * and two switches.
 */
function languageMenu(
  item: MakeItem,
  send: AppMenuActions["send"],
  state: LanguageMenuState | null,
): readonly MenuItem[] {
  const locales = state?.locales ?? [];
  const hasSeveral = locales.length > 1;
  // TypeScript follows this constant back to the null check, so state.isBase below needs no check
  // of its own.
  const hasProject = state !== null;
  // The active language stays in the list but can't be chosen. The others send an id built from
  // their code.
  const switches = locales.map(({ code, label }): MenuItem => ({
    kind: "command",
    // A project's own words: neither translated nor with an access key.
    label: label.replaceAll("&", "&&"),
    isEnabled: code !== state?.activeCode,
    choose: () => {
      send(languageCommand(code));
    },
  }));
  // A caption in the form of a disabled command, so its choose has nothing to do.
  const heading: MenuItem = {
    kind: "command",
    label: t("Switch To"),
    isEnabled: false,
    choose: () => undefined,
  };
  return [
    item("previousLanguage", hasSeveral),
    item("nextLanguage", hasSeveral),
    SEPARATOR,
    item("baseLanguage", hasProject && !state.isBase),
    ...(hasSeveral ? [SEPARATOR, heading, ...switches] : []),
    SEPARATOR,
    item("revertLanguage", state?.canRevert === true),
    SEPARATOR,
    item("editTranslations", state?.canEditTranslations === true),
    item("manageLanguages", hasProject),
    item("copyLocalizationPrompt", hasProject),
  ];
}
