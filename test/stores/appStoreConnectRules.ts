import { ASCExperiment } from "#domain/appStoreConnect/ASCExperiment.ts";
import type { ReceivedFiles } from "./ReceivedFiles.ts";
import type { Resource, Resources } from "./Resources.ts";

type Attributes = Readonly<Record<string, unknown>>;

/** What the rules see of the store. */
export interface StoreState {
  readonly resources: Resources;
  readonly files: ReceivedFiles;
  readonly uploadUrl: string;
  readonly readsUntilDelivered: number;
}

/** What the store doesn't do. */
export class Refusal extends Error {
  readonly status: number;
  constructor(status: number, message: string) {
    super(message);
    this.status = status;
  }
}

interface Addition {
  /** What the store adds to the new record. */
  readonly attributes?: Attributes;
  readonly created?: (resource: Resource) => void;
}

type CreationRule = (
  store: StoreState,
  attributes: Attributes,
  relationships: Readonly<Record<string, Resource>>,
) => Addition | undefined;

const MOST_SCREENSHOTS = 10;

/** What each type of record takes to be made; the types that aren't here can't be. */
export const creationRules: Readonly<Record<string, CreationRule>> = {
  appStoreVersions: () => ({ attributes: { appStoreState: "PREPARE_FOR_SUBMISSION" } }),
  appStoreVersionLocalizations: unique("appStoreVersionLocalizations", "locale"),
  appCustomProductPageLocalizations: unique("appCustomProductPageLocalizations", "locale"),
  appScreenshotSets: unique("appScreenshotSets", "screenshotDisplayType"),
  appScreenshots: (store, attributes, { appScreenshotSet }) => {
    const count = store.resources.childrenOf(appScreenshotSet!, "appScreenshots").length;
    if (count >= MOST_SCREENSHOTS) throw new Refusal(409, "The screenshot set is full");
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
    if (treatments.length >= ASCExperiment.maxTreatments) {
      throw new Refusal(409, "The experiment has three treatments");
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
  appAssetLibraryPlacements: () => undefined,
};

type ChangeRule = (store: StoreState, resource: Resource, attributes: Attributes) => Attributes;

/** What becomes of a change; other types take it as it is. */
export const changeRules: Readonly<Record<string, ChangeRule>> = {
  appScreenshots: (store, screenshot, { sourceFileChecksum }) => {
    requireFile(store, screenshot);
    return {
      uploaded: true,
      sourceFileChecksum,
      assetDeliveryState: { state: "UPLOAD_COMPLETE" },
      readsLeft: store.readsUntilDelivered,
    };
  },
  appAssetLibraryImages: (store, image) => {
    requireFile(store, image);
    return { state: "UPLOAD_COMPLETE", readsLeft: store.readsUntilDelivered };
  },
  appStoreVersionExperiments: (_store, { attributes }, change) => {
    if (change["started"] !== true) return change;
    if (attributes["state"] !== "ACCEPTED") throw new Refusal(409, "The experiment isn't accepted");
    return { state: "APPROVED", startDate: new Date().toISOString() };
  },
  reviewSubmissions: (store, submission, { submitted }) => {
    if (submitted !== true) return { state: "CANCELING" };
    if (submission.attributes["state"] !== "READY_FOR_REVIEW") {
      throw new Refusal(409, "The submission is in review already");
    }
    const items = store.resources.childrenOf(submission, "reviewSubmissionItems");
    if (items.length === 0) throw new Refusal(409, "The submission is empty");
    const state = "WAITING_FOR_REVIEW";
    for (const { relationships } of items) {
      const experiment = relationships["appStoreVersionExperimentV2"] as Resource | undefined;
      if (experiment) store.resources.change(experiment, { state });
    }
    return { state };
  },
};

/** A picture is worked on for a while after its commit: each look brings the end nearer. */
export function readRules(store: StoreState, resource: Resource): void {
  const readsLeft = resource.attributes["readsLeft"];
  if (typeof readsLeft !== "number") return;
  if (readsLeft > 0) {
    store.resources.change(resource, { readsLeft: readsLeft - 1 });
    return;
  }
  store.resources.change(resource, { readsLeft: undefined, ...delivered(store, resource) });
}

function delivered(store: StoreState, { type, id, attributes }: Resource): Attributes {
  if (type !== "appScreenshots") return { state: "PREPARE_FOR_SUBMISSION" };
  if (attributes["sourceFileChecksum"] !== store.files.md5(id)) {
    const errors = [{ code: "CHECKSUM", message: "The file's checksum is another one." }];
    return { assetDeliveryState: { state: "FAILED", errors } };
  }
  const bytes = store.files.bytes(id)!;
  const isPng = bytes.toString("latin1", 1, 4) === "PNG";
  return {
    assetDeliveryState: { state: "COMPLETE" },
    imageAsset: {
      templateUrl: `${store.uploadUrl}/image/${id}/{w}x{h}.{f}`,
      width: isPng ? bytes.readUInt32BE(16) : 1290,
      height: isPng ? bytes.readUInt32BE(20) : 2796,
    },
  };
}

/** One record for each value within what it belongs to. */
function unique(type: string, name: string): CreationRule {
  return (store, attributes, relationships) => {
    for (const parent of Object.values(relationships)) {
      const siblings = store.resources.childrenOf(parent, type);
      const value = attributes[name];
      if (value === undefined || siblings.some((other) => other.attributes[name] === value)) {
        throw new Refusal(409, `There is a record with the ${name} '${String(value)}'`);
      }
    }
    return undefined;
  };
}

function expectFile(store: StoreState, resource: Resource, sent: Attributes): void {
  const uploadOperations = store.files.expect(
    resource.id,
    Number(sent["fileSize"]),
    store.uploadUrl,
  );
  store.resources.change(resource, { uploadOperations });
}

function requireFile(store: StoreState, { id }: Resource): void {
  if (!store.files.bytes(id)) throw new Refusal(409, "Not all parts of the file have arrived");
}
