/*
 * Holds the rules by which a store in memory accepts, refuses or alters records. A creation rule
 * runs before a record is made and can add attributes, or a step that needs the finished record; a
 * change rule turns a request into the attributes to keep. What is against the rules leaves as a
 * thrown `Refusal`. A picture goes through several of them: its creation registers the expected
 * file, its commit demands the bytes and sets `readsLeft`, and `readRules` counts that down at
 * each read until `delivered` gives the verdict. `requireOpen` and `checkAttributes` are checks
 * that fit any type of record.
 */
import { ASCExperiment } from "#domain/appStoreConnect/experiments/ASCExperiment.ts";
import { ATTRIBUTE_VALUES, RECORD_FORMS } from "./appStoreConnectForms.ts";
import type { ReceivedFiles } from "./ReceivedFiles.ts";
import { Refusal } from "./Refusal.ts";
import type { Reference, Resource, Resources } from "./Resources.ts";

type Attributes = Readonly<Record<string, unknown>>;

interface PictureProblem {
  readonly code: string;
  readonly description: string;
}

/** What the rules see of the store. */
export interface StoreState {
  readonly resources: Resources;
  readonly files: ReceivedFiles;
  readonly uploadUrl: string;
  /**
   * With 2, the first two reads after a commit only count down and the third brings the verdict;
   * with 0, the first read brings it.
   */
  readonly readsUntilDelivered: number;
  /** What stands against a picture, if anything does. */
  readonly problemOf: (picture: Buffer) => PictureProblem | undefined;
}

interface Addition {
  /** What the store adds to the new record. */
  readonly attributes?: Attributes;
  /**
   * Gets the finished record, because a file is expected under the record's id, which isn't known
   * while the rule itself runs.
   */
  readonly created?: (resource: Resource) => void;
}

/**
 * A rule throws to refuse; returning undefined accepts the record and adds nothing to it.
 */
type CreationRule = (
  store: StoreState,
  attributes: Attributes,
  relationships: Readonly<Record<string, Resource>>,
) => Addition | undefined;

const MOST_SCREENSHOTS = 10;

/** What each type of record takes to be made; the types that aren't here can't be. */
export const creationRules: Readonly<Record<string, CreationRule>> = {
  appStoreVersions: (store, { platform, versionString }, { app }) => {
    // Only versions for the same platform count, so an open version on one platform doesn't block
    // a new one on another, and both may carry the same number.
    const versions = store.resources
      .childrenOf(app!, "appStoreVersions")
      .filter(({ attributes }) => attributes["platform"] === platform);
    // The number is checked before the state: a repeated number gets this error even when an open
    // version would be refused anyway.
    if (versions.some(({ attributes }) => attributes["versionString"] === versionString)) {
      throw new Refusal(
        "ENTITY_ERROR.ATTRIBUTE.INVALID",
        "The version number has been previously used.",
      );
    }
    // `every` is true for an empty list, so the first version on a platform passes. After that, a
    // single version that isn't closed is enough to refuse.
    if (!versions.every(isClosed)) {
      throw new Refusal(
        "ENTITY_ERROR.RELATIONSHIP.INVALID",
        "You cannot create a new version of the App in the current state.",
      );
    }
    return { attributes: { appStoreState: "PREPARE_FOR_SUBMISSION" } };
  },
  appStoreVersionLocalizations: (store, attributes, relationships) => {
    // The notes come first, so a first version with `whatsNew` is refused for that even when its
    // locale is taken as well.
    checkReleaseNotes(store, relationships["appStoreVersion"]!, attributes);
    return unique("appStoreVersionLocalizations", "locale")(store, attributes, relationships);
  },
  appCustomProductPageLocalizations: unique("appCustomProductPageLocalizations", "locale"),
  appScreenshotSets: unique("appScreenshotSets", "screenshotDisplayType"),
  appScreenshots: (store, attributes, { appScreenshotSet }) => {
    const count = store.resources.childrenOf(appScreenshotSet!, "appScreenshots").length;
    // The count is taken before the new record joins: a set of 9 accepts one more, a set of 10
    // refuses.
    if (count >= MOST_SCREENSHOTS) throw new Refusal("STATE_ERROR", "The screenshot set is full");
    return {
      attributes: { uploaded: false, assetDeliveryState: { state: "AWAITING_UPLOAD" } },
      created: (screenshot) => expectFile(store, screenshot, attributes),
    };
  },
  appStoreVersionExperiments: () => ({ attributes: { state: "PREPARE_FOR_SUBMISSION" } }),
  appStoreVersionExperimentTreatments: (store, _attributes, { appStoreVersionExperimentV2 }) => {
    const experiment = appStoreVersionExperimentV2!;
    const type = "appStoreVersionExperimentTreatments";
    const treatments = store.resources.childrenOf(experiment, type);
    // The limit is the one of the application's own domain class, so the store and the application
    // can't disagree about it.
    if (treatments.length >= ASCExperiment.maxTreatments) {
      throw new Refusal("STATE_ERROR", "The experiment has three treatments");
    }
    return undefined;
  },
  appStoreVersionExperimentTreatmentLocalizations: unique(
    "appStoreVersionExperimentTreatmentLocalizations",
    "locale",
  ),
  reviewSubmissions: () => ({ attributes: { state: "READY_FOR_REVIEW" } }),
  reviewSubmissionItems: () => ({ attributes: { state: "READY_FOR_REVIEW" } }),
  appAssetLibraryImages: (store, attributes) => ({
    attributes: { state: "AWAITING_UPLOAD" },
    created: (image) => expectFile(store, image, attributes),
  }),
  appAssetLibraryPlacements: (store, { placementType }, relationships) => {
    // Only header images are limited to one for a page; placements of other types pass without a
    // look at their siblings.
    if (placementType !== "PRODUCT_PAGE_HEADER_ASSET") return undefined;
    // The image is left out of the parents to search. Otherwise an image that is the header of one
    // page could not become the header of another.
    const { image: _image, ...page } = relationships;
    const isTaken = Object.values(page).some((parent) =>
      store.resources
        .childrenOf(parent, "appAssetLibraryPlacements")
        .some((other) => other.attributes["placementType"] === placementType),
    );
    if (isTaken) throw new Refusal("STATE_ERROR", "The page has a header image");
    return undefined;
  },
};

/**
 * What a rule returns takes the place of the requested change, so attributes that it leaves out go
 * no further.
 */
type ChangeRule = (store: StoreState, resource: Resource, attributes: Attributes) => Attributes;

/** What becomes of a change; other types take it as it is. */
export const changeRules: Readonly<Record<string, ChangeRule>> = {
  appStoreVersionLocalizations: (store, { relationships }, change) => {
    checkReleaseNotes(store, relationships["appStoreVersion"]!, change);
    return change;
  },
  appScreenshots: (store, screenshot, { sourceFileChecksum }) => {
    // Comes before the new attributes: it relies on `readsLeft` being absent until the first
    // commit. The checksum is kept for `delivered`, which compares it with the bytes.
    requireFile(store, screenshot);
    return {
      sourceFileChecksum,
      assetDeliveryState: { state: "UPLOAD_COMPLETE" },
      readsLeft: store.readsUntilDelivered,
    };
  },
  appAssetLibraryImages: (store, image) => {
    requireFile(store, image);
    // An image has its state directly in `state`, while a screenshot has it inside
    // `assetDeliveryState`; `delivered` keeps to the same difference.
    return { state: "UPLOAD_COMPLETE", readsLeft: store.readsUntilDelivered };
  },
  appStoreVersionExperiments: (_store, { attributes }, change) => {
    // Only `started: true` is a start. Other changes, such as a new name, pass as they are,
    // whatever the state.
    if (change["started"] !== true) return change;
    if (attributes["state"] !== "ACCEPTED") {
      throw new Refusal("STATE_ERROR", "The experiment isn't accepted");
    }
    return { state: "APPROVED", startDate: new Date().toISOString() };
  },
  reviewSubmissions: (store, submission, { submitted }) => {
    // A change without `submitted: true` counts as a cancellation, and the present state isn't
    // asked for.
    if (submitted !== true) return { state: "CANCELING" };
    if (submission.attributes["state"] !== "READY_FOR_REVIEW") {
      throw new Refusal("STATE_ERROR", "The submission is in review already");
    }
    const items = store.resources.childrenOf(submission, "reviewSubmissionItems");
    if (items.length === 0) throw new Refusal("STATE_ERROR", "The submission is empty");
    const state = "WAITING_FOR_REVIEW";
    // Experiments follow their submission into review; items with something else in them are left
    // alone. Both refusals stand above this loop, so a refused submission changes no experiment.
    for (const { relationships } of items) {
      const experiment = relationships["appStoreVersionExperimentV2"] as Resource | undefined;
      if (experiment) store.resources.change(experiment, { state });
    }
    return { state };
  },
};

/** Who changes a record must name attributes that it has, and keep to their values and lengths. */
export function checkAttributes(
  type: string,
  names: readonly string[] | undefined,
  attributes: Attributes,
): void {
  for (const [name, value] of Object.entries(attributes)) {
    // Without a list of names, no attribute is known and the first one is refused.
    if (!names?.includes(name)) {
      throw new Refusal(
        "ENTITY_ERROR.ATTRIBUTE.UNKNOWN",
        `'${name}' is not an attribute on the resource '${type}'`,
      );
    }
    // The comparison with `false` matters: an attribute without a list of values gives undefined
    // here and passes. Values are compared as text, so `true` matches "true".
    if (ATTRIBUTE_VALUES[name]?.includes(String(value)) === false) {
      throw new Refusal(
        "ENTITY_ERROR.ATTRIBUTE.INVALID",
        `'${String(value)}' is not a valid value for the attribute '${name}'.`,
      );
    }
    // An attribute without a limit gets Infinity, which no length exceeds.
    const longest = RECORD_FORMS[type]?.longest?.[name] ?? Infinity;
    if (String(value).length > longest) {
      throw new Refusal(
        "ENTITY_ERROR.ATTRIBUTE.INVALID",
        `The attribute '${name}' can have at most ${longest} characters.`,
      );
    }
  }
}

/** What is on sale stays as it is, with all that belongs to it. */
export function requireOpen(store: StoreState, { type, id }: Reference): void {
  const resource = store.resources.find(type, id);
  // A record that the store doesn't have closes nothing, so it passes here.
  if (!resource) return;
  if (isClosed(resource)) {
    throw new Refusal("STATE_ERROR", `The ${type} can't be changed in the current state`);
  }
  // Climbs to the parents and their parents, so a localization is refused when its version is on
  // sale; the message then names the version's type. The climb ends only because relationships
  // don't lead back to where they came from.
  for (const parent of Object.values(resource.relationships)) requireOpen(store, parent);
}

function isClosed({ type, attributes }: Resource): boolean {
  // App versions carry `appStoreState`, other types `state`. The type is tested too, because an
  // experiment can be "APPROVED" without being closed.
  const state = attributes["appStoreState"] ?? attributes["state"];
  return (
    ["appStoreVersions", "appInfos", "appCustomProductPageVersions"].includes(type) &&
    ["READY_FOR_SALE", "APPROVED", "REPLACED_WITH_NEW_VERSION"].includes(String(state))
  );
}

/** An app's first version has nothing new. */
function checkReleaseNotes(
  { resources }: StoreState,
  { id }: Reference,
  { whatsNew }: Attributes,
): void {
  // The version must be in the store and must have an app; with either one absent, this throws a
  // plain error instead of a `Refusal`.
  const { attributes, relationships } = resources.find("appStoreVersions", id)!;
  // Another version counts only when it is closed and for the same platform: an app on sale for
  // one platform still has a first version on the next. Notes that are null or absent pass in any
  // case.
  const isUpdate = resources
    .childrenOf(relationships["app"]!, "appStoreVersions")
    .some((other) => other.attributes["platform"] === attributes["platform"] && isClosed(other));
  if (whatsNew != null && !isUpdate) {
    throw new Refusal("STATE_ERROR", "Attribute 'whatsNew' cannot be edited at this time");
  }
}

/** A picture is worked on for a while after its commit: each look brings the end nearer. */
export function readRules(store: StoreState, resource: Resource): void {
  const readsLeft = resource.attributes["readsLeft"];
  // Leaves alone what was never committed and what has its verdict already.
  if (typeof readsLeft !== "number") return;
  if (readsLeft > 0) {
    store.resources.change(resource, { readsLeft: readsLeft - 1 });
    return;
  }
  // The count becomes undefined along with the verdict. If it stayed at 0, each later read would
  // deliver again.
  store.resources.change(resource, { readsLeft: undefined, ...delivered(store, resource) });
}

function delivered(store: StoreState, { type, id, attributes }: Resource): Attributes {
  const bytes = store.files.bytes(id)!;
  const problem = store.problemOf(bytes);
  // Both faults can be reported together: what `problemOf` finds, and for a screenshot also a
  // checksum that differs.
  const errors = problem ? [problem] : [];
  if (type !== "appScreenshots") {
    return errors.length > 0
      ? { state: "FAILED", stateDetails: errors }
      : { state: "PREPARE_FOR_SUBMISSION" };
  }
  if (attributes["sourceFileChecksum"] !== store.files.md5(id)) {
    errors.push({ code: "CHECKSUM", description: "The file's checksum is another one." });
  }
  if (errors.length > 0) {
    return { assetDeliveryState: { errors, warnings: null, state: "FAILED" } };
  }
  // In a PNG, 8 bytes of signature and 8 of the first chunk's length and name precede the width at
  // byte 16 and the height at byte 20, both big-endian. Other formats aren't measured and get 1290
  // by 2796. The braces in `templateUrl` without a dollar sign stay in the text as placeholders.
  const isPng = isPngFile(bytes);
  return {
    assetDeliveryState: { errors: [], warnings: null, state: "COMPLETE" },
    imageAsset: {
      templateUrl: `${store.uploadUrl}/image/${id}/{w}x{h}.{f}`,
      width: isPng ? bytes.readUInt32BE(16) : 1290,
      height: isPng ? bytes.readUInt32BE(20) : 2796,
    },
  };
}

/** The colour type in a PNG's header tells. */
export function alphaProblem(picture: Buffer): PictureProblem | undefined {
  // Byte 25 follows width, height and bit depth. Type 4 is grey with alpha and 6 is RGB with
  // alpha. A picture too short to have the byte gives undefined, which isn't in the list.
  if (!isPngFile(picture) || ![4, 6].includes(picture[25]!)) return undefined;
  return {
    code: "IMAGE_ALPHA_NOT_ALLOWED",
    description: "Images can't contain alpha channels or transparencies.",
  };
}

function isPngFile(bytes: Buffer): boolean {
  // Byte 0 of the signature isn't a letter, so the name is read from bytes 1 to 3. Fewer bytes
  // give a shorter text, and so false.
  return bytes.toString("latin1", 1, 4) === "PNG";
}

/** One record for each value within what it belongs to. */
function unique(type: string, name: string): CreationRule {
  return (store, attributes, relationships) => {
    // Each parent is searched by itself: two localizations may each have a set for
    // "APP_IPHONE_69", but one localization can't have two. A record without relationships has
    // nothing to collide with.
    for (const parent of Object.values(relationships)) {
      const siblings = store.resources.childrenOf(parent, type);
      const value = attributes[name];
      if (siblings.some((other) => other.attributes[name] === value)) {
        throw new Refusal(
          "ENTITY_ERROR.ATTRIBUTE.INVALID",
          `There is a record with the ${name} '${String(value)}'`,
        );
      }
    }
    return undefined;
  };
}

function expectFile(store: StoreState, resource: Resource, sent: Attributes): void {
  // Registers the announced size under the record's id and puts the upload steps into the record,
  // where the client finds where to send the parts.
  const uploadOperations = store.files.expect(
    resource.id,
    Number(sent["fileSize"]),
    store.uploadUrl,
  );
  store.resources.change(resource, { uploadOperations });
}

/** Each file is committed once. */
function requireFile(store: StoreState, { id, attributes }: Resource): void {
  // The key's presence decides, not its value: a count of 0 or undefined refuses a second commit
  // as well.
  if ("readsLeft" in attributes) throw new Refusal("STATE_ERROR", "The file is uploaded already");
  if (!store.files.bytes(id))
    throw new Refusal("STATE_ERROR", "Not all parts of the file have arrived");
}
