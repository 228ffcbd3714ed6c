/*
 * Describes the browser's menu bar as plain data: menus hold sections, and sections hold entries
 * with a command, a label, keys and whether they can be chosen. Labels come from the shared
 * command table and are translated on each call. Only the Language menu depends on the state
 * passed in; the other entries are enabled throughout.
 */
import { shownKeys } from "#page/lib/commandKeys.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { type CommandId, COMMANDS } from "#shared/commands.ts";
import { languageCommand } from "#shared/languageCommand.ts";
import type { LanguageMenuState } from "#shared/LanguageMenuState.ts";

export interface WebMenu {
  readonly label: string;
  readonly sections: readonly WebMenuSection[];
}

export interface WebMenuSection {
  readonly title?: string;
  readonly entries: readonly WebMenuEntry[];
}

export interface WebMenuEntry {
  /**
   * A plain string rather than a CommandId, since the language switches carry commands built from
   * a locale code.
   */
  readonly command: string;
  readonly label: string;
  readonly shortcut?: string | undefined;
  readonly isEnabled: boolean;
}

/** The menus of the desktop, without what a browser can't do. */
export function webMenus(languages: LanguageMenuState | null): readonly WebMenu[] {
  return [
    {
      label: t("File"),
      // The browser keeps the keys of new windows to itself.
      sections: [{ entries: [{ ...entry("newProject"), shortcut: undefined }, entry("settings")] }],
    },
    {
      label: t("Edit"),
      sections: [
        section("undo", "redo"),
        section("cut", "copy", "paste", "selectAll", "duplicate", "delete", "deselect", "lock"),
        section("bringToFront", "sendToBack"),
      ],
    },
    {
      label: t("View"),
      sections: [
        section("toggleInspector"),
        section("zoomIn", "zoomOut", "actualSize", "focusOnSelection"),
      ],
    },
    { label: t("Language"), sections: languageSections(languages) },
    { label: t("Help"), sections: [section("help")] },
  ];
}

/**
 * Null stands for no reported state: the fixed entries are still listed, but all disabled, and
 * there are no languages to switch to.
 */
function languageSections(state: LanguageMenuState | null): readonly WebMenuSection[] {
  const locales = state?.locales ?? [];
  // With a single language, previous and next are disabled and the "Switch To" section is dropped.
  const hasSeveral = locales.length > 1;
  const switches = locales.map(({ code, label }) => ({
    command: languageCommand(code),
    label,
    isEnabled: code !== state?.activeCode,
  }));
  return [
    { entries: [entry("previousLanguage", hasSeveral), entry("nextLanguage", hasSeveral)] },
    { entries: [entry("baseLanguage", state?.isBase === false)] },
    ...(hasSeveral ? [{ title: t("Switch To"), entries: switches }] : []),
    { entries: [entry("revertLanguage", state?.canRevert === true)] },
    {
      entries: [
        entry("editTranslations", state?.canEditTranslations === true),
        entry("manageLanguages", state !== null),
      ],
    },
  ];
}

const section = (...ids: readonly CommandId[]): WebMenuSection => ({
  entries: ids.map((id) => entry(id)),
});

function entry(id: CommandId, isEnabled = true): WebMenuEntry {
  // A command without a label in the table gets an empty one.
  const { label = "" } = COMMANDS[id];
  return { command: id, label: t(label), shortcut: shownKeys(id), isEnabled };
}
