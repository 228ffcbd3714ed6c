import type { Size } from "#domain/core/geometry.ts";

/** The size of a sheet in pixels, the same in every interface language. */
export function sizeText({ width, height }: Size): string {
  return `${width} × ${height} px`;
}
