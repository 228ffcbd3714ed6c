/** A text in the languages of a template; a plain string reads the same in all of them. */
export type Words = string | ({ readonly en: string } & Readonly<Record<string, string>>);

export function wordsIn(words: Words, language: string): string {
  return typeof words === "string" ? words : (words[language] ?? words.en);
}
