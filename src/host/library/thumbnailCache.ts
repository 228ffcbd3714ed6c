import { createHash } from "node:crypto";
import { mkdir, readFile, rm } from "node:fs/promises";
import { join } from "node:path";
import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";
import { normalizeProjectId } from "./dataFolder.ts";

/** Raised when thumbnails are drawn differently, so that all are drawn anew. */
const VERSION = 4;
const MAX_BYTES = 16 * 1024 * 1024;
const PNG_SIGNATURE = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]);

export type ProjectThumbnailCache = ReturnType<typeof createProjectThumbnailCache>;

/**
 * Keeps the drawn thumbnails of projects. Each belongs to the project as it was at one time, and
 * counts as missing for any other, or when its bytes aren't those that were stored.
 */
export function createProjectThumbnailCache(folder: string) {
  const inTurn = createSerialQueue();

  const filesOf = (projectId: unknown) => {
    const id = normalizeProjectId(projectId);
    if (!id) throw new Error("Invalid project id");
    const png = join(folder, `${id}.png`);
    return { png, stamp: `${png}.version` };
  };

  return {
    async read(projectId: unknown, modifiedAt: unknown): Promise<Buffer | null> {
      const files = filesOf(projectId);
      const time = validTime(modifiedAt);
      return inTurn(async () => {
        try {
          const [png, stamp] = await Promise.all([
            readFile(files.png),
            readFile(files.stamp, "utf8"),
          ]);
          return stamp === stampText(time, png) ? png : null;
        } catch {
          return null;
        }
      });
    },

    /** Stores nothing when the project has moved on since the picture was drawn. */
    async write(
      projectId: unknown,
      modifiedAt: unknown,
      png: unknown,
      isCurrent: () => Promise<boolean>,
    ): Promise<void> {
      const files = filesOf(projectId);
      const time = validTime(modifiedAt);
      if (!isPng(png)) throw new Error("Invalid thumbnail PNG");
      await inTurn(async () => {
        if (!(await isCurrent())) return;
        await mkdir(folder, { recursive: true });
        await writeFileAtomic(files.png, png);
        await writeFileAtomic(files.stamp, stampText(time, png));
      });
    },

    async remove(projectId: unknown): Promise<void> {
      const files = filesOf(projectId);
      await inTurn(async () => {
        await Promise.all([rm(files.png, { force: true }), rm(files.stamp, { force: true })]);
      });
    },
  };
}

function validTime(value: unknown): number {
  if (typeof value !== "number" || !Number.isFinite(value)) {
    throw new Error("Invalid thumbnail timestamp");
  }
  return value;
}

function isPng(value: unknown): value is Uint8Array {
  return (
    value instanceof Uint8Array &&
    value.length <= MAX_BYTES &&
    PNG_SIGNATURE.equals(value.subarray(0, PNG_SIGNATURE.length))
  );
}

function stampText(modifiedAt: number, png: Uint8Array): string {
  const digest = createHash("sha256").update(png).digest("hex");
  return JSON.stringify({ version: VERSION, modifiedAt, digest });
}
