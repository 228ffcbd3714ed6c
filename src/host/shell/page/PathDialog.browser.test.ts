/*
 * Runs the dialog in a browser against a faked host line that holds back listings under "/slow".
 * `ask` opens it and returns the pending answer along with `answers`, which releases or fails a
 * held listing. The tests thereby decide in which order listings arrive, and check which folder
 * the chosen paths end up in.
 */
import { expect, onTestFinished, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { LIST_FOLDER, type FolderContent, type PathQuestion } from "../shellMessages.ts";
import { PathDialog } from "./PathDialog.ts";
import { ShellLayer } from "./ShellLayer.ts";

const FOLDER = page.getByRole("textbox", { name: "Folder", exact: true });

/** Asks in "/home"; folders on "/slow" answer once they are told to. */
function ask(purpose: PathQuestion["purpose"]) {
  // Filled only when the dialog requests a slow folder, so `answers` must come after `go` for the
  // same path.
  const waiting = new Map<string, (error?: Error) => void>();
  const layer = new ShellLayer(false);
  onTestFinished(() => {
    layer.host.remove();
  });
  const request = async (name: string, [folder]: readonly unknown[]): Promise<unknown> => {
    const path = String(folder);
    const isSlow = path.startsWith("/slow") && name === LIST_FOLDER;
    if (isSlow) {
      await new Promise<void>((resolve, reject) => {
        waiting.set(path, (error) => (error ? reject(error) : resolve()));
      });
    }
    // "/fast" holds "fast.png" and "/slow" holds "slow.png". No folder here has "cover.png", so
    // saving never asks about replacing.
    const files = [`${path.slice(1)}.png`];
    const content: FolderContent = {
      folder: path,
      parent: "/",
      separator: "/",
      folders: [],
      files,
    };
    return content;
  };
  const line = { request, notify: () => undefined, subscribe: () => () => undefined };
  const answer = new PathDialog(line, layer, {
    purpose,
    title: "Title",
    button: "Choose",
    filters: [],
    isMultiple: false,
    folder: "/home",
    fileName: "cover.png",
    texts: {
      folder: "Folder",
      parentFolder: "Parent Folder",
      name: "Name",
      newFolder: "New Folder",
      exists: "Exists",
      replace: "Replace",
      cancel: "Cancel",
    },
  }).ask();
  return { answer, answers: (folder: string, error?: Error) => waiting.get(folder)!(error) };
}

async function go(folder: string): Promise<void> {
  await FOLDER.fill(folder);
  await userEvent.keyboard("{Enter}");
}

test.each([undefined, new Error("Gone")])(
  "a folder that answers late leaves the one typed since, and what is chosen there: %s",
  async (failure) => {
    const { answer, answers } = ask("open");
    await go("/slow");
    await go("/fast");
    await page.getByRole("option", { name: "fast.png" }).click();
    // By now "/fast" is shown and its file selected. Neither the late listing nor its failure may
    // touch that.
    answers("/slow", failure);
    await expect.element(FOLDER).toHaveValue("/fast");
    expect(page.getByRole("alert").elements()).toEqual([]);
    await page.getByRole("button", { name: "Choose" }).click();
    expect(await answer).toEqual(["/fast/fast.png"]);
  },
);

test.each([
  ["folder", "/slow"],
  ["save", "/slow/cover.png"],
] as const)("to choose a %s waits for the folder that was asked for", async (purpose, path) => {
  const { answer, answers } = ask(purpose);
  // With "/home" shown first, a confirmation that didn't wait would answer from "/home" instead.
  await expect.element(FOLDER).toHaveValue("/home");
  await go("/slow");
  await page.getByRole("button", { name: "Choose" }).click();
  answers("/slow");
  expect(await answer).toEqual([path]);
});
