import { t } from "#page/lib/interfaceLanguage.ts";
import { type Command, COMMAND_GROUPS } from "#shared/commands.ts";
import { heading, type HelpTopic, shortcuts } from "../HelpTopic.ts";

/** Written from the commands themselves, so that it never promises keys that do nothing. */
export const SHORTCUTS: HelpTopic = {
  id: "shortcuts",
  title: t("Keyboard Shortcuts"),
  icon: "keyboard",
  heading: t("Keyboard Shortcuts"),
  subtitle: t("Keyboard shortcuts and canvas gestures."),
  seeAlso: ["editing", "shapes"],
  blocks: Object.entries(COMMAND_GROUPS).flatMap(([group, commands]) => [
    heading(group),
    shortcuts(Object.values(commands).flatMap(shortcut)),
  ]),
};

function shortcut({ help, gesture, keys }: Command): (readonly [string, string])[] {
  const shown = gesture ?? keys?.[0]?.replace("Escape", "Esc");
  return help && shown ? [[shown, help]] : [];
}
