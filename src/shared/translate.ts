/** Looks up English source texts in the catalog of an interface language. */

/** English texts, placeholders included, with their translations. */
export type InterfaceCatalog = Readonly<Record<string, unknown>>;
export type TranslationValue = string | number;

// "%@", "%lld" and "%d", each also with an argument's position ("%2$@"), and "%%".
const PLACEHOLDER = /%(?:%|(?:(\d+)\$)?(@|lld|d))/g;

export function translate(
  catalog: InterfaceCatalog,
  key: string,
  values: readonly TranslationValue[] = [],
  code = "en",
): string {
  const text = lookUp(catalog, key);
  return values.length === 0 ? text : fill(text, values, code);
}

function lookUp(catalog: InterfaceCatalog, key: string): string {
  const trimmed = key.trim();
  const translation = Object.hasOwn(catalog, trimmed) ? catalog[trimmed] : undefined;
  if (typeof translation !== "string") return key;
  const start = key.indexOf(trimmed);
  return key.slice(0, start) + translation + key.slice(start + trimmed.length);
}

function fill(text: string, values: readonly TranslationValue[], code: string): string {
  let next = 0;
  return text.replace(PLACEHOLDER, (found, position: string | undefined, kind: string) => {
    if (found === "%%") return "%";
    const value = values[position ? Number(position) - 1 : next++];
    if (value === undefined) return found;
    return kind !== "@" && typeof value === "number" && Number.isFinite(value)
      ? wholeNumber(value, code)
      : isolated(String(value));
  });
}

const DIRECTION_MARKS = /[\u202a-\u202e\u2066-\u2069]/;

/** A name may hold marks that turn the direction of what follows, and end only with what isolates them. */
function isolated(value: string): string {
  if (!DIRECTION_MARKS.test(value)) return value;
  const unclosed = value.split(/[\u2066-\u2068]/).length - value.split("\u2069").length;
  return `\u2068${value}${"\u2069".repeat(Math.max(unclosed, 0) + 1)}`;
}

/** One for each language: it costs a hundred times what it does, and sliders ask with each move. */
const numberFormats = new Map<string, Intl.NumberFormat>();

function wholeNumber(value: number, code: string): string {
  const format =
    numberFormats.get(code) ??
    new Intl.NumberFormat(code, {
      // The texts themselves have such numbers.
      numberingSystem: "latn",
      useGrouping: false,
      maximumFractionDigits: 0,
    });
  numberFormats.set(code, format);
  // Adding 0 turns minus zero into zero.
  return format.format(Math.trunc(value) + 0);
}

const CACHED_ANSWERS = 512;

interface Pattern {
  readonly key: string;
  readonly literalLength: number;
  readonly expression: RegExp;
  /** Each captured part: the argument's place and whether it is a whole number. */
  readonly captures: readonly { index: number; whole: boolean }[];
}

/**
 * Translates sentences that arrive with their values already in them, by matching them against the
 * catalog's keys with placeholders.
 */
export function messageTranslator(
  catalog: InterfaceCatalog,
  code: string,
): (text: string) => string {
  const patterns = Object.keys(catalog)
    .map(patternOf)
    .filter((pattern) => pattern !== undefined)
    .sort((a, b) => b.literalLength - a.literalLength);
  const answers = new Map<string, string>();

  const answerTo = (text: string): string => {
    const exact = translate(catalog, text);
    if (exact !== text || Object.hasOwn(catalog, text)) return exact;
    for (const pattern of patterns) {
      const match = pattern.expression.exec(text);
      if (match) return translate(catalog, pattern.key, valuesOf(pattern, match, reasonOf), code);
    }
    return text;
  };
  /** A value that is a sentence is said, too: the reason in "It failed: %@". Others are names. */
  const reasonOf = (value: string): string => (/ [^]*\.$/.test(value) ? answerTo(value) : value);

  return (text) => {
    const known = answers.get(text);
    if (known !== undefined) return known;
    const answer = answerTo(text);
    if (answers.size >= CACHED_ANSWERS) answers.clear();
    answers.set(text, answer);
    return answer;
  };
}

function patternOf(key: string): Pattern | undefined {
  const captures: { index: number; whole: boolean }[] = [];
  let expression = "";
  let literals = "";
  let end = 0;
  let next = 0;
  for (const found of key.matchAll(PLACEHOLDER)) {
    const literal = key.slice(end, found.index);
    literals += literal;
    expression += escaped(literal);
    end = found.index + found[0].length;
    if (found[0] === "%%") {
      expression += "%";
      continue;
    }
    const whole = found[2] !== "@";
    captures.push({ index: found[1] ? Number(found[1]) - 1 : next++, whole });
    expression += whole ? "(-?[0-9]+)" : "([^]*?)";
  }
  const rest = key.slice(end);
  literals += rest;
  if (captures.length === 0 || literals.length < 4 || !/\p{L}/u.test(literals)) return undefined;
  return {
    key,
    literalLength: literals.length,
    expression: new RegExp(`^${expression}${escaped(rest)}$`),
    captures,
  };
}

function escaped(text: string): string {
  return text.replace(/[\\^$.*+?()[\]{}|/]/g, "\\$&");
}

function valuesOf(
  pattern: Pattern,
  match: RegExpExecArray,
  say: (value: string) => string,
): TranslationValue[] {
  const values: TranslationValue[] = [];
  for (const [place, { index, whole }] of pattern.captures.entries()) {
    const part = match[place + 1] ?? "";
    values[index] = whole ? Number(part) : say(part);
  }
  return values;
}
