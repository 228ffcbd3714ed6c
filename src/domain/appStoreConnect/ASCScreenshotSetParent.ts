/*
 * Describes the kinds of parent a screenshot set can have and builds the path under which a
 * parent's sets are listed. One table holds what differs between the kinds; the type of kinds, the
 * list of them and the lookups all follow from it, so a new kind starts as a new entry there.
 */
import { storePathSegment } from "../store/storePathSegment.ts";

/** What a screenshot set belongs to: a version, product page or treatment in one language. */
export interface ASCScreenshotSetParent {
  readonly kind: ASCScreenshotSetParentKind;
  readonly id: string;
}

interface KindSpec {
  /** The type's name in the store's API. */
  readonly resourceType: string;
  /** The name of the parent in a request that creates a set. */
  readonly relationshipKey: string;
  readonly acceptsNewLocalizations: boolean;
}

/**
 * The satisfies clause checks each entry but keeps the literal keys, from which the type of kinds
 * is taken. A plain Record<string, KindSpec> annotation would widen that type to string.
 */
const KINDS = {
  versionLocalization: {
    resourceType: "appStoreVersionLocalizations",
    relationshipKey: "appStoreVersionLocalization",
    acceptsNewLocalizations: true,
  },
  customProductPageLocalization: {
    resourceType: "appCustomProductPageLocalizations",
    relationshipKey: "appCustomProductPageLocalization",
    acceptsNewLocalizations: true,
  },
  treatmentLocalization: {
    resourceType: "appStoreVersionExperimentTreatmentLocalizations",
    relationshipKey: "appStoreVersionExperimentTreatmentLocalization",
    acceptsNewLocalizations: false,
  },
} as const satisfies Record<string, KindSpec>;

export type ASCScreenshotSetParentKind = keyof typeof KINDS;

/**
 * Object.keys is typed as string[], hence the cast; it holds because the table is a literal with
 * no further keys.
 */
export const ASC_SCREENSHOT_SET_PARENT_KINDS = Object.keys(
  KINDS,
) as readonly ASCScreenshotSetParentKind[];

export const ASCScreenshotSetParentKind = {
  resourceType: (kind: ASCScreenshotSetParentKind): string => KINDS[kind].resourceType,
  relationshipKey: (kind: ASCScreenshotSetParentKind): string => KINDS[kind].relationshipKey,
  acceptsNewLocalizations: (kind: ASCScreenshotSetParentKind): boolean =>
    KINDS[kind].acceptsNewLocalizations,
};

export const ASCScreenshotSetParent = {
  versionLocalization: (id: string): ASCScreenshotSetParent => ({
    kind: "versionLocalization",
    id,
  }),
  treatmentLocalization: (id: string): ASCScreenshotSetParent => ({
    kind: "treatmentLocalization",
    id,
  }),
  screenshotSetsPath,
};

function screenshotSetsPath({ kind, id }: ASCScreenshotSetParent): string {
  // A version localization whose id segment is "42" gives
  // /v1/appStoreVersionLocalizations/42/appScreenshotSets.
  return `/v1/${KINDS[kind].resourceType}/${storePathSegment(id)}/appScreenshotSets`;
}
