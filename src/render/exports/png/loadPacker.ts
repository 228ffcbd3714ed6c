/** What packer/packLines.ts exports. It packs one picture at a time. */
interface PngPacker {
  readonly memory: WebAssembly.Memory;
  startPicture(columns: number): void;
  linesAtOnce(): number;
  pixelsAt(): number;
  packedAt(): number;
  packLines(count: number, isLast: boolean): number;
}

/**
 * Kept as a promise, so that calls made while it still loads share one instance.
 */
let loaded: Promise<PngPacker> | undefined;

export function loadPacker(): Promise<PngPacker> {
  loaded ??= load().catch((error: unknown) => {
    // A failed load is forgotten, so the next call tries again; those already waiting still get
    // the error.
    loaded = undefined;
    throw error;
  });
  return loaded;
}

async function load(): Promise<PngPacker> {
  const file = fetch(new URL("./packer.wasm", import.meta.url));
  const { instance } = await WebAssembly.instantiateStreaming(file);
  return instance.exports as unknown as PngPacker;
}
