import { englishList } from "./englishList.ts";

/**
 * What the system says, in English, so that the interface can say it in its own language. The values
 * stay apart, since they may need other words there, too.
 */
export interface Wording {
  /** Written as in the interface's catalogs, with "%@" for a value or "%lld" for a whole number. */
  readonly text: string;
  readonly values: readonly WordingValue[];
}

/** Strings are names, of rows, files or languages, which stay as they are in every language. */
export type WordingValue = string | number | Wording | WordingList | WordingLanguage;

interface WordingList {
  readonly items: readonly WordingValue[];
}

interface WordingLanguage {
  readonly code: string;
  readonly englishName: string;
}

export const Wording = {
  english,
  /** A whole text that another part of the system told, with its values in it. */
  of: (text: string): Wording => ({ text, values: [] }),
  name: (name: string): Wording => ({ text: "%@", values: [name] }),
  /** Adds the full stop that the stores' own texts may lack. */
  sentence: (said: Wording): Wording =>
    /[.!?…]$/.test(english(said)) ? said : { text: "%@.", values: [said] },
  /** "a, b, and c" */
  list: (items: readonly WordingValue[]): WordingList => ({ items }),
  language: (code: string, englishName: string): WordingLanguage => ({ code, englishName }),
  /** "a · b · c" */
  path: (...parts: readonly WordingValue[]): Wording => joined(parts, " · "),
  lines: (parts: readonly WordingValue[]): Wording => joined(parts, "\n"),
  render,
};

export function wording(text: string, ...values: readonly WordingValue[]): Wording {
  return { text, values };
}

function joined(values: readonly WordingValue[], separator: string): Wording {
  return { text: values.map(() => "%@").join(separator), values };
}

function english(said: Wording): string {
  return render(said, ENGLISH);
}

/** A language to say it in. */
interface Speaker {
  /** Looks up a whole text, which may have its values in it. */
  readonly message: (text: string) => string;
  /** Looks up a text with placeholders, and fills them in. */
  readonly t: (text: string, ...values: (string | number)[]) => string;
  readonly list: (items: readonly string[]) => string;
  /** None where it has no name for the code. */
  readonly languageName: (code: string) => string | undefined;
}

const ENGLISH: Speaker = {
  message: (text) => text,
  t(text, ...values) {
    let next = 0;
    return text.replaceAll(/%(?:@|lld)/g, () => String(values[next++]));
  },
  list: englishList,
  languageName: () => undefined,
};

function render({ text, values }: Wording, speaker: Speaker): string {
  if (values.length === 0) return speaker.message(text);
  return speaker.t(text, ...values.map((value) => renderValue(value, speaker)));
}

function renderValue(value: WordingValue, speaker: Speaker): string | number {
  if (typeof value !== "object") return value;
  if ("code" in value) return speaker.languageName(value.code) ?? value.englishName;
  if ("text" in value) return render(value, speaker);
  return speaker.list(value.items.map((item) => String(renderValue(item, speaker))));
}
