import type { Rect } from "#domain/core/geometry.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { nonZero } from "./overrideEntry.ts";

export interface Scale {
  readonly x: number;
  readonly y: number;
}

/** Scales the place of the box's middle and its size, each by factors of its own. */
export function scaledBox({ x, y, width, height }: Rect, place: Scale, size: Scale): Rect {
  return {
    x: x * place.x + (width * (place.x - size.x)) / 2,
    y: y * place.y + (height * (place.y - size.y)) / 2,
    width: width * size.x,
    height: height * size.y,
  };
}

/** What a language adds to the box of a shape that scales so: it scales alike, as both are added up. */
export function scaledOverride(
  override: ShapeLocaleOverride,
  place: Scale,
  size: Scale,
): ShapeLocaleOverride {
  const { offsetX = 0, offsetY = 0, offsetWidth = 0, offsetHeight = 0, autoFit } = override;
  const added = { x: offsetX, y: offsetY, width: offsetWidth, height: offsetHeight };
  const box = scaledBox(added, place, size);
  return {
    ...override,
    offsetX: nonZero(box.x),
    offsetY: nonZero(box.y),
    offsetWidth: nonZero(box.width),
    offsetHeight: nonZero(box.height),
    // Texts alone are fitted, and their place scales like their size.
    autoFit: autoFit && {
      ...autoFit,
      offsetY: autoFit.offsetY * size.y,
      addedHeight: autoFit.addedHeight * size.y,
    },
  };
}
