/*
 * Asks for every version of a sorted list which of the others are newer. Exactly those after it
 * must come back, so no version is newer than itself.
 */
import { expect, test } from "vitest";
import { isNewerVersion } from "./isNewerVersion.ts";

test("versions are ordered as semantic versions say", () => {
  const ordered = [
    "0.9.0",
    "1.0.0-alpha",
    "1.0.0-alpha.1",
    "1.0.0-alpha.beta",
    "1.0.0-beta.2",
    "1.0.0-beta.11",
    "1.0.0-rc.1",
    "1.0.0",
    "1.0.10",
    "1.2.0",
  ];
  for (const [index, version] of ordered.entries()) {
    const newer = ordered.filter((other) => isNewerVersion(other, version));
    expect(newer).toEqual(ordered.slice(index + 1));
  }
  expect(isNewerVersion("1.0.0+build.7", "1.0.0")).toBe(false);
});
