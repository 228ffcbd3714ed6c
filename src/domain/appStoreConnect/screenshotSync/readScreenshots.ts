import type { ASCAppScreenshot } from "../records/ASCAppScreenshot.ts";
import type { PollOptions } from "./ASCScreenshotApi.ts";
import type { WriterContext } from "./WriterContext.ts";

/** Screenshots of a set as they are now. Fails when one is gone: a list may only not have it yet. */
export async function readScreenshots(
  { api }: WriterContext,
  setId: string,
  ids: readonly string[],
  poll?: PollOptions,
): Promise<readonly ASCAppScreenshot[]> {
  const listed = await api.listScreenshots(setId, poll);
  return await Promise.all(
    ids.map(
      async (id) => listed.find((screenshot) => screenshot.id === id) ?? api.screenshot(id, poll),
    ),
  );
}
