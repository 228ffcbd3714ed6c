import { createHash, randomUUID } from "node:crypto";
import { copyFile, link, mkdir, open, readFile, rm, writeFile } from "node:fs/promises";
import path from "node:path";
import { failureWording } from "#domain/core/WordedError.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { takeOut } from "#domain/core/takeOut.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import { APP_STORE_CONNECT, StoreCallError } from "#domain/store/StoreCallError.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { opaquePng } from "../exports/opaquePng.ts";
import { removeFolder } from "../files/removeFolder.ts";

interface Entry {
  readonly file: StagedScreenshotFile;
  readonly sessionId: string;
  readonly path: string;
}

export type ScreenshotFiles = ReturnType<typeof createScreenshotFiles>;

/**
 * Screenshots that wait on disk for their upload, in sessions that end as one. The page holds only
 * handles: no text of its own ever becomes a path. A staged file never changes, and no other user
 * can read it.
 */
export function createScreenshotFiles(
  root: string,
  thumbnail: (file: string, maxDimension: number) => Promise<Uint8Array | undefined>,
) {
  const sessions = new Set<string>();
  const entries = new Map<string, Entry>();

  const folderOf = (sessionId: string): string => path.join(root, sessionId);

  /** The entry behind a handle, of which only the id counts. */
  function entryOf({ id }: Pick<StagedScreenshotFile, "id">): Entry {
    const entry = entries.get(id);
    if (!entry) throw fileFailure(wording("The rendered screenshot is no longer available."));
    return entry;
  }

  /** Makes a file of the session. Nothing stays of one that fails, or whose session ended meanwhile. */
  async function add(
    sessionId: string,
    facts: Omit<StagedScreenshotFile, "id">,
    write: (file: string) => Promise<void>,
  ): Promise<StagedScreenshotFile> {
    requireSession(sessionId);
    const file = { ...facts, id: randomUUID() };
    const place = path.join(folderOf(sessionId), `${file.id}.png`);
    try {
      await orFileFailure(write(place));
      requireSession(sessionId);
    } catch (error) {
      // The first failure is the one to tell.
      await rm(place, { force: true }).catch(() => undefined);
      throw error;
    }
    entries.set(file.id, { file, sessionId, path: place });
    return file;
  }
  function requireSession(sessionId: string): void {
    if (!sessions.has(sessionId)) {
      throw fileFailure(wording("The screenshot session is no longer available."));
    }
  }

  const storeBytes = (sessionId: string, bytes: Uint8Array): Promise<StagedScreenshotFile> =>
    add(sessionId, { fileSize: bytes.length, md5: md5Of(bytes) }, (place) =>
      writeFile(place, bytes, { mode: 0o600 }),
    );
  const read = async (file: StagedScreenshotFile): Promise<Buffer> =>
    await orFileFailure(readFile(entryOf(file).path));

  return {
    async beginSession(): Promise<string> {
      const sessionId = randomUUID();
      await mkdir(folderOf(sessionId), { recursive: true, mode: 0o700 });
      sessions.add(sessionId);
      return sessionId;
    },
    async discardSession(sessionId: string): Promise<void> {
      if (!sessions.delete(sessionId)) return;
      for (const [id, entry] of entries) if (entry.sessionId === sessionId) entries.delete(id);
      await removeFolder(folderOf(sessionId));
    },

    store: async (sessionId: string, image: EncodedImage): Promise<StagedScreenshotFile> =>
      await storeBytes(sessionId, opaquePng(image, "App Store Connect uploads are PNG")),
    storeBytes,
    /** A link to the same bytes, where the disk has links. */
    clone: async (sessionId: string, file: StagedScreenshotFile): Promise<StagedScreenshotFile> => {
      requireSession(sessionId);
      const source = entryOf(file);
      const { fileSize, md5 } = source.file;
      return await add(sessionId, { fileSize, md5 }, (place) =>
        link(source.path, place).catch(() => copyFile(source.path, place)),
      );
    },
    /** Looks the same and is another file: a byte after a picture's end changes nothing in it. */
    demoRemovedCopy: async (
      sessionId: string,
      file: StagedScreenshotFile,
    ): Promise<StagedScreenshotFile> =>
      await storeBytes(sessionId, Buffer.concat([await read(file), Buffer.alloc(1)])),
    async discard({ id }: StagedScreenshotFile): Promise<void> {
      const entry = takeOut(entries, id);
      if (entry) await rm(entry.path, { force: true });
    },

    read,
    /** The bytes of a part, as far as the file has them. */
    async readRange(
      file: StagedScreenshotFile,
      offset: number,
      length: number,
    ): Promise<Uint8Array> {
      const entry = entryOf(file);
      const count = Math.max(0, Math.min(length, entry.file.fileSize - offset));
      return await orFileFailure(readPart(entry.path, offset, count));
    },
    /** The checksum from when the file was written. */
    md5: (file: StagedScreenshotFile): string => entryOf(file).file.md5,
    /** Whether the file is still there as it was written. */
    async verify({ id }: StagedScreenshotFile): Promise<boolean> {
      const entry = entries.get(id);
      const bytes = entry && (await readFile(entry.path).catch(() => undefined));
      return bytes !== undefined && md5Of(bytes) === entry?.file.md5;
    },
    preview: async (
      { id }: StagedScreenshotFile,
      maxDimension: number,
    ): Promise<Uint8Array | undefined> => {
      const entry = entries.get(id);
      return entry && (await thumbnail(entry.path, maxDimension));
    },
  };
}

async function readPart(file: string, offset: number, count: number): Promise<Uint8Array> {
  const handle = await open(file);
  try {
    const { buffer, bytesRead } = await handle.read(Buffer.alloc(count), 0, count, offset);
    return buffer.subarray(0, bytesRead);
  } finally {
    await handle.close();
  }
}

function md5Of(bytes: Uint8Array): string {
  return createHash("md5").update(bytes).digest("hex");
}

async function orFileFailure<T>(work: Promise<T>): Promise<T> {
  try {
    return await work;
  } catch (error) {
    throw fileFailure(failureWording(error));
  }
}

function fileFailure(reason: Wording): StoreCallError {
  return new StoreCallError({ kind: "file", message: Wording.english(reason) }, APP_STORE_CONNECT);
}
