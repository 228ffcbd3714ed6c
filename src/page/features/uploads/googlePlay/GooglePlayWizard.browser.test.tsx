/*
 * Runs the whole Google Play dialog in a browser with the host stubbed to a demo account whose
 * calls succeed by default. The shared setup builds a project with one row and two locales, mounts
 * the dialog, and hands back the mocks and the project's store, so a test can change an answer or
 * the document in the middle of a flow. The package name is already filled in, which is why tests
 * can press Next at once.
 */
import { StrictMode } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { createStore } from "zustand/vanilla";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { loaded } from "#test/drawing/resources.ts";
import { mouse } from "#test/editor/realInput.ts";
import type { GPEdit, GPImageSet } from "#domain/googlePlay/GPEdit.ts";
import { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { Project } from "#domain/project/Project.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import type { StoreResult } from "#domain/store/StoreResult.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { UploadToGooglePlayDialog } from "./UploadToGooglePlayDialog.tsx";

/**
 * Wraps a value as a successful answer. The comma in the type parameter keeps it from being read
 * as a JSX tag.
 */
const ok = <T,>(value: T): Promise<StoreResult<T>> => Promise.resolve({ ok: true, value });

async function open() {
  // A fixed size keeps the layout steady for the test that clicks by coordinates.
  await page.viewport(900, 600);
  // Called inside insertEdit, so a test can act at the very moment the edit opens. Its return
  // value becomes the edit's id.
  const onEditOpened = vi.fn(() => "edit");
  const verifyPackage = vi.fn(() => ok<void>(undefined));
  // The unused parameters give the recorded calls their types, which the first test needs to take
  // them apart.
  const uploadImage = vi.fn((_edit: GPEdit, _images: GPImageSet, _fileName: string) =>
    ok(undefined),
  );
  // The mock counts its own calls, the current one included, so the ids run "1", "2", "3" and on.
  const storeScreenshot = vi.fn((_session: string, _image: unknown) =>
    ok({ id: `${storeScreenshot.mock.calls.length}`, fileSize: 1, md5: "" }),
  );
  vi.stubGlobal("host", {
    readProjectIndex: async () => null,
    notify: () => {},
    appStoreConnect: {
      beginScreenshotSession: async () => "session",
      storeScreenshot,
      discardScreenshotSession: async () => {},
    },
    googlePlay: {
      status: async () => ({ hasServiceAccount: false, isDemoMode: true }),
      verifyPackage,
      screenshotCounts: () => ok({}),
      insertEdit: () => ok({ packageName: "", id: onEditOpened(), demo: true }),
      unlistedLanguages: () => ok([]),
      countImages: () => ok(3),
      deleteAllImages: () => ok(undefined),
      uploadImage,
      commitEdit: () => ok(false),
    },
  });
  // The id matters: a later test overrides this picture for German by that name.
  const shapes = [makeShape({ id: "picture", type: "image" })];
  // The row comes with three templates, so two languages make 3 × 2 = 6 screenshots. Its label
  // turns up in the file names sent.
  const row = makeRow({ label: "Phone", templateWidth: 400, templateHeight: 800, shapes });
  const document = makeDocument([row], makeLocaleState(["en", "de"]));
  const store = createStore(() => ({
    document,
    // Nothing is ever pending here, so it answers with the current document. The written return
    // type is needed because the function refers to the store whose type is being inferred.
    commitPendingEdits: (): ProjectData => store.getState().document,
    settled: async () => {},
  }));
  const fonts = { fontRegistry: () => CustomFontRegistry.make([]), filesFor: () => new Map() };
  const screen = await render(
    // Everything mounts twice here, as in development.
    <StrictMode>
      <UiProvider>
        <UploadToGooglePlayDialog
          project={Project.make("Trips")}
          store={store}
          loader={{ ...loaded(), ...fonts } as unknown as ResourceLoader}
          onClose={() => {}}
        />
      </UiProvider>
    </StrictMode>,
  );
  // Exact, because "Upload" would otherwise also match "Cancel Upload".
  const press = (name: string) => screen.getByRole("button", { name, exact: true }).click();
  return { screen, press, uploadImage, storeScreenshot, store, onEditOpened, verifyPackage };
}

test("the demo leads to its end, and draws and sends each screenshot once", async () => {
  const { screen, press, uploadImage, storeScreenshot } = await open();
  await press("Next");
  // Unticks German, which leaves 3 × 1 screenshots; Select All brings it back for 6.
  await screen.getByRole("checkbox", { name: "de" }).click();
  await expect.element(screen.getByText("1 row · 3 screenshots · 1 language")).toBeVisible();
  await screen.getByRole("switch", { name: "Select All" }).click();
  await press("Upload");
  await expect.element(screen.getByText(/^6 screenshots across 2 languages\./)).toBeVisible();
  // The page's button and the question's button share the name "Upload", so this one is sought
  // inside the dialog.
  await screen.getByRole("alertdialog").getByRole("button", { name: "Upload" }).click();
  await expect.element(screen.getByRole("heading", { name: "Upload complete" })).toBeVisible();
  // Six, not twelve, although everything mounts twice.
  expect(storeScreenshot).toHaveBeenCalledTimes(6);
  // All of one language goes before the next. The edit gets the store's code, such as en-US, while
  // the file name carries the project's own, en.
  expect(uploadImage.mock.calls.map(([, { language }, name]) => `${language} ${name}`)).toEqual([
    ...["01", "02", "03"].map((number) => `en-US ${number}_Phone_en.png`),
    ...["01", "02", "03"].map((number) => `de-DE ${number}_Phone_de.png`),
  ]);
});

test("the question before an upload counts what the project has by then", async () => {
  const { screen, press, store } = await open();
  await press("Next");
  await press("Upload");
  await expect.element(screen.getByText(/^6 screenshots across 2 languages\./)).toBeVisible();
  const { document } = store.getState();
  // One template fewer while the question is open: 2 × 2 = 4.
  const rows = document.rows.map((row) => ({ ...row, templates: row.templates.slice(1) }));
  store.setState({ document: { ...document, rows } });
  await expect.element(screen.getByText(/^4 screenshots across 2 languages\./)).toBeVisible();
});

test("an upload is of the project as it was when it began", async () => {
  const { screen, press, store, onEditOpened } = await open();
  // Changes the project once the upload has begun, pointing the German picture at another file.
  // The upload must still reach its end with the document it started from.
  onEditOpened.mockImplementation(() => {
    const { document } = store.getState();
    const missing = { de: { picture: { overrideImageFileName: "gone.png" } } };
    const localeState = makeLocaleState(["en", "de"], missing);
    store.setState({ document: { ...document, localeState } });
    return "edit";
  });
  await press("Next");
  await press("Upload");
  await screen.getByRole("alertdialog").getByRole("button", { name: "Upload" }).click();
  await expect.element(screen.getByRole("heading", { name: "Upload complete" })).toBeVisible();
});

test("a double-click on a page's button leads to the next page, and no further", async () => {
  const { screen } = await open();
  // Measured before the click, because Next is gone from the page afterwards and Upload takes its
  // place.
  const next = screen.getByRole("button", { name: "Next" }).element().getBoundingClientRect();
  const at = [next.left + next.width / 2, next.top + next.height / 2] as const;
  await mouse.click(...at);
  const upload = screen.getByRole("button", { name: "Upload", exact: true });
  // Waits until the button could be pressed. Otherwise the missing question below might only mean
  // that it was still disabled.
  await expect.element(upload).toBeEnabled();
  // The click with a count of 2 must open no question, while the plain click after it at the same
  // spot does.
  await mouse.click(...at, { clicks: 2 });
  await expect.element(screen.getByRole("alertdialog")).not.toBeInTheDocument();
  await mouse.click(...at);
  await expect.element(screen.getByRole("alertdialog")).toBeVisible();
});

test("a package name that can't be one is refused on Enter, before the store is asked", async () => {
  const { screen } = await open();
  const name = screen.getByRole("textbox", { name: "Package name" });
  // A single segment without a dot, so it can't be a package name. The button is disabled, but
  // Enter in the field still gets an answer.
  await name.fill("trips");
  await expect.element(screen.getByRole("button", { name: "Next" })).toBeDisabled();
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByRole("alert")).toHaveTextContent("isn't a valid package name");
});

test("a refusal stands below the advice in Google's own words, with their link", async () => {
  const { screen, press, verifyPackage } = await open();
  const address = "https://console.developers.google.com/apis/api/androidpublisher?project=5";
  const message = `The API has not been used before or it is disabled. Enable it by visiting ${address}.`;
  const refusal = { kind: "http", status: 403, message } as const;
  verifyPackage.mockResolvedValue({ ok: false, failure: refusal });
  await press("Next");
  const alert = screen.getByRole("alert");
  // Anchored at the start: the advice has to come before Google's own message.
  await expect
    .element(alert)
    .toHaveTextContent(/^The Google Play Android Developer API is switched off/);
  // The full stop that ends the sentence must not become part of the link.
  await expect.element(alert.getByRole("link")).toHaveAttribute("href", address);
});
