import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import { LocaleState } from "#domain/document/LocaleState.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { movedOffset, nonZero } from "./overrideEntry.ts";
import { writeAllOverrides } from "./overrideWrites.ts";

/**
 * Keeps shapes of the base language where they are in every language that had moved or resized them
 * itself. The lists hold the same shapes before and after an edit. `hasOwnFrame` tells of an entry
 * whose frame is the language's own even where it stores no offset.
 *
 * A device that becomes another does so in those languages, too: its box there changes in proportion.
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
    for (const change of changes) {
      const { id, dx, dy, dWidth, dHeight } = change;
      const entry = entries.entry(id);
      if (!entry) continue;
      if (CanvasShapeModel.isOtherDevice(change.before, change.after)) {
        entries.replace(id, changedInProportion(entry, change));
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
  return isUnchanged ? undefined : { id: before.id, before, after, dx, dy, dWidth, dHeight };
}

/**
 * As much larger than the base as it was. Its middle stays where the base's does. A device in the form of its
 * screenshot goes on lying where only the language's own one does, or standing.
 */
function changedInProportion(
  entry: ShapeLocaleOverride,
  { before, after, dx, dy }: NonNullable<ReturnType<typeof geometryChange>>,
): ShapeLocaleOverride {
  const { offsetX, offsetY, offsetWidth = 0, offsetHeight = 0 } = entry;
  const own = { width: before.width + offsetWidth, height: before.height + offsetHeight };
  const factor = Math.max(own.width, own.height) / Math.max(before.width, before.height, 1);
  const isTurned =
    own.width > own.height !== before.width > before.height &&
    CanvasShapeModelDevice.flexesToImageAspect(after);
  const width = factor * (isTurned ? after.height : after.width) - after.width;
  const height = factor * (isTurned ? after.width : after.height) - after.height;
  return {
    ...entry,
    // What a language only resizes has its corner from the base, and follows it.
    offsetX: offsetX && movedOffset(offsetX, dx && (offsetWidth - width) / 2),
    offsetY: offsetY && movedOffset(offsetY, dy && (offsetHeight - height) / 2),
    offsetWidth: nonZero(width),
    offsetHeight: nonZero(height),
  };
}

/** What only a text fit had added is no place of its own: it follows the base. */
function heldOffset(offset: number | undefined, change: number, fitted = 0): number | undefined {
  const isOwn = offset !== undefined && nonZero(offset - fitted) !== undefined;
  return isOwn ? movedOffset(offset, change) : offset;
}
