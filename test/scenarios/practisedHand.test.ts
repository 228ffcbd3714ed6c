/*
 * Sets a simulated hand to work in the application, one test for each seed, and compares what the
 * hand believes it left with what the project holds. The same agent gives the page that the hand
 * works on and the calls that read the project back. After the acts the order matters: the hand
 * settles, the document is compared, the fields of each shape are compared, and undo comes last
 * because it takes away what the others look at.
 */
import path from "node:path";
import type { Page } from "playwright";
import { expect, onTestFinished, test } from "vitest";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { createProject } from "#host/library/projects.ts";
import { makeDocument, makeLocaleState } from "../documents.ts";
import { temporaryFolder } from "../temporaryFolder.ts";
import { writePhoto } from "./captures.ts";
import { connectAgent } from "./connectAgent.ts";
import { asPlaced, PractisedHand, ROW, type Shape, WIDTH } from "./PractisedHand.ts";

/** More hands, from another one on, find what a change has broken: `HANDS=200 FIRST_HAND=1000`. */
const HANDS = Number(process.env["HANDS"] ?? 3);
/**
 * Seeds count up from here: with FIRST_HAND=1000 and HANDS=200 they are 1000 to 1199. HANDS=1
 * repeats a single seed that failed.
 */
const FIRST = Number(process.env["FIRST_HAND"] ?? 1);
const ACTS = 14;

/**
 * As a URL it has its spaces escaped; in NODE_OPTIONS a bare space would end the option.
 */
const SLOW_WRITES = new URL("slowWrites.js", import.meta.url).href;

interface Project {
  readonly id: string;
  readonly rows: readonly { readonly shapes: readonly Shape[] }[];
}

test.each(Array.from({ length: HANDS }, (_, index) => FIRST + index))(
  "a practised hand loses nothing, whatever happens beside it (%i)",
  async (seed) => {
    const folder = await temporaryFolder();
    const text = DocumentEncoder.projectJson(makeDocument([ROW], makeLocaleState(["en", "de"])));
    const { id } = await createProject(path.join(folder, "data"), "Trips", text);
    // The seed also picks the delay: seeds 1, 2 and 3 take 50, 300 and 0 milliseconds, so three
    // hands in a row meet all of them.
    const agent = await connectAgent(folder, undefined, {
      NODE_OPTIONS: `--import=${SLOW_WRITES}`,
      SLOW_WRITES: String([0, 50, 300][seed % 3]),
    });
    onTestFinished(() => agent.dispose());
    const { page } = agent.application;
    await page.setViewportSize({ width: 1600, height: 900 });
    const photo = await writePhoto(page, folder);
    await page.getByText("Trips", { exact: true }).click();
    await page.locator("[data-row-id] canvas").first().waitFor();
    const read = async () =>
      (await agent.call("get_project", { project_id: id, include_translations: true })) as Project;
    // Read before the first act, as the state that undoing everything has to bring back.
    const first = await read();

    const hand = new PractisedHand(agent, id, photo, seed);
    for (let act = 0; act < ACTS; act += 1) await hand.act();
    await hand.settle();
    const done = `Hand ${seed}: ${hand.log.join("; ")}`;
    // Arrays are compared in order, so the hand's map has to keep its shapes in the order of the
    // row.
    const meant = { shapes: [...hand.shapes.values()], pictures: hand.pictures };
    await expect.poll(async () => split(await read()), { message: done }).toEqual(meant);

    for (const shape of hand.shapes.values()) {
      await hand.select(shape);
      const { x, y, width, height } = shape;
      // A shape's x runs across the whole row, while the field counts from the edge of its
      // screenshot: WIDTH + 40 is shown as 40.
      await expect
        .poll(() => shownFrame(page), { message: done })
        .toEqual([x % WIDTH, y, width, height]);
    }

    // The calls do all the work and the body is empty. Only this exact answer ends the loop.
    while ((await agent.call("undo")) !== "Error: Nothing to undo");
    // A new name is no step.
    expect(await read(), done).toEqual({ ...first, name: expect.any(String) });
  },
);

/** The user's own shapes, and how many pictures stand beside them. */
function split({ rows }: Project) {
  const shapes = rows[0]!.shapes.filter(({ type }) => type !== "image");
  return { shapes: shapes.map(asPlaced), pictures: rows[0]!.shapes.length - shapes.length };
}

/** What the fields below the canvas say, with the place in its screenshot. */
const shownFrame = (page: Page) =>
  Promise.all(
    ["X position", "Y position", "Width", "Height"].map((name) => {
      const bar = page.getByRole("region", { name: "Common properties" });
      return bar.getByRole("textbox", { name }).inputValue().then(Number);
    }),
  );
