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

/** Style rules for the shipped faces that a mock-up names, each by its whole name. */
export function fontRules(markup: string): string {
  return Array.from(FACES)
    .filter(([name]) => markup.includes(name))
    .map(
      ([name, { fileName }]) =>
        `@font-face { font-family: "${name}"; src: url("/resources/templates/shared/fonts/${fileName}"); }`,
    )
    .join("\n");
}
