/** What a type of record holds, as the store's documentation lists it. */
export interface RecordForm {
  /** Shown, empty ones too. */
  readonly attributes: readonly string[];
  /** Taken when a record is made; the types without them can't be. */
  readonly created?: readonly string[];
  readonly changed?: readonly string[];
  /** In characters. */
  readonly longest?: Readonly<Record<string, number>>;
}

const VERSION_TEXTS = [
  "description",
  "keywords",
  "marketingUrl",
  "promotionalText",
  "supportUrl",
  "whatsNew",
];
const APP_TEXTS = [
  "name",
  "subtitle",
  "privacyPolicyUrl",
  "privacyChoicesUrl",
  "privacyPolicyText",
];
const VERSION_CHOICES = [
  "versionString",
  "copyright",
  "reviewType",
  "releaseType",
  "earliestReleaseDate",
];

export const RECORD_FORMS: Readonly<Record<string, RecordForm>> = {
  apps: { attributes: ["name", "bundleId", "sku", "primaryLocale"] },
  appStoreVersions: {
    attributes: [
      ...VERSION_CHOICES,
      "platform",
      "appStoreState",
      "appVersionState",
      "downloadable",
      "createdDate",
    ],
    created: [...VERSION_CHOICES, "platform"],
    changed: [...VERSION_CHOICES, "downloadable"],
  },
  appStoreVersionLocalizations: {
    attributes: ["locale", ...VERSION_TEXTS],
    created: ["locale", ...VERSION_TEXTS],
    changed: VERSION_TEXTS,
    longest: { description: 4000, keywords: 100, promotionalText: 170, whatsNew: 4000 },
  },
  appInfos: { attributes: ["appStoreState", "state"] },
  appInfoLocalizations: {
    attributes: ["locale", ...APP_TEXTS],
    changed: APP_TEXTS,
    longest: { name: 30, subtitle: 30 },
  },
  appCustomProductPages: { attributes: ["name", "url", "visible"] },
  appCustomProductPageVersions: { attributes: ["version", "state", "deepLink"] },
  appCustomProductPageLocalizations: {
    attributes: ["locale", "promotionalText"],
    created: ["locale", "promotionalText"],
    changed: ["promotionalText"],
  },
  appScreenshotSets: {
    attributes: ["screenshotDisplayType"],
    created: ["screenshotDisplayType"],
  },
  appScreenshots: {
    attributes: [
      "fileSize",
      "fileName",
      "sourceFileChecksum",
      "imageAsset",
      "assetToken",
      "assetType",
      "uploadOperations",
      "assetDeliveryState",
    ],
    created: ["fileSize", "fileName"],
    changed: ["sourceFileChecksum", "uploaded"],
  },
  appStoreVersionExperiments: {
    attributes: [
      "name",
      "platform",
      "trafficProportion",
      "state",
      "reviewRequired",
      "startDate",
      "endDate",
    ],
    created: ["name", "platform", "trafficProportion"],
    changed: ["name", "trafficProportion", "started"],
  },
  appStoreVersionExperimentTreatments: {
    attributes: ["name", "appIcon", "appIconName", "promotedDate"],
    created: ["name", "appIconName"],
    changed: ["name", "appIconName"],
  },
  appStoreVersionExperimentTreatmentLocalizations: {
    attributes: ["locale"],
    created: ["locale"],
  },
  reviewSubmissions: {
    attributes: ["platform", "submittedDate", "state"],
    created: ["platform"],
    changed: ["platform", "submitted", "canceled"],
  },
  reviewSubmissionItems: { attributes: ["state"], created: [], changed: ["resolved", "removed"] },
  appAssetLibraries: { attributes: [] },
  appAssetLibraryRefData: {
    attributes: [
      "features",
      "placementProfileGroups",
      "imageSpecs",
      "videoSpecs",
      "placementTypes",
      "displayClasses",
    ],
  },
  appAssetLibraryImages: {
    attributes: [
      "category",
      "createdDate",
      "lastModifiedDate",
      "fileName",
      "fileSize",
      "imageAsset",
      "referenceName",
      "specId",
      "state",
      "stateDetails",
      "uploadOperations",
    ],
    created: ["category", "fileName", "fileSize", "referenceName"],
    changed: ["archived", "referenceName", "uploaded"],
  },
  appAssetLibraryPlacements: {
    attributes: [
      "mediaType",
      "placementType",
      "placementGroup",
      "createdDate",
      "lastModifiedDate",
      "state",
      "stateDetails",
    ],
    created: ["placementType", "placementGroup"],
  },
};
