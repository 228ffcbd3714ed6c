import { Wording, wording } from "#domain/core/Wording.ts";
import type { ASCAppStoreVersion } from "../records/ASCAppStoreVersion.ts";
import { ASCAppStoreVersionAttributes } from "../records/ASCAppStoreVersion.ts";
import type { ASCAppStoreVersionLocalization } from "../records/ASCAppStoreVersionLocalization.ts";
import type { ASCRowPlan } from "./ASCRowPlan.ts";
import type { ASCScreenshotSetParentKind } from "../ASCScreenshotSetParent.ts";

/** One place that an upload goes to: a version, a custom product page or a treatment. */
export interface ASCDestinationPlan {
  /** The version's id, by which fixes of issues name the destination. */
  readonly id: string;
  /** What the rows are checked against. Pages and treatments have one made for that. */
  readonly version: ASCAppStoreVersion;
  readonly localizations: readonly ASCAppStoreVersionLocalization[];
  readonly parentKind: ASCScreenshotSetParentKind;
  /** The plans in the order of the project's rows. */
  readonly rowPlans: readonly ASCRowPlan[];
  /** The treatment's name. */
  readonly destinationName?: string;
  readonly customProductPageName?: string;
}

export const ASCDestinationPlan = { title };

/** "iOS · Version 2.1" */
function title(destination: ASCDestinationPlan): Wording {
  const name = destination.destinationName ?? destination.customProductPageName;
  if (name !== undefined) return Wording.name(name);
  const { attributes } = destination.version;
  const platform = ASCAppStoreVersionAttributes.displayPlatform(attributes);
  const version = wording("Version %@", attributes.versionString);
  return platform ? Wording.path(platform, version) : version;
}
