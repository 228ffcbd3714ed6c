import { createHash } from "node:crypto";
import { beforeEach, describe, expect, test } from "vitest";
import { ASCCreativeAssetUploader } from "#domain/appStoreConnect/creativeAssets/ASCCreativeAssetUploader.ts";
import type { ASCUploadTarget } from "#domain/appStoreConnect/ASCUploadTarget.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import { type AppIds, AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";
import { fetchFromStandIns } from "#test/stores/fetchFromStandIns.ts";
import { uploadTarget } from "#test/stores/screenshotSets.ts";
import { untilTestEnds } from "#test/stores/untilTestEnds.ts";
import { createAppStoreConnectAuth } from "./appStoreConnectAuth.ts";
import { createAppStoreConnectApi } from "./createAppStoreConnectApi.ts";

const IMAGES = "appAssetLibraryImages";

let store: AppStoreConnectStandIn;
let app: AppIds;
/** What the row shows in each language. */
let drawn: Record<string, string>;

beforeEach(async () => {
  store = await untilTestEnds(AppStoreConnectStandIn.start());
  app = store.addApp("Notes", ["en-US", "de-DE"]);
  drawn = { "en-US": "A red header", "de-DE": "Ein roter Kopf" };
});

type Settings = Parameters<typeof ASCCreativeAssetUploader.upload>[0];

/**
 * Uploads two targets: a plain one, and a creative one for all the app's languages. The spreads
 * come last, so a test can override single fields of the creative target or of the settings.
 */
function upload(target: Partial<ASCUploadTarget> = {}, settings: Partial<Settings> = {}) {
  const auth = createAppStoreConnectAuth(async () => store.credentials);
  const fetch = fetchFromStandIns({ appStoreConnect: store.url });
  const api = createAppStoreConnectApi({ fetch, bearerToken: auth.token });
  return ASCCreativeAssetUploader.upload({
    appId: app.appId,
    targets: [
      uploadTarget(),
      uploadTarget({
        rowLabel: "Header, wide",
        displayType: "CREATIVE_HEADER_AND_SEARCH",
        localizations: Object.entries(app.localizations).map(([label, id]) => ({
          id,
          label,
          localeCode: label,
        })),
        ...target,
      }),
    ],
    api: {
      ...api,
      // No files are involved: the text in the id is turned into bytes, and the operation's part
      // is cut from it.
      uploadChunk: (operation, file) => {
        const { offset, length } = operation;
        return api.uploadChunk(operation, Buffer.from(file.id).subarray(offset, offset + length));
      },
    },
    // A staged file's id stands for its bytes here.
    render: async (_, { localeCode }) => {
      // `length` counts characters, which equals the number of bytes only for ASCII text. Keep the
      // texts in `drawn` to ASCII, or the size won't match what is uploaded.
      const bytes = drawn[localeCode]!;
      const md5 = createHash("md5").update(bytes).digest("hex");
      return { id: bytes, fileSize: bytes.length, md5 };
    },
    pollIntervalMs: 1,
    // A fixed suffix makes the names predictable; the archived case below expects it in a
    // picture's name.
    uniqueSuffix: () => "7abc",
    ...settings,
  });
}

/** The pictures on the page of a language: header, then search results. */
function shown(locale: string): (string | undefined)[] {
  // Sorting by placement type in descending order puts the header first, which is why later tests
  // use `slice(1)` to look at the search results alone.
  const parent = { type: "appStoreVersionLocalizations", id: app.localizations[locale]! };
  return store.resources
    .childrenOf(parent, "appAssetLibraryPlacements")
    .toSorted((a, b) =>
      String(b.attributes["placementType"]).localeCompare(String(a.attributes["placementType"])),
    )
    .map(({ relationships }) => store.files.bytes(relationships["image"]!.id)?.toString());
}

const images = () =>
  store.resources.ofType(IMAGES).map(({ attributes }) => attributes["referenceName"]);

test("each language gets its picture in both places, once uploaded", async () => {
  const reports: UploadProgress[] = [];
  const result = await upload({}, { progress: (report) => reports.push(report) });
  // Two languages in two places make 4 placements, so the plain target adds none. The library
  // holds just 2 pictures, as both places of a language share one.
  expect(result).toEqual({ placements: 4, unchanged: 0 });
  expect(shown("en-US")).toEqual(["A red header", "A red header"]);
  expect(shown("de-DE")).toEqual(["Ein roter Kopf", "Ein roter Kopf"]);
  expect(images()).toHaveLength(2);
  expect(reports.at(-1)).toMatchObject({ totalSteps: 6, completedSteps: 6 });
});

test("what shows the same picture already is left alone", async () => {
  await upload();
  // Empties the journal so that the check covers the second upload alone. Reads are allowed there,
  // but any other method means that something was changed needlessly.
  store.journal.length = 0;
  expect(await upload()).toEqual({ placements: 4, unchanged: 4 });
  expect(store.journal.every(({ method }) => method === "GET")).toBe(true);
});

test("a new picture takes the place of the old, which goes unless others made it", async () => {
  // With the same picture in both languages the library gets a single image, so `ours` stands for
  // both.
  drawn["de-DE"] = drawn["en-US"]!;
  await upload();
  const [ours] = store.resources.ofType(IMAGES);
  // Reuses the relationships of our own image but has a name that the uploader didn't give. Placed
  // in the same header, it has to leave the page and yet stay in the library.
  const foreign = store.resources.add(
    IMAGES,
    { fileName: "from-the-agency.png", state: "APPROVED" },
    ours!.relationships,
  );
  const parent = { type: "appStoreVersionLocalizations", id: app.localizations["en-US"]! };
  store.resources.add(
    "appAssetLibraryPlacements",
    { placementType: "PRODUCT_PAGE_HEADER_ASSET" },
    { image: foreign, appStoreVersionLocalization: parent },
  );
  drawn = { "en-US": "A blue header", "de-DE": "A blue header" };
  await upload();
  expect(shown("en-US")).toEqual(["A blue header", "A blue header"]);
  expect(store.resources.find(IMAGES, ours!.id)).toBeUndefined();
  expect(store.resources.find(IMAGES, foreign.id)).toBeDefined();
});

describe("a page keeps a picture", () => {
  // Matches the requests that put a picture on a page, so faults leave lookups and uploads alone.
  const filter = { method: "POST", path: "appAssetLibraryPlacements" };

  async function replace(displayType: ASCUploadTarget["displayType"]): Promise<void> {
    const id = app.localizations["en-US"]!;
    const localizations = [{ id, label: "en-US", localeCode: "en-US" }];
    await upload({ displayType, localizations });
  }
  const replaceHeader = () => replace("CREATIVE_PRODUCT_PAGE_HEADER");

  // Runs after the outer `beforeEach`: the red header is on the page already, and the next upload
  // draws a blue one.
  beforeEach(async () => {
    await replaceHeader();
    drawn["en-US"] = "A blue header";
  });

  test("the old one when the store refuses the new one", async () => {
    // A delay of 0 ms changes nothing but uses up the first matching request. The 503 thus hits
    // the second try, when the old picture has already made room and must be put back.
    store.failNext({ kind: "delay", ms: 0 }, filter);
    store.failNext({ kind: "status", status: 503 }, filter);
    await expect(replaceHeader()).rejects.toThrow("App Store Connect returned 503");
    expect(shown("en-US")).toEqual(["A red header"]);
    await replaceHeader();
    expect(shown("en-US")).toEqual(["A blue header"]);
  });

  test("the new one when only the answer got lost", async () => {
    // The first try finds the place taken.
    store.failNext({ kind: "delay", ms: 0 }, filter);
    // `dropAfter` loses the answer once the store has carried out the request, so the uploader has
    // to find out that the new picture is in place.
    store.failNext({ kind: "dropAfter" }, filter);
    await replaceHeader();
    expect(shown("en-US")).toEqual(["A blue header"]);
  });

  test.each([0, 1, 2])("in search results, when the line breaks after %s changes", async (last) => {
    const results = "CREATIVE_SEARCH_RESULTS";
    drawn["en-US"] = "Old results";
    await replace(results);
    drawn["en-US"] = "New results";
    let changes = 0;
    store.faultFor = ({ method, path }) => {
      const isChange = method !== "GET" && path.includes("appAssetLibraryPlacements");
      // Once `last` changes have gone through, the next one is dropped, and after a first change
      // reads are dropped too. With `last` at 0 the reads before the first change still pass, so
      // the run gets as far as trying it.
      if (changes >= last && (isChange || changes > 0)) return { kind: "dropBefore" };
      changes += isChange ? 1 : 0;
      return undefined;
    };
    await replace(results).catch(() => {});
    // Indexed by the number of changes that got through. After 1 change both pictures are there,
    // so the new one is added before the old one is removed, and the page is never without a
    // picture.
    const left = [["Old results"], ["Old results", "New results"], ["New results"]];
    expect(shown("en-US").slice(1)).toEqual(left[last]);
    store.recover();
    // Repeating the upload has to finish the job from any of the three states, including the one
    // with both pictures.
    await replace(results);
    expect(shown("en-US").slice(1)).toEqual(["New results"]);
  });
});

describe("a picture that the library has under the same name", () => {
  const single = { displayType: "CREATIVE_PRODUCT_PAGE_HEADER" } as const;

  // Each row gives the state, the number of new reservations and the names left in the library. An
  // approved picture is used again. An archived one stays, so its successor needs the suffix. In
  // the other two states the picture is replaced under the same name.
  test.each([
    ["APPROVED", 0, ["Header  wide · ce5c766629f0"]],
    ["ARCHIVED", 1, ["Header  wide · ce5c766629f0", "Header  wide · ce5c766629f0 · 7abc"]],
    ["AWAITING_UPLOAD", 1, ["Header  wide · ce5c766629f0"]],
    ["REJECTED", 1, ["Header  wide · ce5c766629f0"]],
  ])("in state %s", async (state, uploads, names) => {
    drawn["de-DE"] = drawn["en-US"]!;
    await upload(single);
    const [image] = store.resources.ofType(IMAGES);
    // With the placements gone, the second upload can't recognise the picture on a page and has to
    // look for it in the library.
    for (const placement of store.resources.ofType("appAssetLibraryPlacements")) {
      store.resources.remove(placement);
    }
    store.resources.change(image!, { state, readsLeft: undefined });
    // The first upload made a reservation as well; clearing the journal keeps it out of the count
    // below.
    store.journal.length = 0;
    await upload(single);
    const reservations = store.requests.filter((request) => request === `POST /v1/${IMAGES}`);
    expect(reservations).toHaveLength(uploads);
    expect(images()).toEqual(names);
    expect(shown("en-US")).toEqual(["A red header"]);
  });
});

test("a picture that can't be uploaded leaves nothing in the library", async () => {
  store.failNext({ kind: "status", status: 403 }, { method: "PATCH" });
  await expect(upload()).rejects.toThrow("App Store Connect returned 403");
  // The other language's picture was on its way, and stays.
  expect(images()).toHaveLength(1);
  // Which language fails isn't fixed, so both pages are counted together: one picture in its two
  // places makes 2.
  expect([...shown("en-US"), ...shown("de-DE")]).toHaveLength(2);
});

test("a picture that the store refuses is told in its words, and goes", async () => {
  const description = "Images can't contain alpha channels.";
  store.problemOf = () => ({ code: "IMAGE_ALPHA_NOT_ALLOWED", description });
  await expect(upload()).rejects.toThrow(
    `App Store Connect could not process the image for Header, wide: ${description}`,
  );
  // Polled, because the removal of the refused pictures may still be going on when the upload
  // rejects.
  await expect.poll(images).toEqual([]);
});

test("a commit whose answer got lost is no failure", async () => {
  // The store has taken the commit although its answer is lost. Two images in the end show that
  // the picture wasn't uploaded a second time under a new entry.
  store.failNext({ kind: "dropAfter" }, { method: "PATCH" });
  expect(await upload()).toEqual({ placements: 4, unchanged: 0 });
  expect(images()).toHaveLength(2);
});
