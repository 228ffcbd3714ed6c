/*
 * Renders the metadata editor in a browser over a small store that stands in for the upload flow.
 * Text typed into a field passes through editMetadata into that store, and the editor renders
 * again from it. One test goes through limits, marks and switching on the screen alone, while the
 * other also looks into the store to see whether release notes were replaced.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { createStore } from "zustand/vanilla";
import type { ASCMetadataEdits } from "#domain/appStoreConnect/metadata/ASCMetadataEdits.ts";
import { ASCMetadataEditing } from "#domain/appStoreConnect/metadata/ASCMetadataEditing.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import "#page/ui/base.css";
import { makeVersion } from "#test/appStoreConnect.ts";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import { AppStoreUploadFlowState } from "../flow/AppStoreUploadFlowState.ts";
import { ASCMetadataEditor } from "./ASCMetadataEditor.tsx";

const phone = makeVersion({}, "phone");
const mac = makeVersion({ platform: "MAC_OS", versionString: "3.0" }, "mac");

/** The editor over texts that both versions have in English and German, and the app in French too. */
async function openEditor() {
  // Gives ids such as "phone de-DE", which the second test looks for in front of the notes.
  const texts = (version: string) =>
    ["en-US", "de-DE"].map((locale) => ({ id: `${version} ${locale}`, attributes: { locale } }));
  // The app has French but no German, and the versions the reverse, so each kind of text is
  // missing in one language.
  const appInfos = ["en-US", "fr-FR"].map((locale) => ({
    id: `info ${locale}`,
    attributes: { locale, name: "Trips" },
  }));
  const localizations = StringMap.from([
    ["phone", texts("phone")],
    ["mac", texts("mac")],
  ]);
  const store = createStore(() => ({
    ...AppStoreUploadFlowState.initial("Trips"),
    versions: [phone, mac],
    selectedVersions: new Set(["phone", "mac"]),
    metadata: ASCMetadataEditing.build([phone, mac], localizations, appInfos),
  }));
  const editMetadata = (edit: (edits: ASCMetadataEdits) => ASCMetadataEdits) =>
    store.setState({ metadata: edit(store.getState().metadata) });
  // Only these two members exist behind the cast. If the editor comes to use another member of the
  // flow, it has to be added here.
  const flow = { store, editMetadata } as unknown as AppStoreUploadFlow;
  const screen = await render(
    <UiProvider>
      <ASCMetadataEditor flow={flow} baseLocale="en" />
    </UiProvider>,
  );
  return { screen, edits: () => store.getState().metadata };
}

test("texts are edited by version and language, and what differs from the store is marked", async () => {
  const { screen } = await openEditor();
  const locale = (name: string) => screen.getByRole("button", { name });
  // Nothing has been clicked yet: the base locale "en" is enough for en-US to be shown first.
  await expect.element(locale("en-US")).toHaveAttribute("aria-pressed", "true");

  const name = screen.getByRole("textbox", { name: "App Name" });
  // One such emoji is four code points and seven UTF-16 units, so 30 of them have a length of 210.
  // The counter still has to say 30/30, which shows that it counts characters as a reader sees
  // them.
  await name.fill("👩🏽‍🚀".repeat(30));
  await expect.element(screen.getByText("30/30")).toBeVisible();
  await expect.element(name).toBeValid();
  await name.fill("👩🏽‍🚀".repeat(31));
  await expect.element(name).toBeInvalid();
  await name.fill("Trips");

  const copy = screen.getByRole("button", { name: "Copy to all locales" });
  // Notes of nothing but spaces count as empty, so there is no button to copy them.
  await screen.getByRole("textbox", { name: "What's New" }).fill(" ");
  expect(copy.elements()).toEqual([]);
  await screen.getByRole("textbox", { name: "What's New" }).fill("Faster.");
  await copy.click();
  // The mark is part of the button's accessible name, so finding it by this name also proves that
  // the copy marked German as changed.
  await locale("de-DE Unsaved changes").click();
  await expect.element(screen.getByRole("textbox", { name: "What's New" })).toHaveValue("Faster.");
  expect(copy.elements()).toEqual([]);

  await screen.getByRole("combobox", { name: "Select a version" }).click();
  await screen.getByRole("option", { name: "macOS · 3.0" }).click();
  // The chosen language outlives the change of version, but the notes are empty: the copy stayed
  // within the phone version.
  await expect.element(locale("de-DE")).toHaveAttribute("aria-pressed", "true");
  await expect.element(screen.getByRole("textbox", { name: "What's New" })).toHaveValue("");
  await locale("fr-FR").click();
  expect(screen.getByRole("textbox", { name: "What's New" }).elements()).toEqual([]);
  // The locator is evaluated anew, so it now finds the French name field.
  await expect.element(name).toHaveValue("Trips");
});

test("release notes of other languages are replaced only once the user has said so", async () => {
  const { screen, edits } = await openEditor();
  const notes = () => edits().versions.map(({ id, whatsNew }) => `${id}: ${whatsNew}`);
  const write = async (locale: string, text: string) => {
    await screen.getByRole("button", { name: locale }).click();
    await screen.getByRole("textbox", { name: "What's New" }).fill(text);
  };
  // German is written first, so that the copy from English has something to overwrite and must
  // ask.
  await write("de-DE", "Schneller.");
  await write("en-US", "Faster.");
  const copy = screen.getByRole("button", { name: "Copy to all locales" });
  // A locator looks for its element only when used, so it can be made before the dialog is open.
  const question = screen.getByRole("alertdialog");
  await copy.click();
  await expect.element(question).toHaveTextContent("will be replaced: de-DE");
  await question.getByRole("button", { name: "Cancel" }).click();
  expect(notes()).toContain("phone de-DE: Schneller.");
  await copy.click();
  await question.getByRole("button", { name: "Replace" }).click();
  expect(notes()).toContain("phone de-DE: Faster.");
});
