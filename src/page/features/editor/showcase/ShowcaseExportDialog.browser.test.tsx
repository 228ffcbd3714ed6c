import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent } from "vitest/browser";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import "#page/ui/base.css";
import { createResourceLoader } from "#render/resources/ResourceLoader.ts";
import type { StoredShowcaseSettings } from "#shared/services/exportServices.ts";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { openEditor } from "#test/editor/openEditor.tsx";
import { ShowcaseExportDialog, type ShowcaseExportRequest } from "./ShowcaseExportDialog.tsx";

const RED = CodableColor.make(1, 0, 0);
const rows = ["Phone", "Tablet"].map((label) =>
  makeRow({
    id: label,
    label,
    templateCount: 2,
    templateWidth: 100,
    templateHeight: 200,
    // Reaches from the first screenshot over half of the second.
    shapes: [makeShape({ x: 50, y: 0, width: 100, height: 200, colorData: RED })],
  }),
);

const saveShowcaseSettings = vi.fn<typeof host.saveShowcaseSettings>(async () => {});
const onExport = vi.fn<(request: ShowcaseExportRequest) => void>();
// Clears the recorded calls, so that lastCall belongs to the running test. The implementations
// stay.
beforeEach(() => void vi.clearAllMocks());

interface Options {
  readonly candidates?: readonly ScreenshotRow[];
  readonly stored?: Partial<StoredShowcaseSettings>;
  readonly resolveRow?: (id: string) => ScreenshotRow | undefined;
}

async function open({ candidates = rows, stored, resolveRow }: Options = {}) {
  // Set each time, because the last test narrows the window.
  await page.viewport(1280, 820);
  const dialog = (
    <ShowcaseExportDialog
      candidateRows={candidates}
      res={createResourceLoader("project", () => Promise.resolve([]))}
      localeCode="en"
      resolveRow={resolveRow ?? rowOf}
      onExport={onExport}
      onClose={() => {}}
    />
  );
  const { element } = openEditor(makeDocument([]), { panel: dialog });
  // Null for both stands for nothing stored; a test overrides just what it needs.
  const settings = { config: null, background: null, ...stored };
  // Must come before the render, so that the dialog finds these functions on the host when it
  // loads its settings.
  Object.assign(host, { loadShowcaseSettings: async () => settings, saveShowcaseSettings });
  const screen = await render(element);
  const button = (name: string) => screen.getByRole("button", { name, exact: true });
  const field = (name: string) => screen.getByRole("textbox", { name });
  const preview = (label: string) =>
    screen.getByRole("img", { name: `Showcase preview of ${label}` });
  return { screen, button, field, preview };
}

const rowOf = (id: string) => rows.find((row) => row.id === id);

/** The colour at a fraction of the preview's width, half way down. */
function colorAt(canvas: Element, across: number): number[] {
  // These are the canvas's own pixels, not its size on the page, which is what getImageData counts
  // in.
  const { width, height } = canvas as HTMLCanvasElement;
  const context = (canvas as HTMLCanvasElement).getContext("2d")!;
  const { data } = context.getImageData(Math.round(width * across), height / 2, 1, 1);
  return Array.from(data).slice(0, 3);
}

async function png(): Promise<File> {
  const canvas = new OffscreenCanvas(20, 10);
  // The context is not used, but some browsers refuse to convert a canvas that has none.
  canvas.getContext("2d");
  return new File([await canvas.convertToBlob()], "back.png", { type: "image/png" });
}

test("typed percentages are held in their range and rounded to halves", async () => {
  const { field } = await open();
  // The cases run in one dialog and build on each other: "much" is no number, so the padding keeps
  // the 24.0% that 150 was held to just before.
  for (const [name, typed, shown] of [
    ["Padding", "7.25", "7.5%"],
    ["Padding", "150", "24.0%"],
    ["Padding", "much", "24.0%"],
    ["Gap", "-3 %", "0.0%"],
  ] as const) {
    await field(name).fill(typed);
    // Filling alone doesn't commit the text; Enter does.
    await userEvent.keyboard("{Enter}");
    await expect.element(field(name)).toHaveValue(shown);
  }
});

test("what is turned off is neither shown nor exported; without any row there is no export", async () => {
  const { screen, button, preview } = await open();
  await expect.element(button("Export…")).toHaveFocus();
  await screen.getByRole("checkbox", { name: "Tablet" }).click();
  await button("Screenshot 1 of 2").click();
  await expect.element(preview("Tablet")).not.toBeInTheDocument();
  // The shape from the screenshot that is turned off still lies on the other's first half.
  const [left, right] = [0.47, 0.53];
  // Polled, since the preview is redrawn some time after the click. Once the left sample is red,
  // the right one can be read at once.
  await expect.poll(() => colorAt(preview("Phone").element(), left)).toEqual([255, 0, 0]);
  expect(colorAt(preview("Phone").element(), right)).toEqual([255, 255, 255]);
  await button("Export…").click();
  expect(onExport.mock.lastCall?.[0]).toMatchObject({
    selectedRowIds: new Set(["Phone"]),
    excludedTemplateIds: new Set([rows[0]!.templates[0]!.id]),
  });

  // Tablet is already off and Phone now loses its second screenshot too, so nothing is left to
  // export.
  await button("Screenshot 2 of 2").click();
  await expect.element(button("Export…")).toBeDisabled();
  await expect.element(screen.getByRole("status")).toHaveTextContent("No rows selected");
});

test("the stored picture is kept, replaced or removed as the settings say by the export", async () => {
  const image = {
    ...ShowcaseExportConfig.make().backgroundImageConfig,
    fileName: "__showcase_bg__",
  };
  const config = ShowcaseExportConfig.encode({
    ...ShowcaseExportConfig.make(),
    backgroundStyle: "image",
    backgroundImageConfig: image,
  });
  const background = new Uint8Array(await (await png()).arrayBuffer());
  const { screen, button } = await open({ stored: { config, background } });
  // Exports anew and reads the picture passed to the last save: undefined keeps the stored one,
  // bytes replace it and null removes it. Under a poll, every attempt clicks Export again.
  const savedPicture = async () => {
    await button("Export…").click();
    return saveShowcaseSettings.mock.lastCall?.[1];
  };
  // Waits until the stored picture is shown; an export before that would not test keeping it.
  await expect.element(screen.getByRole("img", { name: "Fill image" })).toBeVisible();
  expect(await savedPicture()).toBeUndefined();

  // Looked up in the whole document, as the input need not lie inside the rendered container.
  const picker = screen.container.ownerDocument.querySelector("input[type=file]")!;
  // A file that only claims to be a picture goes first, to show that the real one after it is
  // still taken.
  await userEvent.upload(picker, new File(["no picture"], "notes.png", { type: "image/png" }));
  await userEvent.upload(picker, await png());
  await expect.poll(savedPicture).toBeInstanceOf(Uint8Array);
  await userEvent.upload(picker, new File([SVG], "back.svg", { type: "image/svg+xml" }));
  // An SVG is saved as markup within the settings text, so no separate picture is left to store.
  await expect.poll(savedPicture).toBeNull();
  expect(saveShowcaseSettings.mock.lastCall?.[0]).toContain("viewBox");
});

/**
 * The test above may use this, as its body runs only after the whole module has been evaluated.
 */
const SVG = '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 60 40"></svg>';

test("a reset brings the defaults and every screenshot back, and keeps the chosen rows", async () => {
  const { screen, button } = await open();
  await screen.getByRole("checkbox", { name: "Tablet" }).click();
  await button("Screenshot 1 of 2").click();
  // Moves the proportions off their default, so that the reset has something to undo.
  await screen.getByRole("button", { name: "Square" }).click();
  await button("Reset to defaults").click();
  // The first click only opens a question. Names are matched exactly, so "Reset" doesn't also find
  // "Reset to defaults".
  await button("Reset").click();
  await button("Export…").click();
  const request = onExport.mock.lastCall![0];
  expect(request.config.aspectRatio).toBe(1.91);
  // One list checks both sets: Phone is still the only chosen row, and no screenshot is excluded
  // any more.
  expect([...request.selectedRowIds, ...request.excludedTemplateIds]).toEqual(["Phone"]);
});

test("a preview that failed is drawn at the next change", async () => {
  // Keeps the expected error out of the output and counts it.
  const failure = vi.spyOn(console, "error").mockImplementation(() => {});
  const row = makeRow({ label: "Phone" });
  // Throws on the first call only; later calls return the row.
  const resolveRow = vi
    .fn(() => row)
    .mockImplementationOnce(() => {
      throw new Error("not now");
    });
  const { preview } = await open({ candidates: [row], resolveRow });
  // The failure has to be seen first, or the missing attribute could just mean that nothing was
  // drawn yet.
  await expect.poll(() => failure.mock.calls).toHaveLength(1);
  expect(preview("Phone").element()).not.toHaveAttribute("data-rendered");
  // A narrower window is the change that makes the preview draw again.
  await page.viewport(1180, 820);
  await expect.element(preview("Phone")).toHaveAttribute("data-rendered");
  failure.mockRestore();
});
