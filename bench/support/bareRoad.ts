/*
 * Times a minimal way to the same files, in two stages that are added up. In the page, one worker
 * per core takes captures from a common queue and reports only the packed length of each. Node.js
 * then writes files of those lengths, so moving the image data between the two processes counts in
 * neither stage.
 */
import { randomBytes } from "node:crypto";
import { writeFile } from "node:fs/promises";
import path from "node:path";
import type { Page } from "playwright";
import type { Size } from "#domain/core/geometry.ts";

/**
 * What the same screenshots take whoever makes them: the browser decodes each capture, draws it on a
 * gradient, and deflates the colours line by line, on every core; Node.js writes the files. In
 * milliseconds.
 */
export async function bareRoad(
  page: Page,
  captures: readonly string[],
  size: Size,
  folder: string,
): Promise<number> {
  const { time, lengths } = await page.evaluate(makeFiles, { captures, size, source: WORKER });
  // Random bytes stand in for the packed images, as only their number matters for writing. They
  // are made before the clock starts.
  const files = lengths.map((length) => randomBytes(length));
  const start = performance.now();
  await Promise.all(files.map((file, index) => writeFile(path.join(folder, `${index}`), file)));
  return time + performance.now() - start;
}

/** Stores take no alpha channel, which leaves the browser's own PNG encoder out. */
const WORKER = `onmessage = async ({ data: { address, size: { width, height } } }) => {
  const capture = await createImageBitmap(await (await fetch(address)).blob());
  const context = new OffscreenCanvas(width, height).getContext("2d", {
    alpha: false,
    willReadFrequently: true,
  });
  const sky = context.createLinearGradient(0, 0, width, height);
  sky.addColorStop(0, "white");
  sky.addColorStop(1, "silver");
  context.fillStyle = sky;
  context.fillRect(0, 0, width, height);
  context.drawImage(capture, 0.14 * width, 0.25 * height, 0.73 * width, 0.69 * height);
  const pixels = context.getImageData(0, 0, width, height).data;
  const lines = new Uint8Array((1 + 3 * width) * height);
  for (let y = 0, at = 0; y < height; y++) {
    lines[at++] = 2;
    for (let from = 4 * width * y, end = from + 4 * width; from < end; from += 4) {
      for (let part = from; part < from + 3; part++) {
        lines[at++] = pixels[part] - (y > 0 ? pixels[part - 4 * width] : 0);
      }
    }
  }
  const packed = new Blob([lines]).stream().pipeThrough(new CompressionStream("deflate"));
  postMessage((await new Response(packed).arrayBuffer()).byteLength);
};`;

interface Work {
  readonly captures: readonly string[];
  readonly size: Size;
  /**
   * The worker's script as text. It starts each line with 2, PNG's filter for differences from the
   * line above, which wrap around in a byte: 10 below 20 is stored as 246.
   */
  readonly source: string;
}

/**
 * Playwright hands this function to the page as text, so it can use only its argument and what the
 * browser offers; hence the script comes along as a string.
 */
async function makeFiles({ captures, size, source }: Work) {
  const script = URL.createObjectURL(new Blob([source], { type: "text/javascript" }));
  const crew = Array.from({ length: navigator.hardwareConcurrency }, () => new Worker(script));
  // Made absolute here, since a worker started from a blob has no base that relative addresses
  // could resolve against.
  const left = captures.map((address) => new URL(address, location.href).href);
  const lengths: number[] = [];
  const start = performance.now();
  await Promise.all(
    crew.map(async (worker) => {
      // Nothing is awaited between taking an address and testing it, so no two workers get the
      // same one. A worker stops when the queue is empty.
      for (let address = left.shift(); address !== undefined; address = left.shift()) {
        const made = new Promise<MessageEvent<number>>((resolve) => (worker.onmessage = resolve));
        worker.postMessage({ address, size }, []);
        // Lengths come in the order of finishing, not in that of the captures.
        lengths.push((await made).data);
      }
    }),
  );
  const time = performance.now() - start;
  for (const worker of crew) worker.terminate();
  return { time, lengths };
}
