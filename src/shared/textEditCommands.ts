import type { CommandId } from "./commands.ts";

/** The editing commands that a text field runs by itself. */
const TEXT_EDIT_COMMANDS = [
  "undo",
  "redo",
  "cut",
  "copy",
  "paste",
  "selectAll",
] as const satisfies readonly CommandId[];

export type TextEditCommand = (typeof TEXT_EDIT_COMMANDS)[number];

export function isTextEditCommand(value: unknown): value is TextEditCommand {
  return TEXT_EDIT_COMMANDS.some((command) => command === value);
}
