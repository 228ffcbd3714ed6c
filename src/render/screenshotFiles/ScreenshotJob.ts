import type { Size } from "#domain/core/geometry.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import type { DeclaredFace } from "../fonts/declaredFaces.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";

/** What a drawn screenshot becomes: the bytes of a file, or a picture of this size. */
export type Product = EncodedImage["format"] | Size;

/** What a worker needs to make something of a screenshot. */
export interface ScreenshotJob {
  readonly input: TemplateRenderInput;
  readonly product: Product;
  /** The places where pictures are served, by file name. */
  readonly images: ReadonlyMap<string, string>;
  /** The pictures of artwork, by the names that the screenshot has for it. */
  readonly artwork: ReadonlyMap<string, ImageBitmap>;
  /** The pictures of 3D devices, by the ids of their shapes. */
  readonly models: ReadonlyMap<string, ImageBitmap>;
  /** Where the project's fonts are served, by file name. */
  readonly fonts: ReadonlyMap<string, string>;
}

/** What a worker has made. */
export interface ScreenshotMade {
  readonly product: Uint8Array<ArrayBuffer> | ImageBitmap;
  /** Those of the job: the page uses them again. */
  readonly artwork: ReadonlyMap<string, ImageBitmap>;
}

/** The first message to each worker: the faces that every project may draw with. */
export type SharedFaces = readonly DeclaredFace[];
