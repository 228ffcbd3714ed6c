import { type KeyPress, matchesAccelerator, shownAccelerator } from "#shared/accelerators.ts";
import { type CommandId, COMMANDS } from "#shared/commands.ts";
import { arrange, interfaceLocale } from "./interfaceLanguage.ts";

/** Whether just the command's keys are pressed. */
export function isPressed(press: KeyPress, id: CommandId): boolean {
  const { keys = [], code } = COMMANDS[id];
  return keys.some((combination) => matchesAccelerator(press, combination, code));
}

/**
 * Which of the commands the keys stand for. What a key types counts before its place: "+" zooms in
 * also where a keyboard has it in the place of "]".
 */
export function pressedCommand<Id extends CommandId>(
  press: KeyPress,
  ids: readonly Id[],
): Id | undefined {
  const isPlaced = (id: Id) => COMMANDS[id].code !== undefined;
  const typed = ids.filter((id) => !isPlaced(id));
  return pressedAmong(press, typed) ?? pressedAmong(press, ids.filter(isPlaced));
}

/** Shift may be held as well, unless another command names it or it makes a capital of a letter. */
function pressedAmong<Id extends CommandId>(
  { key, code, ctrlKey, shiftKey, altKey, metaKey }: KeyPress,
  ids: readonly Id[],
): Id | undefined {
  const press = { key, code, ctrlKey, shiftKey, altKey, metaKey };
  const exact = ids.find((id) => isPressed(press, id));
  if (exact || (key.length === 1 && !ctrlKey)) return exact;
  return ids.find((id) => isPressed({ ...press, shiftKey: false }, id));
}

/** A tooltip that names the command's keys: "Zoom in (Ctrl+=)". */
export function withKeys(text: string, id: CommandId): string {
  const shown = shownKeys(id);
  return shown ? arrange(`${text} (${shown})`) : text;
}

/** The command's keys as the user's keyboard names them. */
export function shownKeys(id: CommandId): string {
  const [keys = ""] = COMMANDS[id].keys ?? [];
  return shownAccelerator(keys, interfaceLocale(), isMac());
}

/** The command's keys for assistive technology. */
export function ariaKeys(id: CommandId): string | undefined {
  return COMMANDS[id].keys?.[0]?.replace("Ctrl", isMac() ? "Meta" : "Control");
}

function isMac(): boolean {
  return host.platform === "darwin";
}
