/*
 * Builds a document of rows, creates a project from it in the running application and then adds
 * the capture files that its devices name. The project has to come first, because the files are
 * stored under the id that its creation returns. The rows are handed back as they were built, so
 * callers know their ids and shapes.
 */
import type { Page } from "playwright";
import { newId } from "#domain/core/newId.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { addCaptures } from "./addCaptures.ts";
import { captureName, SCREENSHOT, someDevice } from "./largeRow.ts";

export interface CaptureProject {
  readonly id: string;
  readonly rows: readonly ScreenshotRow[];
}

/** Adds a project to the running application: rows of phones, each with a headline and a capture. */
export async function addCaptureRows(
  page: Page,
  name: string,
  columns: readonly number[],
  languages: readonly string[] = ["en"],
): Promise<CaptureProject> {
  // Runs on across the rows, so that no two devices share a capture: columns of 3 and 2 take 0 to
  // 2 and 3 to 4, and leave 5 here.
  let captures = 0;
  const rows = columns.map((templateCount) =>
    makeRow({
      id: newId(),
      templateCount,
      templateWidth: SCREENSHOT.width,
      templateHeight: SCREENSHOT.height,
      shapes: Array.from({ length: templateCount }, (_, column) => [
        {
          ...someDevice(column),
          id: newId(),
          screenshotFileName: captureName(captures++),
        },
        makeShape({
          id: newId(),
          type: "text",
          text: "Plan every trip in one place",
          x: column * SCREENSHOT.width + 95,
          y: 160,
          width: 1100,
          height: 400,
          fontSize: 120,
        }),
      ]).flat(),
    }),
  );
  const projectJson = DocumentEncoder.projectJson(makeDocument(rows, makeLocaleState(languages)));
  const { id } = await page.evaluate(([title, json]) => host.createProject(title, json), [
    name,
    projectJson,
  ] as const);
  // Repeats the names given to the devices above, which works only once all rows are built and the
  // count is final.
  const fileNames = Array.from({ length: captures }, (_, index) => captureName(index));
  await addCaptures(page, { projectId: id, fileNames, ...SCREENSHOT });
  return { id, rows };
}
