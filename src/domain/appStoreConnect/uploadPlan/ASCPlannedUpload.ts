/*
 * Adds up what the chosen targets would send, for a summary. Header and search pictures are
 * counted apart by the places they fill, and the other figures leave them out.
 */
import { ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCUploadTarget } from "../ASCUploadTarget.ts";

/** How much an upload would send. */
export interface ASCPlannedUpload {
  /**
   * Five templates going to two localizations make ten screenshots.
   */
  readonly screenshots: number;
  /**
   * Each localization of each target is one set, so the same two localizations make two.
   */
  readonly sets: number;
  /** The store's languages that get screenshots. */
  readonly locales: number;
  /**
   * A version that gets only header or search pictures isn't counted here.
   */
  readonly versions: number;
  /** The places that header and search pictures fill. */
  readonly creativePlacements: number;
}

export const ASCPlannedUpload = { of };

function of(targets: readonly ASCUploadTarget[]): ASCPlannedUpload {
  const isCreative = ({ displayType }: ASCUploadTarget) =>
    ASCDisplayType.isCreativeAsset(displayType);
  // Languages are counted by label, so en-US in two versions is one language but two sets.
  const screenshots = targets.filter((target) => !isCreative(target));
  return {
    screenshots: sum(screenshots, (target) => target.templateCount * target.localizations.length),
    sets: sum(screenshots, (target) => target.localizations.length),
    locales: new Set(
      screenshots.flatMap((target) => target.localizations.map(({ label }) => label)),
    ).size,
    versions: new Set(screenshots.map(({ versionId }) => versionId)).size,
    creativePlacements: sum(
      targets.filter(isCreative),
      ({ displayType, localizations }) =>
        ASCDisplayType.creativePlacementTypes(displayType).length * localizations.length,
    ),
  };
}

function sum(
  targets: readonly ASCUploadTarget[],
  count: (target: ASCUploadTarget) => number,
): number {
  return targets.reduce((total, target) => total + count(target), 0);
}
