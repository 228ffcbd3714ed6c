interface FileFilter {
  /** The endings without dots; "*" stands for every file. */
  readonly extensions: readonly string[];
}

/** The name or path with the first of the endings that the dialog offers, unless it has one of them. */
export function withFileEnding(file: string, filters: readonly FileFilter[]): string {
  const endings = filters.flatMap(({ extensions }) => extensions);
  const [first] = endings;
  const hasEnding = endings.some(
    (ending) => ending === "*" || file.toLowerCase().endsWith(`.${ending.toLowerCase()}`),
  );
  return first === undefined || hasEnding ? file : `${file.replace(/\.$/, "")}.${first}`;
}
