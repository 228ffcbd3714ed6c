/*
 * Makes hundreds of pseudo-random edits, and checks that undoing them restores the saved JSON
 * exactly and that redoing them does, too. The work goes in rounds of `UndoHistory.DEPTH` edits,
 * each on a newly opened store that takes up the document where the last round left it. `BY_TOOL`
 * and `BY_HAND` hold the possible edits, and `numbers` chooses among them and their targets, so
 * that a failing run can be repeated.
 */
import { expect, test, vi } from "vitest";
import { newId } from "#domain/core/newId.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { UndoHistory } from "#domain/document/UndoHistory.ts";
import { Project } from "#domain/project/Project.ts";
import { createResourceLoader } from "#render/resources/ResourceLoader.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { openDocument } from "#test/editor/openStore.ts";
import type { EditorStore } from "../editor/store/EditorStore.ts";
import { mcpApp } from "./mcpApp.ts";
import { runMcpCall } from "./runMcpCall.ts";

const project = Project.make("Trips", newId());

interface Target {
  readonly row: ScreenshotRow;
  readonly shape: CanvasShapeModel;
  /** Another number each time. */
  readonly value: number;
}

/**
 * An edit may not suit its target: a layout may be set for a language that was removed, or text
 * runs for a device. The answers aren't looked at, so a refused call is fine as long as undo and
 * redo still come out even.
 */
const BY_TOOL: readonly ((
  target: Target,
) => readonly [tool: string, args: Readonly<Record<string, unknown>>])[] = [
  () => ["add_row", { size: "600x900" }],
  ({ row, value }) => [
    "update_row",
    { row_id: row.id, width: 500 + value, background_blur: value },
  ],
  ({ row }) => ["update_row", { row_id: row.id, background_image_path: "/sky.png" }],
  ({ row }) => ["move_row", { row_id: row.id, direction: "up" }],
  ({ row }) => ["delete_row", { row_id: row.id }],
  ({ row }) => ["duplicate_row", { row_id: row.id }],
  ({ row }) => ["add_template", { row_id: row.id }],
  ({ row }) => ["remove_template", { row_id: row.id, template_id: row.templates[0]!.id }],
  ({ row }) => [
    "move_template",
    { row_id: row.id, template_id: row.templates[0]!.id, to_index: 1 },
  ],
  ({ row, value }) => ["add_shape", { row_id: row.id, type: "text", text: `Text ${value}` }],
  ({ row }) => ["add_shape", { row_id: row.id, type: "image", image_path: "/sky.png" }],
  ({ shape, value }) => ["update_shape", { shape_id: shape.id, x: value, color: "#12345678" }],
  ({ shape, value }) => [
    "update_shape",
    { shape_id: shape.id, text_runs: [{ text: "a" }, { text: `${value}`, color: "#00FF00" }] },
  ],
  ({ shape }) => ["delete_shape", { shape_id: shape.id }],
  ({ shape }) => ["duplicate_shape", { shape_id: shape.id, to_columns: "right" }],
  ({ shape }) => ["replace_image", { shape_id: shape.id, image_path: "/sky.png", locale: "de" }],
  ({ row }) => ["import_screenshots", { row_id: row.id, paths: ["/sky.png", "/sky.png"] }],
  () => ["set_all_devices", { device_category: "android" }],
  () => ["add_locale", { code: "fr" }],
  () => ["remove_locale", { code: "fr" }],
  ({ value }) => ["set_base_locale", { code: value % 2 === 0 ? "de" : "en" }],
  ({ shape, value }) => [
    "set_translation",
    { shape_id: shape.id, locale_code: "de", text: `${value}` },
  ],
  ({ shape, value }) => [
    "set_locale_layout",
    { shape_id: shape.id, locale_code: "de", width: value },
  ],
];

/**
 * Those that name no shape act on the selection, which `editAtRandom` has set just before.
 */
const BY_HAND: readonly ((store: ReturnType<EditorStore["getState"]>, target: Target) => void)[] = [
  (store, { row, value }) => store.renameRow(row.id, `Row ${value}`),
  (store, { value }) => store.nudge(value, -value),
  (store) => store.duplicateSelection(),
  (store) => store.deleteSelection(),
  (store) => store.toggleLock(),
  (store) => store.insertShape("star"),
  (store, { row }) => store.moveRow(row.id, false),
  (store, { shape, value }) => store.updateTranslationText(shape.id, "de", `${value}`),
  (store, { row, shape }) => {
    // The draft is left open on purpose: the next edit, or the commit at the end of the round,
    // meets typing that is still under way.
    store.beginTextEdit(row.id, shape.id);
    store.updateTextDraft("Typed");
  },
];

async function stubHost(): Promise<void> {
  // Whatever path a tool names, it reads this one picture of 60 × 40 pixels. Writes do nothing,
  // and copies are answered with the names that were asked for.
  const canvas = new OffscreenCanvas(60, 40);
  canvas.getContext("2d")!.fillRect(0, 0, 60, 40);
  const picture = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  vi.stubGlobal("host", {
    readMcpFile: async () => picture,
    writeProjectResource: async () => {},
    copyProjectResources: async (_: string, copies: { to: string }[]) => copies.map(({ to }) => to),
  });
}

/** The same numbers in every run. */
function numbers(seed: number): (below: number) => number {
  let state = seed;
  return (below) => {
    // `Math.imul` keeps the low 32 bits exact, where a plain product could pass 2^53 and lose
    // digits. The mask leaves 0 to 2^31 − 1, so the quotient stays below 1 and the result below
    // `below`. From seed 7 the first state is 1282168116, about 0.597 of the range, and `next(2)`
    // gives 1.
    state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff;
    return Math.floor((state / 0x80000000) * below);
  };
}

const call = (name: string, args: Readonly<Record<string, unknown>> = {}) =>
  runMcpCall({ callId: "1", name, arguments: args });

/** Makes as many edits as can be undone. The selection is the shape that the edit is about. */
async function editAtRandom(store: EditorStore, next: (below: number) => number): Promise<void> {
  for (let edit = 0; edit < UndoHistory.DEPTH; edit++) {
    const { document, selectShape } = store.getState();
    const row = document.rows[next(document.rows.length)]!;
    // In a row without shapes `next(0)` is 0 and finds nothing. A new shape that is in no row
    // takes its place, so the edit names an id that the document doesn't know.
    const shape = row.shapes[next(row.shapes.length)] ?? makeShape({ id: newId() });
    selectShape(row.id, shape.id);
    const target = { row, shape, value: next(300) };
    // Tools have the even turns and are awaited; the store's own methods have the odd ones.
    if (edit % 2 === 0) await call(...BY_TOOL[next(BY_TOOL.length)]!(target));
    else BY_HAND[next(BY_HAND.length)]!(store.getState(), target);
  }
  // Whatever is still pending must be in the document before the round's end is saved, or redoing
  // would be compared with a state that lacks it.
  store.getState().commitPendingEdits();
  await store.getState().settled();
}

test("500 edits, by tool and by hand in turn, are undone and redone to the byte", async () => {
  await stubHost();
  const next = numbers(7);
  const text = makeShape({ id: newId(), type: "text", text: "Go", width: 400, height: 200 });
  const device = makeShape({ id: newId(), type: "device", deviceCategory: "iphone", height: 220 });
  const rows = [makeRow({ id: newId(), shapes: [text, device] }), makeRow({ id: newId() })];
  let document = makeDocument(rows, makeLocaleState(["en", "de"]));

  // A longer round would push its first edits out of the history, and undoing could no longer get
  // back to `before`.
  for (let done = 0; done < 500; done += UndoHistory.DEPTH) {
    const { store } = openDocument(document);
    // The tools find the store through `mcpApp.open`, so each round has to put its new one there.
    mcpApp.open = { project, store, loader: createResourceLoader(project.id, async () => []) };
    // Which language one looks at is saved, but is no edit to undo.
    store.getState().setActiveLocale(next(2) === 0 ? "en" : "de");
    const saved = () => DocumentEncoder.projectJson(store.getState().document);
    const before = saved();
    await editAtRandom(store, next);
    const after = saved();
    document = store.getState().document;

    // The condition does the work: each call takes back one step, and the first that answers with
    // an error ends the loop.
    while (!(await call("undo")).isError);
    expect(saved()).toBe(before);
    while (!(await call("redo")).isError);
    expect(saved()).toBe(after);
    // Reading the saved text and writing it again must change nothing, or a project would differ
    // merely for having been reopened.
    expect(DocumentEncoder.projectJson(ProjectData.decode(JSON.parse(after)))).toBe(after);
  }
});
