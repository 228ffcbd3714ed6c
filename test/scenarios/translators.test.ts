/** An assistant translates a project by its prompt, while the user works on. */
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { createProject } from "#host/library/projects.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "../documents.ts";
import { startApplication } from "./startApplication.ts";

/**
 * The keys are the ids of the two text shapes, and also the keys of their entries in the
 * translation file.
 */
const OBVIOUS = { title: "Einstellungen", subtitle: "Weiter" };

/**
 * Reads the file anew at each call, so it can be polled for what the application saves.
 */
async function germanIn(file: string): Promise<Record<string, string | undefined>> {
  const catalog = TranslationCatalog.decode(await readFile(file, "utf8"))!;
  const words = (key: string) => TranslationCatalog.translation(catalog, key, "de");
  return { title: words("title"), subtitle: words("subtitle") };
}

/** Follows the prompt: adds a German localization to each entry, and writes the file back. */
async function assist(prompt: string): Promise<string> {
  // Takes the path from the prompt itself, where it stands alone in a fenced block. A prompt
  // without it fails the test here.
  const [, file] = /```\n(.+translations\.xcstrings)\n```/.exec(prompt)!;
  // The user has typed "Optio" by now, yet the title must still be empty in the file.
  expect(await germanIn(file!)).toEqual({ title: "", subtitle: "" });
  const catalog = JSON.parse(await readFile(file!, "utf8")) as {
    readonly strings: Record<string, { readonly localizations: Record<string, unknown> }>;
  };
  for (const [key, value] of Object.entries(OBVIOUS)) {
    catalog.strings[key]!.localizations["de"] = { stringUnit: { state: "translated", value } };
  }
  await writeFile(file!, JSON.stringify(catalog, null, 2));
  return file!;
}

test("what an assistant writes by the prompt shows, but for the text that the user is typing", async () => {
  const userFolder = await mkdtemp(path.join(tmpdir(), "zentarro-translators-"));
  const shapes = [
    makeShape({ id: "title", type: "text", text: "Settings", width: 1000, height: 1000 }),
    makeShape({ id: "subtitle", type: "text", text: "Next", y: 1200, width: 1000, height: 400 }),
  ];
  // The project starts with these translations, so that the revert below has something to take
  // away.
  const german = Object.entries(OBVIOUS).map(([key, text]) => [key, { text }]);
  const languages = makeLocaleState(["en", "de"], { de: Object.fromEntries(german) });
  const document = DocumentEncoder.projectJson(makeDocument([makeRow({ shapes })], languages));
  // Written before the start, so that the application finds the project in its folder.
  await createProject(path.join(userFolder, "data"), "Trips", document);
  const application = await startApplication({ userFolder });
  // A folder that was given isn't removed by `dispose`, so the test does it, after the application
  // has ended.
  onTestFinished(async () => {
    await application.dispose();
    await rm(userFolder, { recursive: true, force: true, maxRetries: 10 });
  });
  const { page } = application;
  const choose = async (entry: string): Promise<void> => {
    await page.getByRole("button", { name: "Language options" }).click();
    await page.getByRole("menuitem", { name: entry }).click();
  };

  await page.getByRole("button", { name: /^Trips/ }).click();
  await page.getByRole("button", { name: "DE, de" }).click();
  // Empties both German texts, which `assist` expects to find in the file.
  await choose("Revert to Base Language…");
  await page.getByRole("alertdialog").getByRole("button", { name: "Revert to Base" }).click();
  await choose("Copy AI Localization Prompt");
  const copied = () => page.evaluate(() => navigator.clipboard.readText());
  await expect.poll(copied).toContain("You are localizing a **Zentarro** project");

  // Opens the title's text for typing and selects all of it, so that the new letters replace it.
  await page.locator("[data-row-id] canvas").first().dblclick();
  await page.keyboard.press("Control+a");
  await page.keyboard.type("Optio");
  const file = await assist(await copied());
  // Stands for the user coming back to the window after the assistant has written the file.
  await page.evaluate(() => window.dispatchEvent(new Event("focus")));
  // Three letters at 700 ms each take about two seconds, which leaves time for a save while the
  // text is still being edited.
  await page.keyboard.type("nen", { delay: 700 });
  // Saved by now, and still the assistant's in the file.
  expect(await germanIn(file)).toEqual(OBVIOUS);
  await page.keyboard.press("Escape");
  // Leaving the text settles it: the user's title replaces the assistant's, while the assistant's
  // subtitle stays.
  await expect.poll(() => germanIn(file)).toEqual({ ...OBVIOUS, title: "Optionen" });
  // The user is told of the translation that gave way to the typed one.
  await page
    .getByRole("alert")
    .filter({ hasText: /: Einstellungen \(de\)/ })
    .waitFor();
  // The table must agree with the file: one text from the user, one from the assistant.
  await choose("Edit Translation Table…");
  await page.getByRole("button", { name: "de text: Optionen" }).waitFor();
  await page.getByRole("button", { name: "de text: Weiter" }).waitFor();
});
