/** The menu commands that show one language of the open project. */

const LANGUAGE_COMMAND = "language:";

export function languageCommand(code: string): string {
  return LANGUAGE_COMMAND + code;
}

/** The language's code; undefined for every other command. */
export function languageOf(command: string): string | undefined {
  return command.startsWith(LANGUAGE_COMMAND) ? command.slice(LANGUAGE_COMMAND.length) : undefined;
}
