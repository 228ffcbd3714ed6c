/** Opening a project and exporting it, in the running application. */
import { randomUUID } from "node:crypto";
import { mkdir, mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { Page } from "playwright";
import { CodableColor } from "#domain/document/CodableColor.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import type { ScreenshotRow } from "#domain/document/records.ts";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { startApplication } from "#test/scenarios/startApplication.ts";
import { median } from "./support/times.ts";

const SIZE = { width: 1290, height: 2796 };
const SCREENSHOTS = 20;
const ROUNDS = 7;
const CAPTURE = "capture.png";

const folder = await mkdtemp(path.join(tmpdir(), "zentarro-exports-"));
const exports = path.join(folder, "exports");
await mkdir(exports);
const userFolder = path.join(folder, "user");
await mkdir(userFolder);
await writeFile(path.join(userFolder, "export-folder.txt"), exports);
await keepFoldersClosed();
const application = await startApplication({ userFolder });
const { page } = application;
try {
  await addProject(
    page,
    "Ten rows",
    Array.from({ length: 10 }, () => row(5)),
  );
  await addProject(page, "Twenty screenshots", [row(SCREENSHOTS / 2), row(SCREENSHOTS / 2)]);
  await listAnew(page);

  const openings: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    openings.push(await timeToFirstCanvas(page, "Ten rows"));
    await page.getByRole("button", { name: "Back to Projects" }).click();
  }
  const opening = median(openings);

  await timeToFirstCanvas(page, "Twenty screenshots");
  await timeToBanner(page);
  const file = path.join(exports, "Twenty screenshots", "Row — 1290x2796", "01_Row_en.png");
  const picture = (await readFile(file)).toString("base64");
  const [bare, exported] = [[] as number[], [] as number[]];
  for (let round = 0; round < ROUNDS; round++) {
    bare.push(await page.evaluate(writeBare, { picture, count: SCREENSHOTS }));
    exported.push(await timeToBanner(page));
  }
  const ratio = median(exported) / median(bare);

  console.log("The project screen:");
  console.log(`  first canvas of ten rows      ${opening.toFixed(0)} ms (at most 500)`);
  console.log(`  ${SCREENSHOTS} pictures read back and written ${median(bare).toFixed(0)} ms`);
  console.log(
    `  as many screenshots exported  ${median(exported).toFixed(0)} ms, ` +
      `${ratio.toFixed(2)} times that (at most 1.5)`,
  );
  process.exitCode = opening > 500 || ratio > 1.5 ? 1 : 0;
} finally {
  await application.dispose();
  await rm(folder, { recursive: true, maxRetries: 10 });
}

/** No file manager opens for each export. The application reads its settings at its start. */
async function keepFoldersClosed(): Promise<void> {
  const { page: first, closeWindow, ended } = await startApplication({ userFolder });
  await first.evaluate(() => {
    localStorage.setItem("settings", JSON.stringify({ openExportFolderOnSuccess: false }));
  });
  await closeWindow();
  await ended;
}

/** Screenshots with a headline and a phone that shows a capture. */
function row(templateCount: number): ScreenshotRow {
  const shapes = Array.from({ length: templateCount }, (_, index) => [
    makeShape({
      type: "text",
      x: index * SIZE.width + 95,
      y: 160,
      width: 1100,
      height: 400,
      fontSize: 120,
      fontWeight: 700,
      textAlign: "center",
      text: `Plan trip number ${index + 1} in one place`,
    }),
    makeShape({
      type: "device",
      x: index * SIZE.width + 175,
      y: 700,
      width: 940,
      height: 1936,
      deviceCategory: "iphone",
      screenshotFileName: CAPTURE,
    }),
  ]).flat();
  return makeRow({
    id: randomUUID(),
    templateCount,
    templateWidth: SIZE.width,
    templateHeight: SIZE.height,
    backgroundStyle: "gradient",
    backgroundColor: CodableColor.white,
    shapes,
  });
}

async function addProject(target: Page, name: string, rows: ScreenshotRow[]): Promise<void> {
  const projectJson = DocumentEncoder.projectJson(makeDocument(rows));
  await target.evaluate(
    async ({ name, projectJson, capture, size }) => {
      const { id } = await host.createProject(name, projectJson);
      const canvas = new OffscreenCanvas(size.width, size.height);
      const context = canvas.getContext("2d")!;
      // An application's screen: lines of text on plain colours.
      context.fillStyle = "#fff";
      context.fillRect(0, 0, size.width, size.height);
      context.fillStyle = "#345";
      context.font = "44px sans-serif";
      for (let y = 200; y < size.height; y += 90) {
        context.fillText(`Entry ${y}: what the day brings, and where it is`, 60, y);
      }
      const png = await canvas.convertToBlob({ type: "image/png" });
      await host.writeProjectResource(id, capture, new Uint8Array(await png.arrayBuffer()));
    },
    { name, projectJson, capture: CAPTURE, size: SIZE },
  );
}

/** The list of projects is read when its screen appears. */
async function listAnew(target: Page): Promise<void> {
  await target.getByRole("button", { name: "New Project" }).first().click();
  await target.getByRole("button", { name: /^Blank/ }).click();
  await target.getByRole("button", { name: /^Create/ }).click();
  await target.getByRole("button", { name: "Back to Projects" }).click();
}

/** From the click on a project's card until its first screenshot stands on the screen. */
async function timeToFirstCanvas(target: Page, name: string): Promise<number> {
  const card = target.getByRole("button", { name });
  return await card.evaluate(async (button: HTMLElement) => {
    const start = performance.now();
    button.click();
    while (!document.querySelector("canvas[data-rendered]")) {
      await new Promise(requestAnimationFrame);
    }
    await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
}

async function timeToBanner(target: Page): Promise<number> {
  const button = target.getByRole("button", { name: "Export…", exact: true });
  const time = await button.evaluate(async (export_: HTMLElement) => {
    const start = performance.now();
    export_.click();
    while (!document.querySelector("[role=status]")) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  await target.getByRole("button", { name: "Dismiss" }).click();
  return time;
}

/** The same picture again and again: read back, sent, deflated and written, nothing else. */
async function writeBare(work: { picture: string; count: number }): Promise<number> {
  const image = new Image();
  image.src = `data:image/png;base64,${work.picture}`;
  await image.decode();
  const { width, height } = image;
  const canvas = document.createElement("canvas");
  Object.assign(canvas, { width, height });
  const context = canvas.getContext("2d", { alpha: false, willReadFrequently: true })!;
  context.drawImage(image, 0, 0);

  const start = performance.now();
  const session = await host.beginExport("Bare");
  if (!session) throw new Error("No export folder");
  const writes: Promise<void>[] = [];
  for (let index = 0; index < work.count; index++) {
    const rgba = context.getImageData(0, 0, width, height).data;
    // Four at once, which is as many as the host compresses side by side.
    await writes[index - 4];
    const image = { format: "png", width, height, rgba } as const;
    writes.push(host.writeExportFile(session.exportId, [`${index}.png`], image));
  }
  await Promise.all(writes);
  await host.finishExport(session.exportId, true, false);
  return performance.now() - start;
}
