/*
 * Expands a catalog entry into a group, its colours and their frames. Ids grow along the way, from
 * model to colour to orientation. A landscape frame begins as a copy of the portrait one, even
 * where the portrait itself is left out of the group.
 */
import type { DeviceFrameCatalogEntry } from "./catalogEntries.ts";
import type { DeviceFrame } from "./DeviceFrame.ts";
import type { DeviceFrameGroup } from "./DeviceFrameGroup.ts";
import { DeviceFrameImageSpec } from "./DeviceFrameImageSpec.ts";

/** Builds one model of the catalog with its colours and frames. */
export function makeGroup(entry: DeviceFrameCatalogEntry): DeviceFrameGroup {
  return {
    id: entry.groupId,
    name: entry.modelName,
    family: entry.family,
    suggestedSizePreset: entry.suggestedSizePreset,
    colorGroups: entry.colors.map((name) => {
      // "Mist Blue" of "iphone17" gives "iphone17-mistblue", to which the frames add "-portrait"
      // or "-landscape".
      const id = `${entry.groupId}-${name.toLowerCase().replaceAll(" ", "")}`;
      const landscape = landscapeFrame(entry, id, name);
      const frames = entry.landscapeOnly
        ? [landscape]
        : [portraitFrame(entry, id, name), landscape];
      return { id, name, frames };
    }),
  };
}

/**
 * The frame's id doubles as its image name, except for 3D models, which have no image.
 */
function portraitFrame(
  entry: DeviceFrameCatalogEntry,
  colorGroupId: string,
  colorName: string,
): DeviceFrame {
  const id = `${colorGroupId}-portrait`;
  return {
    id,
    modelName: entry.modelName,
    colorName,
    isLandscape: false,
    fallbackCategory: entry.fallbackCategory,
    imageName: entry.modelSpec ? undefined : id,
    spec: entry.baseSpec,
    modelSpec: entry.modelSpec,
    iconOverride: entry.iconOverride,
  };
}

function landscapeFrame(
  entry: DeviceFrameCatalogEntry,
  colorGroupId: string,
  colorName: string,
): DeviceFrame {
  const { landscapeRotationDegrees } = entry;
  const portrait = portraitFrame(entry, colorGroupId, colorName);
  const id = `${colorGroupId}-landscape`;
  // Used when no turn is set, as for "imac24-silver-landscape". With a turn, the landscape frame
  // names the portrait picture and leaves the turning to whoever draws it.
  const ownImageName = entry.modelSpec ? undefined : id;
  return {
    ...portrait,
    id,
    isLandscape: true,
    imageName: landscapeRotationDegrees === undefined ? ownImageName : portrait.imageName,
    spec: entry.landscapeOnly
      ? entry.baseSpec
      : DeviceFrameImageSpec.landscape(entry.baseSpec, landscapeRotationDegrees ?? 270),
    landscapeRotationDegrees,
  };
}
