/*
 * Checks where dialogs begin, which ending a saved file gets and when the user is asked before a
 * file is replaced. The system's dialogs are functions that return prepared paths and record their
 * calls. `save` builds new dialogs for each run, so the last folder doesn't carry over from one
 * run to the next. It returns a path without writing a file, so just the files that a test writes
 * itself can be in the way.
 */
import { writeFile } from "node:fs/promises";
import { homedir } from "node:os";
import path from "node:path";
import { expect, test, vi } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import type { BrowserWindow } from "./browser/BrowserWindow.ts";
import { PathDialogs } from "./PathDialogs.ts";
import { Questions } from "./Questions.ts";
import type { ShownQuestion } from "./shellMessages.ts";
import { linux } from "./systems/linux.ts";
import type { System } from "./systems/System.ts";

const PICTURE = {
  title: "Save as PNG…",
  fileName: "image.png",
  filters: [{ name: "Picture", extensions: ["png", "jpg"] }],
};
/**
 * With a display and a system that answers, the window is merely told to wait and to go on, so
 * `send` is enough.
 */
const WINDOW = { send: vi.fn() } as unknown as BrowserWindow;
const SEEN = { isHeadless: false, translate: (text: string) => text };
/**
 * Positions in the button list of the replace question.
 */
const REPLACE = 0;
const CANCEL = 1;

/** Saves under the names that are typed in turn; the boxes that asked, and the path in the end. */
async function save(folder: string, typed: readonly string[], answers: readonly number[] = []) {
  const asked: ShownQuestion[] = [];
  const questions: Questions = new Questions((question) => {
    asked.push(question);
    // The n-th box gets the n-th answer, once `ask` has handed out its promise.
    queueMicrotask(() => questions.take(question.id, answers[asked.length - 1]));
  });
  // The running call is already counted, so the first one takes `typed[0]`. There must be a name
  // for each time the dialog opens.
  const chooseSavePath = vi.fn(async () => [
    path.join(folder, typed[chooseSavePath.mock.calls.length - 1]!),
  ]);
  const dialogs = new PathDialogs(questions, {
    ...SEEN,
    system: { ...linux, chooseSavePath },
  });
  const file = await dialogs.chooseSavePath(WINDOW, PICTURE);
  return { file: file && path.basename(file), boxes: asked.length, chooseSavePath };
}

test("each dialog begins in the folder that was chosen last", async () => {
  const folder = await temporaryFolder();
  const asked: string[] = [];
  const system: System = {
    ...linux,
    chooseFolder: async (_, from) => (asked.push(from), [folder]),
    chooseSavePath: async (_, from) => (asked.push(from), [path.join(folder, "..", "cover.png")]),
  };
  const dialogs = new PathDialogs(new Questions(vi.fn()), { ...SEEN, system });
  await dialogs.chooseFolder(WINDOW, { title: "Export Screenshots", button: "Export Here" });
  await dialogs.chooseSavePath(WINDOW, PICTURE);
  await dialogs.chooseSavePath(WINDOW, PICTURE);
  // A chosen folder is itself the next start, while a saved file leaves the folder that it lies
  // in, here the parent.
  expect(asked).toEqual([homedir(), folder, path.dirname(folder)]);
});

test("a missing ending is added to the name of a saved file", async () => {
  const folder = await temporaryFolder();
  // A lone dot at the end is completed, not doubled. ".v2" is none of the filter's endings and
  // stays part of the name, while ".JPG" counts despite its capitals.
  for (const [typed, file] of [
    ["cover", "cover.png"],
    ["cover.", "cover.png"],
    ["cover.v2", "cover.v2.png"],
    ["Cover.JPG", "Cover.JPG"],
  ] as const) {
    expect(await save(folder, [typed])).toMatchObject({ file, boxes: 0 });
  }
});

test("nobody's file is replaced unasked because of the added ending", async () => {
  const folder = await temporaryFolder();
  await writeFile(path.join(folder, "cover.png"), "");
  expect(await save(folder, ["cover"], [REPLACE])).toMatchObject({ file: "cover.png", boxes: 1 });
  // "cover" becomes "cover.png", which exists. Cancel brings the dialog back, and "other" then
  // meets no file, hence a single box.
  const kept = await save(folder, ["cover", "other"], [CANCEL]);
  expect(kept).toMatchObject({ file: "other.png", boxes: 1 });
  // The second dialog offers the name with its ending. It starts in `folder`, because even the
  // declined choice counts as the last one.
  expect(kept.chooseSavePath).toHaveBeenLastCalledWith(
    { ...PICTURE, fileName: "cover.png" },
    folder,
  );
  // The system has asked by itself.
  expect(await save(folder, ["cover.png"])).toMatchObject({ file: "cover.png", boxes: 0 });
});
