/*
 * Builds a pretend remote set out of the local screenshots, without a call to the store. Each
 * entry takes the current length of the list as its index, so the order of the add calls is the
 * order in the set.
 */
import type { ASCLocalScreenshot } from "./ASCLocalScreenshot.ts";
import type { ASCRemoteScreenshot } from "./ASCRemoteScreenshot.ts";
import type { RemoteSet } from "./createRemoteSetReader.ts";
import type { ASCScreenshotFiles } from "./SyncContext.ts";

/** What the store would hold, were there one: enough to show each kind of change. */
export async function demoRemoteSet(
  files: ASCScreenshotFiles,
  sessionId: string,
  setId: string,
  local: readonly ASCLocalScreenshot[],
): Promise<RemoteSet> {
  const id = `demo-set-${setId}`;
  const [first, second, third] = local;
  if (!first) return { id, screenshots: [], warnings: [] };

  const screenshots: ASCRemoteScreenshot[] = [];
  const add = (role: string, copied: ASCLocalScreenshot, changes?: Partial<ASCRemoteScreenshot>) =>
    screenshots.push({
      id: `demo-${setId}-${role}`,
      index: screenshots.length,
      fileName: copied.fileName,
      checksum: copied.checksum,
      width: copied.width,
      height: copied.height,
      previewFile: copied.file,
      ...changes,
    });

  // Local A, B and C give A at 0, C at 1 and the removed one at 2. With A and B, B stands at 0; A
  // alone leaves only the removed one.
  if (third) add("unchanged", first);
  const moved = third ?? second;
  if (moved) add("moved", moved);
  const previewFile = await files.demoRemovedCopy(sessionId, first.file);
  add("removed", first, {
    fileName: "Previous Screenshot.png",
    checksum: previewFile.md5,
    previewFile,
  });
  return { id, screenshots, warnings: [] };
}
