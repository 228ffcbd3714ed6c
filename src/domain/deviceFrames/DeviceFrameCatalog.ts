import {
  parseSizeString,
  portraitSizeKey,
  ScreenshotSize,
} from "../document/rows/ScreenshotSize.ts";
import { CATALOG_ENTRIES } from "./catalogEntries.ts";
import type { DeviceCategory } from "./DeviceCategory.ts";
import type { DeviceFrame } from "./DeviceFrame.ts";
import type { DeviceFrameColorGroup } from "./DeviceFrameColorGroup.ts";
import { DeviceFrameFamily } from "./DeviceFrameFamily.ts";
import { DeviceFrameGroup } from "./DeviceFrameGroup.ts";
import { makeGroup } from "./makeGroup.ts";

/** One family as the device menus list it. */
export interface DeviceFrameSection {
  readonly family: DeviceFrameFamily;
  readonly categories: readonly DeviceCategory[];
  readonly groups: readonly DeviceFrameGroup[];
}

const groups = CATALOG_ENTRIES.map(makeGroup);
const allFrames = groups.flatMap(DeviceFrameGroup.frames);
const sections: readonly DeviceFrameSection[] = DeviceFrameFamily.allCases
  .map((family) => ({
    family,
    categories: DeviceFrameFamily.genericCategories(family),
    groups: groups.filter((entry) => entry.family === family),
  }))
  .filter((section) => section.categories.length > 0 || section.groups.length > 0);

const framesById = new Map(allFrames.map((entry) => [entry.id, entry]));
const groupsById = new Map(groups.map((entry) => [entry.id, entry]));
const groupsByFrameId = new Map(
  groups.flatMap((entry) => DeviceFrameGroup.frames(entry).map(({ id }) => [id, entry])),
);
const defaultGroupIds = new Set(
  CATALOG_ENTRIES.filter((entry) => entry.isCategoryDefault).map((entry) => entry.groupId),
);
/** The groups by the size, either way up, that a model claims for itself. */
const groupIdsBySize = new Map(
  CATALOG_ENTRIES.filter((entry) => entry.claimsSuggestedSize).flatMap((entry) => {
    const size = parseSizeString(entry.suggestedSizePreset ?? "");
    return size ? [[sizeKey(size.width, size.height), entry.groupId] as const] : [];
  }),
);

/** The frames of real devices that ship with the application. */
export const DeviceFrameCatalog = {
  groups: groups as readonly DeviceFrameGroup[],
  sections,
  allFrames: allFrames as readonly DeviceFrame[],
  frame,
  firstFrame,
  firstPortraitFrameId,
  group: groupOf,
  colorGroup,
  preferredFrame,
  variant,
  dedicatedFrame,
  dedicatedFrameForSizePreset,
  isDedicatedToOneSize,
  toggledOrientation,
  suggestedSizePreset,
};

function frame(id: string | undefined): DeviceFrame | undefined {
  return id === undefined ? undefined : framesById.get(id);
}

/** The first frame of the category's default model, else the first in the catalog. */
function firstFrame(category: DeviceCategory, isLandscape: boolean): DeviceFrame | undefined {
  const matching = allFrames.filter(
    (entry) => entry.fallbackCategory === category && entry.isLandscape === isLandscape,
  );
  return matching.find(({ id }) => defaultGroupIds.has(groupOf(id)!.id)) ?? matching[0];
}

function firstPortraitFrameId(category: DeviceCategory): string | undefined {
  return firstFrame(category, false)?.id;
}

function groupOf(frameId: string): DeviceFrameGroup | undefined {
  return groupsByFrameId.get(frameId);
}

function colorGroup(frameId: string): DeviceFrameColorGroup | undefined {
  return groupOf(frameId)?.colorGroups.find((colors) =>
    colors.frames.some((entry) => entry.id === frameId),
  );
}

/** The model's frame that keeps the colour and orientation of the frame `matching`. */
function preferredFrame(groupId: string, matching?: string): DeviceFrame | undefined {
  const group = groupsById.get(groupId);
  return group && preferredFrameIn(group, frame(matching));
}

/** Colours are matched by name, so that Silver on one model finds Silver on another. */
function preferredFrameIn(group: DeviceFrameGroup, currentFrame?: DeviceFrame): DeviceFrame {
  const { colorGroups } = group;
  const { frames } =
    colorGroups.find(({ name }) => name === currentFrame?.colorName) ?? colorGroups[0]!;
  return (
    frames.find((entry) => entry.isLandscape === (currentFrame?.isLandscape ?? false)) ??
    frames.find((entry) => !entry.isLandscape) ??
    frames[0]!
  );
}

/** Another frame of the same model; what isn't given stays as the frame has it. */
function variant(
  frameId: string,
  colorGroupId?: string,
  isLandscape?: boolean,
): DeviceFrame | undefined {
  const current = frame(frameId);
  if (!current) return undefined;
  const { frames } =
    groupOf(frameId)!.colorGroups.find(({ id }) => id === colorGroupId) ?? colorGroup(frameId)!;
  const wanted = isLandscape ?? current.isLandscape;
  return frames.find((entry) => entry.isLandscape === wanted) ?? frames[0];
}

/** The frame of the model that claims screenshots of this size, turned the same way. */
function dedicatedFrame(
  width: number,
  height: number,
  matchingColorOf?: string,
): DeviceFrame | undefined {
  const groupId = groupIdsBySize.get(sizeKey(width, height));
  const preferred = groupId === undefined ? undefined : preferredFrame(groupId, matchingColorOf);
  return preferred && variant(preferred.id, undefined, width > height);
}

function dedicatedFrameForSizePreset(
  preset: string,
  matchingColorOf?: string,
): DeviceFrame | undefined {
  const size = parseSizeString(preset);
  return size && dedicatedFrame(Math.trunc(size.width), Math.trunc(size.height), matchingColorOf);
}

function isDedicatedToOneSize(frameId: string): boolean {
  const group = groupOf(frameId);
  return group !== undefined && [...groupIdsBySize.values()].includes(group.id);
}

/** None for a model that comes in one orientation. */
function toggledOrientation(id: string): DeviceFrame | undefined {
  const current = frame(id);
  const turned = current && variant(id, undefined, !current.isLandscape);
  return turned?.isLandscape === current?.isLandscape ? undefined : turned;
}

/** The screenshot size that suits the frame, turned the way the frame is. */
function suggestedSizePreset(frameId: string): string | undefined {
  const preset = groupOf(frameId)?.suggestedSizePreset;
  const size = preset === undefined ? undefined : parseSizeString(preset);
  return size && frame(frameId)!.isLandscape
    ? ScreenshotSize.tag(ScreenshotSize.oriented(size, true))
    : preset;
}

function sizeKey(width: number, height: number): string {
  return portraitSizeKey(Math.trunc(width), Math.trunc(height));
}
