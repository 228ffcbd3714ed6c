import { mapFew } from "#domain/core/mapFew.ts";
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import type { RenderResources } from "../RenderResources.ts";
import { FILES_AT_ONCE } from "../screenshotFiles/fileWorkers.ts";
import { screenshotPicture } from "../screenshotFiles/screenshotFile.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";
import type { WorkerReply } from "../workerPool.ts";
import type { Sheet, SheetMessage, SheetPart } from "./Sheet.ts";

export interface DrawnSheet {
  readonly image: EncodedImage;
  /** The pictures that failed to load, each once. */
  readonly missing: readonly string[];
}

interface SheetOptions {
  /** Covers what the sheet has behind its screenshots. */
  readonly background?: AsyncIterable<SheetPart>;
  /** Gives the sheet up. */
  readonly signal?: AbortSignal | undefined;
}

/**
 * Several screenshots on one picture. Workers draw them as for files, and another one puts them
 * together: it ends with the sheet, which can take hundreds of megabytes.
 */
export async function drawSheet(
  sheet: Sheet,
  screenshots: readonly TemplateRenderInput[],
  resources: RenderResources,
  { background, signal }: SheetOptions = {},
): Promise<DrawnSheet> {
  signal?.throwIfAborted();
  const worker = new Worker(new URL("./sheet.worker.ts", import.meta.url), { type: "module" });
  const post = (message: SheetMessage, transfer: Transferable[] = []): void =>
    worker.postMessage(message, transfer);
  const end = new AbortController();
  const given = AbortSignal.any([end.signal, ...(signal ? [signal] : [])]);
  const missing = new Set<string>();

  async function sendBackground(): Promise<void> {
    for await (const part of background ?? []) {
      given.throwIfAborted();
      post(part, [part.picture]);
    }
  }

  async function sendTiles(backgroundSent: Promise<void>): Promise<void> {
    await mapFew([...screenshots.entries()], FILES_AT_ONCE, async ([place, input]) => {
      given.throwIfAborted();
      const width = Math.round(input.row.templateWidth);
      const height = Math.round(input.row.templateHeight);
      const tile = await screenshotPicture(input, resources, { width, height }, given);
      for (const name of tile.missing) missing.add(name);
      await backgroundSent;
      post({ place, picture: tile.picture }, [tile.picture]);
    });
    await backgroundSent;
    post("encode");
  }

  try {
    const answer = answerOf(worker);
    post(sheet);
    const backgroundSent = sendBackground();
    const sent = Promise.all([backgroundSent, sendTiles(backgroundSent)]);
    const [bytes] = await Promise.all([unlessAborted(answer, signal), sent]);
    return { image: { format: sheet.format, bytes }, missing: [...missing] };
  } finally {
    end.abort();
    worker.terminate();
  }
}

function answerOf(worker: Worker): Promise<Uint8Array> {
  return new Promise((resolve, reject) => {
    worker.onmessage = ({ data: [bytes, failure] }: MessageEvent<WorkerReply>) => {
      if (failure === undefined) resolve(bytes as Uint8Array);
      else reject(new Error(failure));
    };
    worker.onerror = ({ message }) => reject(new Error(message || "The worker couldn't start"));
  });
}
