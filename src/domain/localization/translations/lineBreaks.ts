/** Carries line breaks through a translation engine, which would move or drop them. */

/** Characters for private use, which engines leave alone: each stands for one line break. */
const FIRST_SENTINEL = 0xe000;
const LAST_SENTINEL = 0xf8ff;
const SENTINELS = Array.from({ length: LAST_SENTINEL - FIRST_SENTINEL + 1 }, (_, index) =>
  String.fromCharCode(FIRST_SENTINEL + index),
);

const LINE_BREAK = /[\t\p{Zs}]*(?:\r\n|[\n\v\f\r\u0085\u2028\u2029])[\t\p{Zs}]*/gu;

export interface ProtectedText {
  readonly text: string;
  /** The line break of each sentinel, with the blanks around it. */
  readonly originals: ReadonlyMap<string, string>;
}

/** None for a text without line breaks, and for one with more than there are free sentinels. */
export function protectLineBreaks(text: string): ProtectedText | undefined {
  const breaks = text.match(LINE_BREAK);
  if (!breaks) return undefined;
  const free = SENTINELS.filter((sentinel) => !text.includes(sentinel));
  if (breaks.length > free.length) return undefined;
  const sentinels = free.values();
  return {
    text: text.replace(LINE_BREAK, () => ` ${sentinels.next().value} `),
    originals: new Map(breaks.map((original, index) => [free[index]!, original])),
  };
}

/** Puts the line breaks back, whatever blanks the engine left around their sentinels. */
export function restoringLineBreaks(text: string, originals: ProtectedText["originals"]): string {
  const sentinels = [...originals.keys()].join("");
  const pattern = new RegExp(`[\\t\\p{Zs}]*([${sentinels}])[\\t\\p{Zs}]*`, "gu");
  return text.replace(pattern, (_matched, sentinel: string) => originals.get(sentinel)!);
}
