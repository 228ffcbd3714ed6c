/*
 * Checks the import of a folder of localized screenshots, from reading its entries to the changes
 * in the store. The first test reads a really written folder as if it had been dropped, and the
 * others open the dialog over a small row. Those build their folder from a flat list of paths or,
 * for the failure, by hand. Because the dialog's close callback does nothing here, the plan stays
 * on screen after an import and can be checked against the changed project.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { noFiles } from "#test/editor/noFiles.ts";
import { writtenFolder } from "#test/writtenFolder.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { createEditorStore } from "../store/EditorStore.ts";
import { droppedFolder, type Folder, pickedFolder } from "./FolderItem.ts";
import { LocaleFolderImportDialog } from "./LocaleFolderImportDialog.tsx";
import { readLocaleFolder } from "./readLocaleFolder.ts";

/**
 * Nothing is drawn on it, as the tests depend only on the picture's format and pixel size.
 */
async function picture(width = 30, height = 60): Promise<Blob> {
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext("2d");
  return await canvas.convertToBlob({ type: "image/png" });
}

/** The folder as a folder picker lists it. */
function picked(files: Readonly<Record<string, Blob>>): Folder {
  return pickedFolder(
    Object.entries(files).map(([path, blob]) => {
      const file = new File([blob], path.slice(path.lastIndexOf("/") + 1), { type: blob.type });
      // A constructed File has an empty, read-only webkitRelativePath, so a property on the object
      // itself has to cover it. "Shots" stands for the picked folder, whose name is cut off the
      // paths inside the tree.
      return Object.defineProperty(file, "webkitRelativePath", { value: `Shots/${path}` });
    }),
  );
}

/** Opens the dialog over a row of two screenshots of 30 by 60, each with a device. */
async function open(folder: Folder, ...codes: string[]) {
  await page.viewport(900, 600);
  const size = { width: 30, height: 60 };
  // One device at the left edge of each screenshot, as these are 30 wide. The ids at0 and at30
  // come back below as the keys of the overrides.
  const shapes = [0, 30].map((x) => makeShape({ id: `at${x}`, type: "device", x, ...size }));
  const row = makeRow({ templateCount: 2, templateWidth: 30, templateHeight: 60, shapes });
  const store = createEditorStore(makeDocument([row], makeLocaleState(codes)), "Trips", noFiles);
  const screen = await render(
    <UiProvider>
      <LocaleFolderImportDialog store={store} rowId="row" folder={folder} onClose={() => {}} />
    </UiProvider>,
  );
  const plan = screen.getByRole("dialog", { name: "Import Localized Screenshots" });
  const languages = () => store.getState().document.localeState!.locales.map(({ code }) => code);
  const steps = () => store.getState().history.undo.map(({ actionName }) => actionName);
  return { store, screen, plan, languages, steps };
}

test("a dropped folder is read to its end, at any depth, without hidden and other entries", async () => {
  const png = await picture();
  const root = await writtenFolder([
    ...Array.from({ length: 130 }, (_, at) => [`de-DE/images/phone/${at}.png`, png] as const),
    ["de-DE/title.txt", new Blob(["Titel"])],
    ["de-DE/.cache/1.png", png],
    ["Previews/1.png", png],
    ["app/1.png", png],
    ["01_en.png", png],
    ["01.png", png],
  ]);
  // With 130 pictures in one folder, a single call of the directory reader, which gives at most
  // 100, would miss the last 30.
  const { listing, sizes } = await readLocaleFolder(droppedFolder(root), ["en", "de"]);
  // "01_en.png" names a language and is kept, while "01.png" doesn't and is left out.
  expect(listing.files).toEqual(["01_en.png"]);
  const counts = listing.folders.map(({ name, files }) => [name, files.length]);
  // "app" stays listed with no files, so that the plan can name it as skipped. "Previews" and the
  // hidden ".cache" don't show up at all.
  expect(Object.fromEntries(counts)).toEqual({ app: 0, "de-DE": 130 });
  // The 130 pictures of de-DE and "01_en.png"; files that aren't listed aren't measured either.
  expect(sizes.size).toBe(131);
  expect(sizes.get("de-DE/images/phone/129.png")).toEqual({ width: 30, height: 60 });
});

test("the plan follows the project; what it tells is imported in one step", async () => {
  const png = await picture();
  const folder = picked({
    "en-US/1.png": png,
    "en-US/2.png": await picture(30, 62),
    "de/images/1.png": png,
    "de/images/2.png": png,
    "fr/1.png": png,
    "app/1.png": png,
  });
  const { store, screen, plan, languages, steps } = await open(folder, "en");
  // Text content joins neighbouring elements without spaces, hence "en1 screenshot". English gets
  // one of its two pictures, since the other is 62 high instead of 60.
  await expect.element(plan).toHaveTextContent("en1 screenshotLanguages not in this project");
  await expect.element(plan).toHaveTextContent("Skipped folders: app1 image skipped: not 30×60.");
  await expect.element(screen.getByRole("button", { name: "Import" })).toHaveFocus();

  // Added while the dialog is open, German moves from the languages to add into the batches with
  // both its pictures.
  store.getState().addLocale({ code: "de", label: "German" });
  await expect.element(plan).toHaveTextContent("German2 screenshots");
  await screen.getByRole("switch", { name: "Add French (fr)" }).click();
  await screen.getByRole("button", { name: "Import" }).click();
  await expect.poll(steps).toEqual(["Add Language", "Import Localized Screenshots"]);
  expect(languages()).toEqual(["en", "de", "fr"]);
  const { overrides } = store.getState().document.localeState!;
  // German's two pictures fill both devices, and the single French one only the first.
  expect([overrides["de"], overrides["fr"]].map((own) => Object.keys(own!))).toEqual([
    ["at0", "at30"],
    ["at0"],
  ]);
  // The same plan against the project after the import: one English, two German and one French
  // picture make 4 that would now be replaced.
  await expect.element(plan).toHaveTextContent("Replaces 4 screenshots already in this row.");
  // Takes back the pictures and French together. German stays, because it was added in a step of
  // its own.
  store.getState().undo();
  expect(languages()).toEqual(["en", "de"]);
});

test("a folder of other languages waits for one to be added; a deleted row ends it", async () => {
  const { store, screen, plan } = await open(picked({ "ja/1.png": await picture() }), "en");
  const confirm = screen.getByRole("button", { name: "Import" });
  await expect.element(confirm).toBeDisabled();
  await expect.element(screen.getByRole("button", { name: "Cancel" })).toHaveFocus();
  // Shift and Tab go back from Cancel to the language's switch, and the space turns it on.
  await userEvent.keyboard("{Shift>}{Tab}{/Shift} ");
  await expect.element(confirm).toBeEnabled();
  // A second row comes first, so that the deleted one isn't the project's last.
  store.getState().addRow();
  store.getState().deleteRow("row");
  await expect.element(plan).toHaveTextContent("This row is no longer in the project.Close");
});

test.each([
  ["a language to add", {}, "None of this folder's languages are in the project yet."],
  [
    "one, and pictures of another size",
    { "en/1.png": [30, 90] },
    "No screenshots in this folder match this row's languages and its 30×60 size.",
  ],
] as const)(
  "with nothing to import but %s, the plan says what is missing",
  async (_, more, text) => {
    // Both cases have a Japanese picture that could be added; the second also has an English one
    // of the wrong size, which changes the text but still leaves Japanese on offer.
    const files: Record<string, Blob> = { "ja/1.png": await picture() };
    for (const [path, size] of Object.entries(more)) files[path] = await picture(...size);
    const { plan } = await open(picked(files), "en");
    await expect.element(plan).toHaveTextContent(text);
    await expect.element(plan).toHaveTextContent("Add Japanese (ja)");
  },
);

test("a folder that can't be read says why", async () => {
  // Fails when the children are asked for, the first time that reading touches the folder's
  // contents.
  const children = () => Promise.reject(new DOMException("It is gone.", "NotFoundError"));
  const { plan } = await open({ kind: "folder", name: "Shots", path: "", children }, "en");
  await expect.element(plan).toHaveTextContent("Couldn't read the folder: It is gone.Close");
});
