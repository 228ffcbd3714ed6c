import { LocaleState } from "#domain/document/LocaleState.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { movedOffset, nonZero } from "./overrideEntry.ts";
import { writeAllOverrides } from "./overrideWrites.ts";
import { scaledOverride } from "./scaledOverride.ts";

/**
 * Keeps shapes of the base language where they are in every language that had moved or resized them
 * itself. The lists hold the same shapes before and after an edit. `hasOwnFrame` tells of an entry
 * whose frame is the language's own even where it stores no offset.
 *
 * A device that becomes another changes its form in those languages, too: about the middle that it has there.
 */
export function holdOverriddenGeometry(
  state: LocaleState,
  before: readonly CanvasShapeModel[],
  after: readonly CanvasShapeModel[],
  hasOwnFrame: (override: ShapeLocaleOverride) => boolean = () => false,
): LocaleState {
  const changes = before.flatMap((shape, index) => geometryChange(shape, after[index]) ?? []);
  if (changes.length === 0) return state;

  return writeAllOverrides(state, (entries, localeCode) => {
    if (LocaleState.isBaseLocale(state, localeCode)) return;
    for (const { id, dx, dy, dWidth, dHeight, deviceScale } of changes) {
      const entry = entries.entry(id);
      if (!entry) continue;
      if (deviceScale) {
        entries.replace(id, scaledOverride(entry, { x: 1, y: 1 }, deviceScale));
        continue;
      }
      const { offsetX, offsetY, offsetWidth, offsetHeight, autoFit } = entry;
      const held = hasOwnFrame(entry) ? movedOffset : heldOffset;
      entries.replace(id, {
        ...entry,
        offsetX: held(offsetX, -dx),
        offsetY: held(offsetY, -dy, autoFit?.offsetY),
        offsetWidth: held(offsetWidth, -dWidth),
        offsetHeight: held(offsetHeight, -dHeight, autoFit?.addedHeight),
      });
    }
  });
}

function geometryChange(before: CanvasShapeModel, after = before) {
  const dx = after.x - before.x;
  const dy = after.y - before.y;
  const dWidth = after.width - before.width;
  const dHeight = after.height - before.height;
  const isUnchanged = dx === 0 && dy === 0 && dWidth === 0 && dHeight === 0;
  if (isUnchanged) return undefined;
  const isSameDevice =
    after.deviceCategory === before.deviceCategory && after.deviceFrameId === before.deviceFrameId;
  const deviceScale = isSameDevice
    ? undefined
    : { x: after.width / Math.max(before.width, 1), y: after.height / Math.max(before.height, 1) };
  return { id: before.id, dx, dy, dWidth, dHeight, deviceScale };
}

/** What only a text fit had added is no place of its own: it follows the base. */
function heldOffset(offset: number | undefined, change: number, fitted = 0): number | undefined {
  const isOwn = offset !== undefined && nonZero(offset - fitted) !== undefined;
  return isOwn ? movedOffset(offset, change) : offset;
}
