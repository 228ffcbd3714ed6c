/*
 * Draws the pictures of the creative targets, brings them into the app's asset library and places
 * them on the store's pages. All pictures are drawn before the first store call; then the current
 * placements are read, and each slot is either left as it is or given its new image. Slots with
 * the same bytes share one upload. Displaced images are deleted only after all slots are done,
 * since another slot may still use them.
 */
import { Wording, wording } from "#domain/core/Wording.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import { storeDelay } from "#domain/store/storeDelay.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCLibraryPlacement, ASCPlacementType } from "../records/ASCLibraryPlacement.ts";
import type { ASCScreenshotSetParent } from "../ASCScreenshotSetParent.ts";
import type { ASCTargetLocalization, ASCUploadTarget } from "../ASCUploadTarget.ts";
import type { ASCAssetLibraryApi } from "./ASCAssetLibraryApi.ts";
import { AssetSlot } from "./AssetSlot.ts";
import { replacePlacements } from "./replacePlacements.ts";
import { tryToDelete, uploadLibraryImage } from "./uploadLibraryImage.ts";
import type { LibrarySettings } from "./uploadLibraryImage.ts";

/**
 * The settings a caller may override; upload() supplies the other three itself.
 */
type Tuning = Omit<LibrarySettings, "api" | "libraryId" | "signal">;

interface UploadSettings extends Partial<Tuning> {
  readonly appId: string;
  /** Targets of other display types are left alone. */
  readonly targets: readonly ASCUploadTarget[];
  readonly api: ASCAssetLibraryApi;
  readonly render: (
    target: ASCUploadTarget,
    localization: ASCTargetLocalization,
  ) => Promise<StagedScreenshotFile>;
  readonly progress?: (progress: UploadProgress) => void;
  readonly signal?: AbortSignal;
}

interface Uploaded {
  readonly placements: number;
  /** The places that showed the same picture before. */
  readonly unchanged: number;
}

/** Puts pictures into the app's asset library and shows them on its product and search pages. */
export const ASCCreativeAssetUploader = {
  fileName: AssetSlot.fileName,
  referenceName: AssetSlot.referenceName,
  upload,
};

/**
 * Typed as a full record, so a new placement type needs a name here before this compiles.
 */
const SLOT_NAMES: Readonly<Record<ASCPlacementType, string>> = {
  PRODUCT_PAGE_HEADER_ASSET: "Product Page Header",
  APP_STORE_SEARCH_RESULTS_ASSET: "Search Results",
};

async function upload(settings: UploadSettings): Promise<Uploaded> {
  const targets = settings.targets.filter(({ displayType }) =>
    ASCDisplayType.isCreativeAsset(displayType),
  );
  // Without a creative target nothing is drawn and the store isn't called.
  if (targets.length === 0) return { placements: 0, unchanged: 0 };
  const { api, appId, signal } = settings;
  const progress = createProgress(targets, settings.progress);
  // Drawing comes first, so a picture that can't be drawn stops the run while the store's pages
  // are still untouched.
  const slots = await renderSlots(targets, settings, progress);

  const [libraryId, groups] = await Promise.all([api.assetLibraryId(appId), api.placementGroups()]);
  const placements = await readPlacements(api, slots);
  // The defaults stand before the spread, so that a caller's tuning replaces them; libraryId comes
  // last.
  const library: LibrarySettings = {
    processingTimeoutMs: 90_000,
    pollIntervalMs: 2000,
    sleep: (ms) => storeDelay(ms, signal),
    // Takes up to four base-36 digits after "0." and fills up short ones: 0.5 is "0.i", which
    // gives "i000".
    uniqueSuffix: () => Math.random().toString(36).slice(2, 6).padEnd(4, "0"),
    ...settings,
    libraryId,
  };
  const imageFor = shareUploads((slot) => uploadLibraryImage(library, slot));

  let unchanged = 0;
  // Images that some slot shows after this run. They are kept even if another slot has just
  // displaced them.
  const usedImages = new Set<string | undefined>();
  const displacedImages = new Set<string>();
  // If a slot fails, the error leaves upload() here and no displaced image is deleted.
  await storeMap(slots, async (slot) => {
    signal?.throwIfAborted();
    progress.report(wording("Uploading %@…", slot.label));
    const { parent, placementType, file } = slot;
    // The entry is there because readPlacements() took its keys from these same slots.
    const current = placements
      .get(keyOf(parent))!
      .filter((placement) => placement.placementType === placementType);
    const [only] = current;
    // The file name holds the MD5 of the bytes, so an equal name stands for the same picture. Two
    // placements of the type don't count as unchanged even if one matches: both are replaced by a
    // single new one.
    if (current.length === 1 && only?.imageFileName === AssetSlot.fileName(file.md5)) {
      unchanged += 1;
      usedImages.add(only.imageId);
    } else {
      const imageId = await imageFor(slot);
      usedImages.add(imageId);
      // The last look at the signal for this slot: replacePlacements() isn't given it, so a cancel
      // can't stop between showing the new picture and removing the old.
      signal?.throwIfAborted();
      const group = groups[placementType] ?? "DEFAULT_PROFILE";
      await replacePlacements(api, slot, current, imageId, group);
      for (const { imageId: displaced, imageFileName } of current) {
        // Pictures that were put into the library by other means lose their placement but stay in
        // the library.
        if (displaced !== undefined && AssetSlot.isOurs(imageFileName)) {
          displacedImages.add(displaced);
        }
      }
    }
    // Unchanged slots finish a step too, or the count would never reach the total.
    progress.finishStep(wording("Uploaded %@", slot.label));
  });

  // If slot 1 replaces image A while slot 2 still shows A, then A is in both sets and stays.
  const unused = [...displacedImages].filter((imageId) => !usedImages.has(imageId));
  await storeMap(unused, (imageId) => tryToDelete(api, imageId));
  return { placements: slots.length, unchanged };
}

/** Slots with the same picture wait for one upload. */
function shareUploads(
  start: (slot: AssetSlot) => Promise<string>,
): (slot: AssetSlot) => Promise<string> {
  const uploads = new Map<string, Promise<string>>();
  return (slot) => {
    const { md5 } = slot.file;
    const image = uploads.get(md5) ?? start(slot);
    // The promise is stored, not its result, so a slot that comes while the upload is running
    // joins it. A failed upload is kept as well and fails each slot that shares it.
    uploads.set(md5, image);
    return image;
  };
}

async function renderSlots(
  targets: readonly ASCUploadTarget[],
  { render, signal }: UploadSettings,
  progress: Progress,
): Promise<readonly AssetSlot[]> {
  const slots: AssetSlot[] = [];
  for (const target of targets) {
    for (const localization of target.localizations) {
      signal?.throwIfAborted();
      const { rowLabel, parentKind, displayType } = target;
      const file = await render(target, localization);
      // One drawn file serves all placement types of its display type, so a localization may add
      // several slots.
      for (const placementType of ASCDisplayType.creativePlacementTypes(displayType)) {
        slots.push({
          parent: { kind: parentKind, id: localization.id },
          placementType,
          file,
          rowLabel,
          label: Wording.path(rowLabel, localization.label, wording(SLOT_NAMES[placementType])),
        });
      }
      progress.finishStep(wording("Rendering %@ · %@…", rowLabel, localization.label));
    }
  }
  return slots;
}

/** What each version, product page or treatment shows in each language now. */
async function readPlacements(
  api: ASCAssetLibraryApi,
  slots: readonly AssetSlot[],
): Promise<ReadonlyMap<string, readonly ASCLibraryPlacement[]>> {
  // Slots with the same parent fall together under one key, so each parent is read once.
  const parents = new Map(slots.map(({ parent }) => [keyOf(parent), parent]));
  const placements = await storeMap([...parents.values()], (parent) => api.placements(parent));
  // Pairs keys and answers by index, which relies on storeMap() keeping the order of its input.
  return new Map([...parents.keys()].map((key, index) => [key, placements[index]!]));
}

/**
 * A Map compares objects by identity, and each slot has a parent object of its own, so the key
 * must be text.
 */
function keyOf({ kind, id }: ASCScreenshotSetParent): string {
  return `${kind}|${id}`;
}

type Progress = ReturnType<typeof createProgress>;

/** One step for each drawn picture, and for each place that shows it. */
function createProgress(
  targets: readonly ASCUploadTarget[],
  progress: (progress: UploadProgress) => void = () => {},
) {
  // Must agree with the calls of finishStep(): one for each drawing and one for each slot. Two
  // localizations with two placement types each make 2 × (1 + 2) = 6 steps.
  const totalSteps = targets.reduce(
    (sum, { displayType, localizations }) =>
      sum + localizations.length * (1 + ASCDisplayType.creativePlacementTypes(displayType).length),
    0,
  );
  let completedSteps = 0;
  const report = (currentLabel: Wording) => progress({ totalSteps, completedSteps, currentLabel });
  return {
    report,
    finishStep(label: Wording): void {
      completedSteps += 1;
      report(label);
    },
  };
}
