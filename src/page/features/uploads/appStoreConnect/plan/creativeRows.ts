/*
 * Picks the rows of a destination whose type is a creative asset. `undefined` means that the
 * version's platform doesn't accept such pictures, an empty array that it does but no row has
 * them, so a caller has to tell the two apart.
 */
import { ASCAppStoreVersionAttributes } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import type { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import type { ASCRowPlan } from "#domain/appStoreConnect/uploadPlan/ASCRowPlan.ts";

/** The rows for header and search pictures; none where the destination takes no such pictures. */
export function creativeRows({
  version,
  rowPlans,
}: ASCDestinationPlan): readonly ASCRowPlan[] | undefined {
  const platform = ASCAppStoreVersionAttributes.ascPlatform(version.attributes);
  if (!ASCDisplayType.acceptsPlatform("CREATIVE_HEADER_AND_SEARCH", platform)) return undefined;
  return rowPlans.filter(({ selectedAssetType, detectedAssetType }) => {
    // The selected type wins, so a row detected as creative but set to another type drops out.
    // With neither type the row is left out.
    const type = selectedAssetType ?? detectedAssetType;
    return type !== undefined && ASCDisplayType.isCreativeAsset(type);
  });
}
