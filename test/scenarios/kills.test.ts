/*
 * Measures how much work a SIGKILL costs while input never pauses. Each run creates a project on
 * disk, starts the application on the same user folder and repeats one kind of input, noting when
 * each step finished. After the kill the project file is decoded, and the work's own count tells
 * how many steps it holds. That count picks the first lost step out of the noted times, and its
 * distance to the kill is the loss.
 */
import { mkdtemp, readFile, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { Page } from "playwright";
import { expect, onTestFinished, test } from "vitest";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { createProject } from "#host/library/projects.ts";
import { makeDocument, makeRow, makeShape } from "../documents.ts";
import { startApplication } from "./startApplication.ts";

/**
 * The default of two runs covers both kinds of work: run 0 types and run 1 nudges.
 */
const KILLS = Number(process.env["ZENTARRO_TEST_KILLS"] ?? 2);
const MOST_LOST_MS = 2000;

/**
 * The counts below rely on these starting values: an empty text, and an x of 100.
 */
const DOCUMENT = DocumentEncoder.projectJson(
  makeDocument([
    makeRow({
      templateWidth: 1000,
      templateHeight: 1000,
      shapes: [
        makeShape({ id: "text", type: "text", x: 100, y: 100, width: 800, height: 800, text: "" }),
      ],
    }),
  ]),
);

test(
  `${KILLS} kills while somebody works without a pause cost two seconds each at most`,
  async () => {
    const userFolder = await mkdtemp(path.join(tmpdir(), "zentarro-kills-"));
    onTestFinished(() => rm(userFolder, { recursive: true, force: true, maxRetries: 10 }));
    const lost: number[] = [];
    for (let run = 0; run < KILLS; run += 1) {
      const { id, name } = await createProject(path.join(userFolder, "data"), "App", DOCUMENT);
      const application = await startApplication({ userFolder });
      onTestFinished(application.dispose);
      const { page } = application;
      await page.getByText(name, { exact: true }).click();
      const work = run % 2 === 0 ? await typing(page) : await nudging(page);
      // Works for 1.5 to 5.5 seconds, so that the kill falls at a different point between saves
      // each time.
      const end = Date.now() + 1500 + Math.random() * 4000;
      const times: number[] = [];
      while (Date.now() < end) {
        await work.step();
        times.push(Date.now());
      }
      application.process.kill("SIGKILL");
      const killedAt = Date.now();
      // The file is read only once the process is gone, when it can't change any more.
      await application.ended;
      const text = await readFile(
        path.join(userFolder, "data/projects", id, "project.json"),
        "utf8",
      );
      // The count of saved steps is also the index of the first unsaved one: with 40 steps in the
      // file, times[40] belongs to step 41. If the file holds them all, there is no such entry and
      // the loss is 0.
      const saved = work.count(ProjectData.decode(JSON.parse(text)));
      // The first step that isn't in the file.
      lost.push(killedAt - (times[saved] ?? killedAt));
      await application.dispose();
    }
    console.log(`Lost, in milliseconds: ${lost.join(", ")}`);
    expect(Math.max(...lost)).toBeLessThanOrEqual(MOST_LOST_MS);
  },
  KILLS * 60_000,
);

interface Work {
  readonly step: () => Promise<void>;
  /** The steps that a document holds. */
  readonly count: (document: ProjectData) => number;
}

const shapeOf = (document: ProjectData) => document.rows[0]!.shapes[0]!;

async function typing(page: Page): Promise<Work> {
  await page
    .locator("canvas")
    .first()
    .dblclick({ position: { x: 150, y: 150 } });
  await page.getByRole("textbox", { name: "Text", exact: true }).waitFor();
  return {
    step: () => page.keyboard.type("n"),
    // Each step types one letter into a text that began empty, so its length is the number of
    // steps.
    count: (document) => shapeOf(document).text?.length ?? 0,
  };
}

async function nudging(page: Page): Promise<Work> {
  await page
    .locator("canvas")
    .first()
    .click({ position: { x: 150, y: 150 } });
  return {
    step: () => page.keyboard.press("ArrowRight"),
    // A press moves the shape by one unit: an x of 137 means 37 steps. Rounding takes away
    // fractions.
    count: (document) => Math.round(shapeOf(document).x - 100),
  };
}
