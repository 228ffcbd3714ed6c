import type { Size } from "#domain/core/geometry.ts";
import type { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import type { ShowcaseLayout } from "#domain/export/ShowcaseLayout.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";

/** One picture of several screenshots, as the worker gets it that puts them together. */
export interface Sheet {
  readonly size: Size;
  readonly format: EncodedImage["format"];
  /** Without it they stand side by side. */
  readonly showcase?: Showcase;
}

export interface Showcase {
  readonly config: ShowcaseExportConfig;
  readonly layout: ShowcaseLayout;
  /** The size of a screenshot, in layout units. */
  readonly tileSize: Size;
}

/** A part of the background, as wide as the sheet. */
export interface SheetPart {
  readonly top: number;
  readonly picture: ImageBitmap;
}

/** A drawn screenshot for its place on the sheet. */
export interface SheetTile {
  readonly place: number;
  readonly picture: ImageBitmap;
}

/** What the worker gets, in this order; the tiles may come in any. */
export type SheetMessage = Sheet | SheetPart | SheetTile | "encode";
