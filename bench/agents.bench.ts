/** What large projects cost agents that draw them, and the user meanwhile. */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { buildFont } from "#test/fonts/buildFont.ts";
import { connectAgent } from "#test/scenarios/connectAgent.ts";
import { addCaptureRows, type CaptureProject } from "./support/captureRows.ts";
import type { Compared } from "./support/compared.ts";
import { tell, tellGrowth } from "./support/tell.ts";
import { timed } from "./support/times.ts";

/**
 * How often a pair of measurements is repeated. More rounds make it likelier that one of them runs
 * undisturbed, since the smallest time counts.
 */
const ROUNDS = 5;
/** Of the page, in milliseconds: a user notices more. */
const LONGEST_SILENCE = 50;
/**
 * The eight languages of the full measurement; its yardstick takes the first two, a quarter of
 * them.
 */
const LANGUAGES = ["en", "de", "fr", "es", "it", "pt", "nl", "sv"];

const userFolder = await mkdtemp(path.join(tmpdir(), "zentarro-agents-"));
const { application, call, dispose } = await connectAgent(userFolder);
const { page } = application;

try {
  console.log("Drawing for agents in the running application:");
  // Both projects have the same two rows of ten captures, so their exports differ in nothing but
  // the fonts beside them, 500 against 125.
  const manyFonts = await addCaptureRows(page, "Many fonts", [10, 10]);
  const fewerFonts = await addCaptureRows(page, "Fewer fonts", [10, 10]);
  await addFonts(manyFonts, 500);
  await addFonts(fewerFonts, 125);
  const fonts = await grown(
    () => exported(manyFonts),
    () => exported(fewerFonts),
  );
  tellGrowth("20 files beside 500 unused fonts, and 125", fonts);

  // Rows of 3 and of 12 captures serve two measurements: the previews show the second row, and the
  // long picture is held against the short one.
  const rows = await addCaptureRows(page, "Rows", [3, 12], LANGUAGES);
  const previews = await grown(
    () => previewed(rows, LANGUAGES),
    () => previewed(rows, LANGUAGES.slice(0, 2)),
  );
  tellGrowth("8 previews of 12 screenshots, and 2", previews);

  const [short, long] = rows.rows;
  // Filled while the long strip is timed, by the work itself: the watching is therefore part of
  // that time, and there is one entry for each round.
  const silences: number[] = [];
  const strips = await grown(
    async () => silences.push(await longestSilence(() => stitched(rows, long!.id))),
    () => stitched(rows, short!.id),
  );
  tellGrowth("12 screenshots as one picture, and 3", strips);
  // As with the times, the least disturbed round counts: one round without a long pause is enough
  // to stay within the limit.
  const silence = Math.min(...silences);
  const limit = `${silence.toFixed(0)} ms (at most ${LONGEST_SILENCE})`;
  tell("the page answers meanwhile within", limit, silence <= LONGEST_SILENCE);
} finally {
  // The application ends before its folder is removed, even if a measurement threw. Removing is
  // retried, as files may be held a little longer.
  await dispose();
  await rm(userFolder, { recursive: true, maxRetries: 9 });
}

/** Both take turns, and of each the least disturbed one counts. */
async function grown(
  work: () => Promise<unknown>,
  quarter: () => Promise<unknown>,
): Promise<Compared> {
  const [times, yardsticks]: [number[], number[]] = [[], []];
  for (let round = 0; round < ROUNDS; round++) {
    // Taking turns spreads a slow spell of the machine over both lists, where one block after the
    // other would put it on a single side.
    times.push(await timed(work));
    yardsticks.push(await timed(quarter));
  }
  return { time: Math.min(...times), yardstick: Math.min(...yardsticks) };
}

async function addFonts({ id }: CaptureProject, count: number): Promise<void> {
  for (let index = 0; index < count; index++) {
    // The bytes travel into the page as base64 text. There atob gives one letter for each byte,
    // which charCodeAt turns back into its number.
    const font = Buffer.from(buildFont({ family: `Font ${index}` })).toString("base64");
    await page.evaluate(
      ([projectId, name, base64]) => {
        const bytes = Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0));
        return host.writeProjectResource(projectId, name, bytes);
      },
      [id, `font-${index}.ttf`, font] as const,
    );
  }
}

async function exported({ id }: CaptureProject): Promise<void> {
  await draw("export_project", { project_id: id });
}

async function stitched({ id }: CaptureProject, rowId: string): Promise<void> {
  const options = { project_id: id, row_ids: [rowId], layout: "continuous", locale: "en" };
  await draw("export_project", options);
}

async function previewed(
  { id, rows: [, row] }: CaptureProject,
  languages: readonly string[],
): Promise<void> {
  const preview = { project_id: id, row_id: row!.id };
  // The previews are asked for at once, so the time runs until the slowest has been answered.
  await Promise.all(languages.map((locale) => draw("render_preview", { ...preview, locale })));
}

async function draw(tool: string, args: Readonly<Record<string, unknown>>): Promise<void> {
  const answer = await call(tool, args);
  // What a tool has drawn is no text: that would be its failure.
  if (typeof answer === "string") throw new Error(answer);
}

/** The longest time in which the page did nothing else, in milliseconds. */
async function longestSilence(work: () => Promise<unknown>): Promise<number> {
  // Not awaited here, because it ends only after the attribute is gone. The work has to run while
  // this loop is turning in the page.
  const watching = page.evaluate(async () => {
    let [last, longest] = [performance.now(), 0];
    document.documentElement.dataset["watched"] = "";
    while (document.documentElement.dataset["watched"] === "") {
      // A timer without a delay comes back as soon as the page is free, so a gap between two turns
      // is the time in which something else kept it busy.
      await new Promise((resolve) => setTimeout(resolve));
      longest = Math.max(longest, performance.now() - last);
      last = performance.now();
    }
    return longest;
  });
  await work();
  // Without the attribute the dataset gives undefined instead of an empty string, which ends the
  // loop at its next turn.
  await page.evaluate(() => delete document.documentElement.dataset["watched"]);
  return await watching;
}
