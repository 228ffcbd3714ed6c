import { readdirSync, readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { ATTRIBUTIONS } from "./attributions.ts";

const folder = (path: string) => new URL(`../../../../${path}`, import.meta.url);

test("every font that ships is credited", () => {
  const inTemplates = readdirSync(folder("resources/templates/shared/licences")).map((file) =>
    file.replace(".txt", ""),
  );
  const declared = readFileSync(folder("src/render/fonts/lookAlikeFaces.ts"), "utf8");
  const standingIn = new Set(
    Array.from(declared.matchAll(/@fontsource[\w-]*\/([\w-]+)/g), ([, name = ""]) => name),
  );
  const credited = ATTRIBUTIONS["Fonts"]!;
  const names = credited.map(({ title }) => title.replaceAll(" ", ""));
  const pages = credited.map(({ url }) => url.split("/").at(-1));
  expect(standingIn.size).toBeGreaterThan(0);
  expect(names).toEqual(expect.arrayContaining(inTemplates));
  expect(pages).toEqual(expect.arrayContaining([...standingIn]));
  expect(credited).toHaveLength(inTemplates.length + standingIn.size);
});
