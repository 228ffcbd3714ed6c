/*
 * Compares the shipped files with the generated markup as maps, so the order of the folder doesn't
 * matter, and then checks the path in each.
 */
import { readdirSync, readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { expect, test } from "vitest";
import { PRESET_FILES } from "./svg-presets/presets.ts";

const folder = fileURLToPath(new URL("../resources/svg-presets/", import.meta.url));

test("the shipped artwork is what the script draws: one outline each, within its square", () => {
  const shipped = readdirSync(folder).map((name) => [name, readFileSync(folder + name, "utf8")]);
  expect(new Map(shipped as [string, string][])).toEqual(new Map(PRESET_FILES));
  expect(PRESET_FILES.size).toBe(72);
  for (const [name, markup] of PRESET_FILES) {
    const path = /^<svg [^>]*><path d="(M [^MZ]* Z)" fill="[^"]*"><\/path><\/svg>\n$/.exec(
      markup,
    )?.[1];
    // Markup of another form has no path. The NaN in its place fails the range check, which an
    // empty list would pass.
    const numbers = (path ?? "NaN")
      .split(/[ MLCZ]+/)
      .filter(Boolean)
      .map(Number);
    expect(
      numbers.every((number) => number >= 0 && number <= 256),
      name,
    ).toBe(true);
  }
});
