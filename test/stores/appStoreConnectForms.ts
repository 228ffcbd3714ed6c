/** What a type of record holds, as the store's documentation lists it. */
export interface RecordForm {
  /** Shown, empty ones too. */
  readonly attributes: readonly string[];
  /** Taken when a record is made; the types without them can't be. */
  readonly created?: readonly string[];
  /** The attributes without which it can't be. */
  readonly required?: readonly string[];
  /**
   * Handed to checkAttributes when a record is changed. Some names, such as "uploaded",
   * "submitted" and "archived", stand in no `attributes` list: a request may send them, but no
   * answer shows them, even if the record keeps them.
   */
  readonly changed?: readonly string[];
  /** The most characters of each text. */
  readonly longest?: Readonly<Record<string, number>>;
}

/**
 * Shared by the shown, created and changed lists of appStoreVersionLocalizations, so a name added
 * here is at once shown, taken at creation and taken in a change. "locale" is kept out and added
 * only to the first two, because a change isn't meant to name it. A text with a limit also needs
 * its entry in `longest`.
 */
const VERSION_TEXTS = [
  "description",
  "keywords",
  "marketingUrl",
  "promotionalText",
  "supportUrl",
  "whatsNew",
];
/**
 * Shared by the shown and changed lists of appInfoLocalizations. That form has no created list,
 * and "locale" is added to the shown one alone, so these texts are all that a change may name.
 */
const APP_TEXTS = [
  "name",
  "subtitle",
  "privacyPolicyUrl",
  "privacyChoicesUrl",
  "privacyPolicyText",
];
/**
 * Shared by the three lists of appStoreVersions. What differs between them is added there:
 * "platform" is given at creation and isn't among the changes, while "downloadable" is among the
 * changes and isn't taken at creation.
 */
const VERSION_CHOICES = [
  "versionString",
  "copyright",
  "reviewType",
  "releaseType",
  "earliestReleaseDate",
];

/** The only values of some attributes, whatever record they are of. */
export const ATTRIBUTE_VALUES: Readonly<Record<string, readonly string[]>> = {
  platform: ["IOS", "MAC_OS", "TV_OS", "VISION_OS"],
  category: ["CREATIVE_ASSETS", "APP_SCREENSHOTS_AND_PREVIEWS"],
  placementType: ["PRODUCT_PAGE_HEADER_ASSET", "APP_STORE_SEARCH_RESULTS_ASSET"],
  screenshotDisplayType: [
    "APP_IPHONE_67",
    "APP_IPHONE_65",
    "APP_IPHONE_61",
    "APP_IPHONE_58",
    "APP_IPHONE_55",
    "APP_IPHONE_47",
    "APP_IPHONE_40",
    "APP_IPHONE_35",
    "APP_IPAD_PRO_3GEN_129",
    "APP_IPAD_PRO_3GEN_11",
    "APP_IPAD_PRO_129",
    "APP_IPAD_105",
    "APP_IPAD_97",
    "APP_DESKTOP",
    "APP_WATCH_ULTRA",
    "APP_WATCH_SERIES_10",
    "APP_WATCH_SERIES_7",
    "APP_WATCH_SERIES_4",
    "APP_WATCH_SERIES_3",
    "APP_APPLE_TV",
    "APP_APPLE_VISION_PRO",
  ],
};

/**
 * Keyed by the type as it stands in paths and in `fields[type]`. A name in `attributes` is both a
 * valid field and part of each full answer, null where the record has no value:
 * fields[apps]=name,sku shows two attributes, fields[apps]=name,state is refused because of
 * "state". Whatever else a record holds, such as the `order` of its children, stays inside the
 * store. `shown` reads the form without a check, so a type whose records are shown needs an entry
 * here, if only with an empty list as for appAssetLibraries.
 */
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
    required: ["versionString", "platform"],
    changed: [...VERSION_CHOICES, "downloadable"],
  },
  appStoreVersionLocalizations: {
    attributes: ["locale", ...VERSION_TEXTS],
    created: ["locale", ...VERSION_TEXTS],
    required: ["locale"],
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
    required: ["locale"],
    changed: ["promotionalText"],
  },
  appScreenshotSets: {
    attributes: ["screenshotDisplayType"],
    created: ["screenshotDisplayType"],
    required: ["screenshotDisplayType"],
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
    required: ["fileSize", "fileName"],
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
    required: ["name", "platform", "trafficProportion"],
    changed: ["name", "trafficProportion", "started"],
  },
  appStoreVersionExperimentTreatments: {
    attributes: ["name", "appIcon", "appIconName", "promotedDate"],
    created: ["name", "appIconName"],
    required: ["name"],
    changed: ["name", "appIconName"],
  },
  appStoreVersionExperimentTreatmentLocalizations: {
    attributes: ["locale"],
    created: ["locale"],
    required: ["locale"],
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
    required: ["category", "fileName", "fileSize"],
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
