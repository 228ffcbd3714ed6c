const WORD_START = /(?<=[a-z])(?=[A-Z])|(?<=[A-Z])(?=[A-Z][a-z])/g;

/** The family that a PostScript name belongs to: "HelveticaNeue-Bold" gives "Helvetica Neue". */
export function postScriptFamily(name: string): string {
  const hyphen = name.indexOf("-");
  return (hyphen < 0 ? name : name.slice(0, hyphen)).replace(WORD_START, " ");
}
