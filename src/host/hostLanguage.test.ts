/*
 * Checks which locale loadInterfaceLanguage settles on and what the translator then says, with a
 * good German catalog, a damaged French one and no Italian one.
 */
import { mkdir, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, expect, test } from "vitest";
import { ScriptedShell } from "#test/ScriptedShell.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { interfaceLocale, loadInterfaceLanguage, message, t } from "./hostLanguage.ts";

let shell: ScriptedShell;
beforeEach(async () => {
  const resources = await temporaryFolder();
  const folder = path.join(resources, "ui-locales");
  await mkdir(folder);
  await writeFile(path.join(folder, "de.json"), '{ "%@ saved": "%@ gesichert" }');
  await writeFile(path.join(folder, "fr.json"), "{ damaged");
  shell = new ScriptedShell("/nowhere", { resources });
  shell.preferredLanguages = ["de-AT"];
});

// The number 7 is no string, so the preferred de-AT decides and resolves to de. For fr and it the
// locale still changes; only the texts stay English.
test.each([
  ["", "de", "Alles gesichert"],
  [7, "de", "Alles gesichert"],
  ["fr", "fr", "Alles saved"],
  ["it", "it", "Alles saved"],
])("the override %j speaks %s", async (override, locale, text) => {
  expect((await loadInterfaceLanguage(shell, override)).locale).toBe(locale);
  // Here message gets the finished text and must still find the "%@ saved" pattern.
  expect([interfaceLocale(), t("%@ saved", "Alles"), message("Alles saved")]).toEqual([
    locale,
    text,
    text,
  ]);
});
