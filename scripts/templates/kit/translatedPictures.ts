import type { Picture } from "./screens.ts";
import type { Translate } from "./words.ts";

/** The texts of an app's mock-ups: the English one, then the same by language. */
export type Dictionary = Readonly<Record<string, Readonly<Record<string, string>>>>;

/** A text between two tags. */
const TEXTS = /(?<=>)[^<>]+(?=<)/g;

/** Mock-ups that were written in English, in the languages of a dictionary as well. */
export function translatedPictures<Name extends string>(
  pictures: Readonly<Record<Name, Picture>>,
  dictionary: Dictionary,
): Readonly<Record<Name, Picture>> {
  const entries = Object.entries<Picture>(pictures).map(([name, picture]) => [
    name,
    { ...picture, markup: (t: Translate) => translated(picture.markup(t), t, dictionary) },
  ]);
  return Object.fromEntries(entries) as Readonly<Record<Name, Picture>>;
}

function translated(markup: string, t: Translate, dictionary: Dictionary): string {
  const setIn = {
    en: markup,
    ja: `<style>main{word-break:auto-phrase}p{word-break:normal}</style>${loosened(markup).replace("<main ", '<main lang="ja" ')}`,
    ar: mirrored(loosened(markup)),
  };
  return t(setIn).replaceAll(TEXTS, (text) => {
    const others = dictionary[text.trim()];
    return others ? t({ en: text, ...others }) : text;
  });
}

/** Letters that are taller than Latin ones, or joined, need their own room. */
function loosened(markup: string): string {
  return markup
    .replaceAll(/letter-spacing:[^;"]+/g, "letter-spacing:0")
    .replaceAll(/line-height:([\d.]+)/g, (_, height) => `line-height:${Math.max(height, 1.3)}`);
}

/** From right to left, but for the drawings. */
function mirrored(markup: string): string {
  return markup.replaceAll("<svg ", '<svg direction="ltr" ').replace("<main ", '<main dir="rtl" ');
}
