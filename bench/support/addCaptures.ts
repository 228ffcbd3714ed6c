/*
 * Draws each capture inside the page and passes it to the host from there, so the image never
 * travels through the test process. The captures follow one another, and the position of a file
 * name decides which picture it gets.
 */
import type { Page } from "playwright";
import type { Size } from "#domain/core/geometry.ts";
import { captureFile } from "./captureFile.ts";

export interface Captures extends Size {
  readonly projectId: string;
  readonly fileNames: readonly string[];
}

/** Adds an app's screens to a project in the running application, each of its own. */
export async function addCaptures(page: Page, captures: Captures): Promise<void> {
  const { projectId, fileNames, width, height } = captures;
  for (const [index, fileName] of fileNames.entries()) {
    const capture = await page.evaluateHandle(captureFile, { width, height, index });
    await page.evaluate(
      async ({ id, name, file }) =>
        host.writeProjectResource(id, name, new Uint8Array(await file.arrayBuffer())),
      { id: projectId, name: fileName, file: capture },
    );
    // Lets the page free the blob before the next one is drawn.
    await capture.dispose();
  }
}
