/*
 * Checks that the usable families include the face names in a project's font records, with an
 * empty registry so that it can't supply them.
 */
import { expect, test } from "vitest";
import { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import { FontResources } from "#domain/fonts/FontResources.ts";
import { fontFamilies } from "./fontFamilies.ts";

test("a text may be set in a face by the name that the project's texts give it", async () => {
  const instance = { styleName: "Black", displayName: "Fraunces Black", weight: 900 };
  const names = { family: "Fraunces", bold: false, italic: false, weight: "100 900" };
  const file = FontResources.file("fraunces.woff2", [{ ...names, instances: [instance] }]);
  const families = await fontFamilies({
    fontRegistry: () => CustomFontRegistry.make([]),
    fontRecords: () => [file],
  });
  expect(families).toContain("Fraunces Black");
  // Membership goes by the whole name: one that merely begins with a known name stays out.
  expect(families).not.toContain("Fraunces Blacker");
});
