import { readdirSync, readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { CustomFont, type FontSelection } from "#domain/fonts/CustomFont.ts";
import { fontFileNames } from "#domain/fonts/fontFileFaces.ts";

export const FONTS_FOLDER = fileURLToPath(
  new URL("../../../resources/templates/shared/fonts/", import.meta.url),
);

const FACES = new Map(
  readdirSync(FONTS_FOLDER)
    .filter((fileName) => fileName.endsWith(".ttf"))
    .flatMap((fileName) =>
      fontFileNames(readFileSync(FONTS_FOLDER + fileName)).flatMap((names) =>
        CustomFont.facesOf(fileName, names),
      ),
    )
    .map((face) => [CustomFont.displayName(face), face]),
);

/** What choosing a shipped face in the font control gives a text, by the name shown there. */
export function fontSelection(name: string): FontSelection {
  const face = FACES.get(name);
  if (!face) throw new Error(`No font "${name}" among: ${[...FACES.keys()].join(", ")}`);
  return CustomFont.selection(face);
}

/** Scripts that the Latin faces of the mock-ups lack, with the fonts that stand in for them. */
const OTHER_SCRIPTS = [
  {
    letters: /[\u3040-\u9FFF]/,
    range: "U+3000-9FFF, U+FF00-FFEF",
    display: "/resources/templates/shared/fonts/DelaGothicOne-Regular.ttf",
    serif: "/resources/templates/shared/fonts/ShipporiMincho-SemiBold.ttf",
    text: "/node_modules/@fontsource/zen-kaku-gothic-new/files/zen-kaku-gothic-new-japanese-500-normal.woff2",
  },
  {
    letters: /[\u0600-\u06FF]/,
    range: "U+0600-06FF",
    display: "/resources/templates/shared/fonts/Alexandria-ExtraBold.ttf",
    serif: "/resources/templates/shared/fonts/Amiri-Bold.ttf",
    text: "/node_modules/@fontsource/alexandria/files/alexandria-arabic-500-normal.woff2",
  },
] as const;

/** The Latin faces by the kind of their stand-ins. */
const STAND_INS = [
  ["League Spartan ExtraBold", "display"],
  ["Unbounded Bold", "display"],
  ["Newsreader Medium", "serif"],
  ["Newsreader Italic", "serif"],
  // Faces of one family join only where they name the same weights.
  ["Inter", "text", "100 900"],
] as const;

/** Style rules for the shipped faces that a mock-up names, each by its whole name. */
export function fontRules(markup: string): string {
  const named = Array.from(FACES)
    .filter(([name]) => markup.includes(name))
    .map(
      ([name, { fileName }]) =>
        `@font-face { font-family: "${name}"; src: url("/resources/templates/shared/fonts/${fileName}"); }`,
    );
  const added = OTHER_SCRIPTS.filter(({ letters }) => letters.test(markup)).flatMap((script) =>
    STAND_INS.map(
      ([family, kind, weights = "400"]) =>
        `@font-face { font-family: "${family}"; font-weight: ${weights}; src: url("${script[kind]}"); unicode-range: ${script.range}; }`,
    ),
  );
  return [...named, ...added].join("\n");
}
