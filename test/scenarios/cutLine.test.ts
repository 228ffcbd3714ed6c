/*
 * Checks what becomes of typed text when the connection between page and host breaks. Before each
 * test a project is written to disk, opened in a fresh application, and its text put into editing.
 * The tests then type, cut or mend the line by a signal, and read the project file to see what was
 * saved. They don't run on Windows, where this signal isn't available.
 */
import { readFile } from "node:fs/promises";
import path from "node:path";
import { setTimeout } from "node:timers/promises";
import { afterEach, beforeEach, expect, test } from "vitest";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { createProject } from "#host/library/projects.ts";
import { makeDocument, makeRow, makeShape } from "../documents.ts";
import { temporaryFolder } from "../temporaryFolder.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";

/**
 * Node imports this module before the application's own code, so `createServer` is already
 * replaced when the host calls it.
 */
const CUT_LINE = new URL("cutLine.js", import.meta.url).href;

const TEXT = makeShape({
  id: "t",
  type: "text",
  x: 100,
  y: 100,
  width: 800,
  height: 800,
  text: "",
});
/** A project of this size is posted to the host, beside the line. */
const LONG = makeShape({ ...TEXT, id: "long", x: 5000, text: "n".repeat(400_000) });
/**
 * The short text spans 100 to 900 of a template 1000 wide and high, so it fills most of the first
 * canvas, where the setup double-clicks. The long one starts at 5000, well clear of it.
 */
const ROW = makeRow({ templateWidth: 1000, templateHeight: 1000, shapes: [LONG, TEXT] });

let application: RunningApplication;
let projectFile = "";
beforeEach(async () => {
  const userFolder = await temporaryFolder();
  const text = DocumentEncoder.projectJson(makeDocument([ROW]));
  const { id } = await createProject(path.join(userFolder, "data"), "Trips", text);
  projectFile = path.join(userFolder, "data/projects", id, "project.json");
  const environment = { NODE_OPTIONS: `--import=${CUT_LINE}` };
  application = await startApplication({ userFolder, environment });
  const { page } = application;
  await page.getByText("Trips", { exact: true }).click();
  const canvas = page.locator("canvas").first();
  await canvas.dblclick({ position: { x: 150, y: 150 } });
  await page.getByRole("textbox", { name: "Text", exact: true }).waitFor();
});
afterEach(() => application.dispose());

const savedText = (): Promise<string> => readFile(projectFile, "utf8");

/**
 * A toggle: the first call cuts, the next mends. It only sends the signal and doesn't wait for its
 * effect.
 */
const cutOrMend = (): boolean => application.process.kill("SIGUSR2");

test.runIf(process.platform !== "win32")(
  "a line that is cut while somebody types costs nothing",
  async () => {
    const { page } = application;
    await page.keyboard.type("Every ");
    cutOrMend();
    await page.keyboard.type("trip ", { delay: 200 });
    await setTimeout(2000);
    // Proves that the cut took effect: two seconds after the typing, nothing of it is in the file.
    expect(await savedText()).not.toContain("trip");
    cutOrMend();
    await page.keyboard.type("counts");
    await expect.poll(savedText).toContain("Every trip counts");
  },
);

test.runIf(process.platform !== "win32")(
  "a window that is closed while its line is cut asks before work is lost",
  async () => {
    const { page } = application;
    await page.keyboard.type("Every ");
    // With the first word on disk, only what is typed after the cut is at stake.
    await expect.poll(savedText).toContain("Every");
    cutOrMend();
    await page.keyboard.type("trip");
    await application.closeWindow();
    const box = page.getByRole("alertdialog", { name: "Your latest changes couldn't be saved." });
    await box.getByRole("button", { name: "Cancel" }).click();
    // Cancel has kept the window open, so the mended line can still save the word. The second
    // closing must then pass without a question and end with code 0.
    cutOrMend();
    await expect.poll(savedText).toContain("Every trip");
    await application.closeWindow();
    expect(await application.ended).toBe(0);
  },
);
