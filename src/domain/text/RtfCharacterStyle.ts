/** The character formatting of an RTF text, and the control words that change it. */
export interface RtfCharacterStyle {
  /**
   * Twice the size in points: `parseRtf` halves it, so 80 gives a run of 40 points.
   */
  readonly halfPoints: number;
  /** Wins over `halfPoints` where it is set. */
  readonly milliPoints?: number;
  readonly bold: boolean;
  readonly italic: boolean;
  readonly underline: boolean;
  readonly strikethrough: boolean;
  /**
   * `parseRtf` looks a colour up only above 0; at 0 the run gets no colour of its own.
   */
  readonly colorIndex: number;
  readonly fontIndex?: number;
}

const RTF_DEFAULT_HALF_POINTS = 24;

/**
 * Names no `fontIndex`, so "plain" spreads this over a style and leaves its font in force.
 */
export const PLAIN_STYLE: RtfCharacterStyle = {
  halfPoints: RTF_DEFAULT_HALF_POINTS,
  bold: false,
  italic: false,
  underline: false,
  strikethrough: false,
  colorIndex: 0,
};

/**
 * The result is spread over the current style: a key that is left out keeps its value, while one
 * set to undefined clears it. That is how "fs" drops an earlier `milliPoints`, and why "fsmilli"
 * has to come after "fs".
 */
type StyleChange = (parameter: number | undefined) => Partial<RtfCharacterStyle>;

/**
 * Without a parameter the word switches on, since undefined is not 0; only an explicit 0 switches
 * off.
 */
const underline: StyleChange = (parameter) => ({ underline: parameter !== 0 });
const strikethrough: StyleChange = (parameter) => ({ strikethrough: parameter !== 0 });

/** What each control word sets, given its parameter. */
export const STYLE_WORDS: ReadonlyMap<string, StyleChange> = new Map<string, StyleChange>([
  ["plain", () => ({ ...PLAIN_STYLE, milliPoints: undefined })],
  ["f", (parameter) => ({ fontIndex: parameter })],
  [
    "fs",
    (parameter) => ({ halfPoints: parameter ?? RTF_DEFAULT_HALF_POINTS, milliPoints: undefined }),
  ],
  ["fsmilli", (parameter) => ({ milliPoints: parameter })],
  ["b", (parameter) => ({ bold: parameter !== 0 })],
  ["i", (parameter) => ({ italic: parameter !== 0 })],
  ["ul", underline],
  ["uld", underline],
  ["uldb", underline],
  ["ulth", underline],
  ["ulnone", () => ({ underline: false })],
  ["strike", strikethrough],
  ["striked", strikethrough],
  ["cf", (parameter) => ({ colorIndex: parameter ?? 0 })],
]);
