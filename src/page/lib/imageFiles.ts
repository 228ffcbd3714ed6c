/** Picture files that the user picks or drops: which count, their size, and their PNG form. */
import type { Size } from "#domain/core/geometry.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { reduced } from "#render/resources/decodePicture.ts";
import type { LoadedImage } from "#render/resources/LoadedImage.ts";
import { svgAddress } from "#render/resources/svgAddress.ts";
import { createWorkerPool } from "#render/workerPool.ts";
import { pngOf } from "./pngOf.ts";

const TIFF = "image/tiff";
const IMAGE_TYPES = [
  "image/png",
  "image/jpeg",
  "image/gif",
  "image/webp",
  "image/bmp",
  "image/avif",
  TIFF,
];

/** The type filter of file pickers for pictures. */
export const IMAGE_FILE_TYPES = IMAGE_TYPES.join(",");

/** Why a file can't be used, in English in every interface language. */
const UNREADABLE = "the file isn't a picture that can be read";
const INCOMPLETE = "the file is damaged, or not copied to its end yet";
const UNKNOWN_TIFF = "this kind of TIFF can't be read; save the picture as a PNG";
const VECTORS = "an SVG can't be used as a picture; save it as a PNG";
const TOO_LARGE = "the picture has too many pixels; make it smaller, or save it as a PNG";
/** More of them no browser makes a PNG of. One that is a PNG already stays as it is. */
const MOST_PIXELS = 2 ** 28;

/** PNG, JPEG, GIF, WebP, AVIF and BMP begin so: the browser reads them all when they are whole. */
const KNOWN_START = /^(?:.PNG|ÿØ|GIF8|RIFF.{4}WEBP|.{4}ftypavi|BM)/s;
/** Comments and a document type can stand before it. */
const SVG_START = /<svg[\s>]/i;
const START_BYTES = 4096;
const PNG_SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a];
const PNG_HEADER_BYTES = 24;
/** Metadata comes before a JPEG's frame header and can be large. */
const JPEG_HEADER_SEARCH = 512 * 1024;

export interface PixelSize {
  readonly width: number;
  readonly height: number;
}

interface WholePicture {
  readonly size: PixelSize;
  readonly file: Blob;
}

/** Answers also for what is still being dragged, of which only the type is known. */
export function isDecodableImage(file: Pick<Blob, "type">): boolean {
  return IMAGE_TYPES.includes(file.type);
}

/** PNG bytes of a picture file with its size; a PNG is returned as it is. Fails like `wholePicture`. */
export async function pngFromImageFile(
  file: Blob,
): Promise<PixelSize & { readonly data: Uint8Array<ArrayBuffer> }> {
  const { size, file: whole } = await wholePicture(file);
  return { ...size, data: await pngData(whole) };
}

/** PNG bytes of a file that is known to be a whole picture. */
export async function pngData(file: Blob): Promise<Uint8Array<ArrayBuffer>> {
  const png = (await pngSize(file)) ? file : await packed(file);
  return new Uint8Array(await png.arrayBuffer());
}

/**
 * The size of a whole picture, and the picture as a file that the browser itself reads: a TIFF takes long
 * enough once. Fails, with the reason, for anything else: of a file that is half copied, the browser would
 * draw what there is.
 */
export async function wholePicture(file: Blob): Promise<WholePicture> {
  const picture = await decode(file);
  try {
    return await readable(file, picture);
  } finally {
    picture.close();
  }
}

/** The same with its pixels, made to fit the room. */
export async function shownPicture(
  file: Blob,
  room: Size,
): Promise<WholePicture & { readonly image: LoadedImage }> {
  const picture = await decode(file);
  const whole = await readable(file, picture);
  return { ...whole, image: { ...whole.size, source: await reduced(picture, room) } };
}

async function readable(file: Blob, picture: ImageBitmap): Promise<WholePicture> {
  const { width, height } = picture;
  if (width * height > MOST_PIXELS && !(await pngSize(file))) {
    picture.close();
    throw new Error(TOO_LARGE);
  }
  return { size: { width, height }, file: file.type === TIFF ? await pngOf(picture) : file };
}

/** The size of a picture file, from its header where possible; undefined for anything else. */
export async function imagePixelSize(file: Blob): Promise<PixelSize | undefined> {
  try {
    return (await headerSize(file)) ?? (await wholePicture(file)).size;
  } catch {
    return undefined;
  }
}

async function headerSize(file: Blob): Promise<PixelSize | undefined> {
  return (await pngSize(file)) ?? (await jpegSize(file));
}

async function pngSize(file: Blob): Promise<PixelSize | undefined> {
  const head = new Uint8Array(await file.slice(0, PNG_HEADER_BYTES).arrayBuffer());
  if (head.length < PNG_HEADER_BYTES) return undefined;
  if (PNG_SIGNATURE.some((byte, index) => head[index] !== byte)) return undefined;
  const view = new DataView(head.buffer);
  return { width: view.getUint32(16), height: view.getUint32(20) };
}

async function jpegSize(file: Blob): Promise<PixelSize | undefined> {
  const head = new Uint8Array(await file.slice(0, JPEG_HEADER_SEARCH).arrayBuffer());
  const isJpeg = head.length >= 4 && head[0] === 0xff && head[1] === 0xd8;
  return isJpeg ? jpegFrameSize(head) : undefined;
}

/**
 * The size in a JPEG's frame header. A picture with EXIF data has none here: it may be stored
 * sideways, and only decoding turns it upright.
 */
function jpegFrameSize(bytes: Uint8Array): PixelSize | undefined {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  let offset = 2;
  while (offset + 9 <= bytes.length && bytes[offset] === 0xff) {
    const marker = view.getUint8(offset + 1);
    if (marker === 0xe1) return undefined;
    if (isStartOfFrame(marker)) {
      return { width: view.getUint16(offset + 7), height: view.getUint16(offset + 5) };
    }
    offset += 2 + view.getUint16(offset + 2);
  }
  return undefined;
}

function isStartOfFrame(marker: number): boolean {
  const otherTables = marker === 0xc4 || marker === 0xc8 || marker === 0xcc;
  return marker >= 0xc0 && marker <= 0xcf && !otherTables;
}

async function decode(file: Blob): Promise<ImageBitmap> {
  if (file.type === TIFF) return await decodeAsTiff(file);
  try {
    return await createImageBitmap(file);
  } catch {
    const bytes = await file.slice(0, START_BYTES).arrayBuffer();
    throw new Error(reasonFor(new TextDecoder("latin1").decode(bytes)));
  }
}

function reasonFor(start: string): string {
  if (KNOWN_START.test(start)) return INCOMPLETE;
  return SVG_START.test(start) ? VECTORS : UNREADABLE;
}

async function decodeAsTiff(file: Blob): Promise<ImageBitmap> {
  const { decodeTiff } = await import("./tiff/decodeTiff.ts");
  const picture = await decodeTiff(file).catch(() => {
    throw new Error(INCOMPLETE);
  });
  if (!picture) throw new Error(UNKNOWN_TIFF);
  return picture;
}

/** To pack a photo takes half a second, and one at a time enough memory. */
const pack = createWorkerPool(
  1,
  () => new Worker(new URL("./packPicture.worker.ts", import.meta.url), { type: "module" }),
  { restMs: 10_000 },
);

/** The page does it itself where the worker can't start: a later version may have replaced its script. */
async function packed(file: Blob): Promise<Blob> {
  return await (pack(file) as Promise<Blob>).catch(async () =>
    pngOf(await createImageBitmap(file)),
  );
}

const SVG_URL_CACHE_SIZE = 8;
/** Addresses of SVG texts, the most recently used last; none for one that can't be drawn. */
const svgUrls = new Map<string, string | undefined>();

/**
 * The address of the picture that a fill draws in a language; none for one that could keep the browser
 * busy for ever. The application itself stores no SVG files.
 */
export function imagePreviewUrl(
  config: BackgroundImageConfig,
  resourceUrl: (fileName: string) => string,
  localeCode?: string,
): string | undefined {
  const source = BackgroundImageConfig.source(config, localeCode);
  if (source.fileName?.toLowerCase().endsWith(".svg")) return undefined;
  if (source.fileName) return resourceUrl(source.fileName);
  return source.svgContent ? svgUrl(source.svgContent) : undefined;
}

function svgUrl(svg: string): string | undefined {
  const url = svgUrls.has(svg) ? svgUrls.get(svg) : svgAddress(svg);
  svgUrls.delete(svg);
  svgUrls.set(svg, url);
  const [oldest] = svgUrls.keys();
  if (svgUrls.size > SVG_URL_CACHE_SIZE && oldest !== undefined) svgUrls.delete(oldest);
  return url;
}
