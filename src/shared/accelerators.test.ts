/*
 * Checks key names by language, including a key that is itself "+".
 */
import { expect, test } from "vitest";
import { shownAccelerator } from "./accelerators.ts";

test.each([
  ["en", "Delete", "Del"],
  ["de", "Ctrl+Shift+]", "Strg+Umschalt+]"],
  ["de", "Delete", "Entf"],
  ["fr", "Ctrl+Shift++", "Ctrl+Maj++"],
  ["fr", "Escape", "Échap"],
  ["ja", "Escape", "Esc"],
])("a keyboard in %s names the keys %s %s", (language, accelerator, shown) => {
  expect(shownAccelerator(accelerator, language)).toBe(shown);
  // Repeated for each row, since the macOS signs don't depend on the language.
  expect(shownAccelerator("Ctrl+Shift+Z", language, true)).toBe("⌘⇧Z");
});
