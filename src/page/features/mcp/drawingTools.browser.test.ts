/*
 * Runs the export and preview tools through runMcpCall, from arguments to answer, with a stubbed
 * host in place of the disk. The host hands out one project with a single blue row of three
 * columns in two languages, and three mocks record how an export begins, writes and finishes. The
 * export tests compare the answer with those host calls, while the preview tests look at the
 * returned picture.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { Project } from "#domain/project/Project.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { closeAnswer } from "#page/lib/unfinishedWork.ts";
import { runMcpCall } from "./runMcpCall.ts";

const project = Project.make("Trips", "0B9E7A54-1B2C-4D3E-8F90-A1B2C3D4E5F6");
const rowId = "AB9E7A54-1B2C-4D3E-8F90-A1B2C3D4E5F6";
const row = makeRow({
  id: rowId,
  templateWidth: 124,
  templateHeight: 268,
  backgroundColor: CodableColor.make(0, 0, 1),
});

const beginMcpExport = vi.fn<typeof host.beginMcpExport>();
const writeExportFile = vi.fn<typeof host.writeExportFile>();
const finishExport = vi.fn<typeof host.finishExport>();

// The mocks outlive a test, so they are reset here: the tests count calls exactly. The returned
// function runs after each test and takes the stubbed host away.
beforeEach(() => {
  beginMcpExport.mockReset().mockResolvedValue({
    exportId: "1",
    folder: "/out/Trips",
    downloadBaseUrl: "http://127.0.0.1/files/1/Trips",
  });
  writeExportFile.mockReset().mockResolvedValue();
  finishExport.mockReset().mockResolvedValue();
  vi.stubGlobal("host", {
    readProjectIndex: async () => ({ projects: [Project.encode(project)] }),
    readProject: async () =>
      DocumentEncoder.projectJson(makeDocument([row], makeLocaleState(["en", "de"]))),
    readTranslations: async () => ({}),
    listProjectResources: async () => [],
    beginMcpExport,
    writeExportFile,
    finishExport,
  });
  return () => vi.unstubAllGlobals();
});

const call = (name: string, args: Readonly<Record<string, unknown>>) =>
  runMcpCall({ callId: "1", name, arguments: { project_id: project.id, ...args } });

test("an export asks before its window closes, as long as it runs", async () => {
  let write = () => {};
  // Keeps the write pending until the test calls write, so the export is still running when
  // closeAnswer is asked.
  writeExportFile.mockImplementation(() => new Promise((resolve) => (write = resolve)));
  const exported = call("export_project", { layout: "continuous", locale: "de" });
  // The export reaches its first write after several asynchronous steps. Before that, write is
  // still the empty function and would release nothing.
  await expect.poll(() => writeExportFile).toHaveBeenCalled();
  expect(closeAnswer()).toMatchObject({ title: "Exporting" });
  write();
  await exported;
  expect(closeAnswer()).toBe(true);
});

test("a damaged project is told as that", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  // The text breaks off inside a string, so parsing fails with the engine's own message.
  vi.spyOn(host, "readProject").mockResolvedValue('{"r": [{"l": "Fir');
  const { content } = await call("get_project", {});
  expect(content).toMatchObject([
    { text: expect.stringMatching("^Error: The project's file is damaged: Unterminated string") },
  ]);
});

// Paths come sorted, so de stands before en though the project lists en first. A continuous export
// has one file per row and language, otherwise each column has its own. The suffix loses its
// underscore, so _v2 gives 01_Rowv2.jpeg. An empty list of rows is a valid export of nothing.
test.each([
  [{ locale: "de", folder_path: "" }, ["de/01_Row_de.png", "de/02_Row_de.png", "de/03_Row_de.png"]],
  [{ layout: "continuous" }, ["de/01_Row.png", "en/01_Row.png"]],
  [
    { layout: "continuous", locale: "de", file_suffix: "_v2", format: "jpeg" },
    ["de/01_Rowv2.jpeg"],
  ],
  [{ row_ids: [] }, []],
])("an export of %o", async (args, paths) => {
  expect((await call("export_project", args)).structuredContent).toEqual({
    folder: "/out/Trips",
    files: paths.map((path) => `/out/Trips/${path}`),
    download_urls: paths.map((path) => `http://127.0.0.1/files/1/Trips/${path}`),
    unrenderable: [],
  });
  // The empty folder_path of the first case must reach the host as undefined, like an absent one.
  expect(beginMcpExport).toHaveBeenCalledExactlyOnceWith("1", "Trips", undefined);
  expect(finishExport).toHaveBeenCalledExactlyOnceWith("1", true, false);
});

// The project's id serves in the last case as a well-formed id that no row has.
test.each([
  [{ layout: "continuous", naming: "fastlane" }, "Invalid argument 'naming': fastlane naming"],
  [{ locale: "fr" }, "Locale fr not found"],
  [{ row_ids: [project.id] }, `Row ${project.id} not found`],
])("an export of %o makes no folder", async (args, message) => {
  const { content, isError } = await call("export_project", args);
  expect(isError).toBe(true);
  expect(content[0]).toMatchObject({ text: expect.stringContaining(message) });
  expect(beginMcpExport).not.toHaveBeenCalled();
});

test("an export that fails is taken back", async () => {
  writeExportFile.mockRejectedValue(new Error("The disk is full"));
  expect((await call("export_project", {})).content).toEqual([
    { type: "text", text: "Error: Export failed: The disk is full" },
  ]);
  // The second argument tells the host whether the export succeeded.
  expect(finishExport).toHaveBeenCalledExactlyOnceWith("1", false, false);
});

// The whole row is 3 × 124 = 372 wide and 268 high. A limit of 50 still gives 100 on the longer
// side, and 268 × 100 / 372 is about 72. Column 2 alone is 124 by 268, so a limit of 200 gives 124
// × 200 / 268, about 92.5, rounded to 93.
test.each([
  [{}, 372, 268],
  [{ max_dimension: 50 }, 100, 72],
  [{ max_dimension: 200, template_index: 2 }, 93, 200],
])("a preview with %o is %i by %i and has no seams", async (args, width, height) => {
  const { content } = await call("render_preview", { row_id: rowId, ...args });
  expect(content[1]).toMatchObject({
    text: `Rendered row 0 (Row) at ${width}x${height}, locale en`,
  });
  const picture = new Image();
  picture.src = `data:image/png;base64,${content[0]?.type === "image" ? content[0].data : ""}`;
  await picture.decode();
  const context = new OffscreenCanvas(width, height).getContext("2d")!;
  context.drawImage(picture, 0, 0);
  // Reads each pixel as one number. On a little-endian machine 0xffff0000 is the bytes 0, 0, 255,
  // 255, opaque blue. A seam between columns would add a second value to the set.
  const pixels = new Uint32Array(context.getImageData(0, 0, width, height).data.buffer);
  expect(new Set(pixels)).toEqual(new Set([0xffff0000]));
});

// Columns count from 0, so 3 is the first index past the end.
test("a preview is of a column that the row has", async () => {
  expect((await call("render_preview", { row_id: rowId, template_index: 3 })).content).toEqual([
    { type: "text", text: "Error: Invalid argument 'template_index': row has 3 columns" },
  ]);
});
