import { createWorkerPool } from "#render/workerPool.ts";

/** Some files make the decoder run for ever. */
const LIMIT_MS = 20_000;
/** A large picture takes a gigabyte until its worker ends. */
const REST_MS = 1000;

/** One at a time, for the memory that they take. */
const run = createWorkerPool(
  1,
  () => new Worker(new URL("./decodeTiff.worker.ts", import.meta.url), { type: "module" }),
  { restMs: REST_MS, limitMs: LIMIT_MS },
);

/**
 * Decodes the first picture of a TIFF file, which the browser can't. Undefined for a kind that isn't
 * read; fails when the file is damaged.
 */
export async function decodeTiff(file: Blob): Promise<ImageBitmap | undefined> {
  return (await run(file)) as ImageBitmap | undefined;
}
