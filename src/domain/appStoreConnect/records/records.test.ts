/*
 * Checks the store records at their edges: how answers are decoded and joined, which states allow
 * changes, and how values are worded or built into addresses. Most inputs are small literals in
 * the shape of the store's JSON or of a decoded record. It also covers two neighbours of the
 * records, the path of a screenshot set's parent and the check for usable credentials.
 */
import { expect, test } from "vitest";
import { inEnglish } from "#test/inEnglish.ts";
import { AppStoreConnectStatus } from "../AppStoreConnectStatus.ts";
import { ASCAppInfo } from "./ASCAppInfo.ts";
import { ASCAppScreenshotSetLinkage } from "./ASCAppScreenshotSet.ts";
import { ASCAppStoreVersion, ASCAppStoreVersionAttributes } from "./ASCAppStoreVersion.ts";
import { ASCAppWithVersions } from "./ASCAppWithVersions.ts";
import { ASCImageAsset, fileExtension } from "./ASCImageAsset.ts";
import { ASCLibraryImage } from "./ASCLibraryImage.ts";
import { ASCScreenshotSetParent } from "../ASCScreenshotSetParent.ts";
import { decodeList, decodeSingle } from "./responses.ts";

test("apps come with the versions that they refer to, in that order", () => {
  const apps = ASCAppWithVersions.decodeList({
    data: [
      {
        id: "1",
        attributes: { name: "Notes", bundleId: "com.example.notes", sku: null },
        relationships: {
          appStoreVersions: {
            data: ["b", "missing", "a", "build"].map((id) => ({ type: "appStoreVersions", id })),
          },
        },
      },
      { id: "2", attributes: { name: "Bare", bundleId: "com.example.bare" } },
    ],
    included: [
      { type: "appStoreVersions", id: "a", attributes: { versionString: "1", platform: "IOS" } },
      { type: "appStoreVersions", id: "b", attributes: { versionString: "2" } },
      { type: "builds", id: "build", attributes: { versionString: "3" } },
    ],
  });
  // "b" precedes "a" as in the references, though "included" has them the other way round.
  // "missing" has no included record, and "build" is dropped because its included type is
  // "builds", whatever the reference claims. The second app has no relationships at all.
  expect(apps.map(({ app, versions }) => [app.id, versions.map(({ id }) => id)])).toEqual([
    ["1", ["b", "a"]],
    ["2", []],
  ]);
  // Version "b" has no platform and adds nothing, so only that of "a" is left.
  expect(ASCAppWithVersions.platforms(apps[0]!)).toEqual(["IOS"]);
});

test("an answer that can't be read names the record and its key", () => {
  const versions = decodeList(ASCAppStoreVersion.decode);
  expect(() => versions({ data: [{ id: "1", attributes: {} }] })).toThrow(
    "ASCAppStoreVersion.Attributes.versionString: expected string",
  );
  expect(() => versions({})).toThrow("ASCListResponse.data: expected array");
  // The absent "data" reaches the record's decoder as null, so the error names ASCAppInfo and not
  // the answer around it.
  expect(() => decodeSingle(ASCAppInfo.decode)({})).toThrow("ASCAppInfo must be an object");
});

test.each([
  ["WAITING_FOR_REVIEW", true, false, "waiting for review"],
  ["REJECTED", true, true, "rejected"],
  ["READY_FOR_SALE", false, false, "ready for sale"],
  [undefined, false, false, "not editable"],
])("a version in state %s", (appStoreState, texts, screenshots, label) => {
  const version = { id: "1", attributes: { versionString: "1.0", appStoreState } };
  // WAITING_FOR_REVIEW is the row that tells the two checks apart: texts are open, screenshots
  // aren't.
  expect(ASCAppStoreVersion.isEditable(version)).toBe(texts);
  expect(ASCAppStoreVersion.isScreenshotUploadable(version)).toBe(screenshots);
  expect(inEnglish(ASCAppStoreVersionAttributes.displayState(version.attributes))).toBe(label);
});

test("a platform of a newer store is shown by its value", () => {
  const shown = (platform?: string) =>
    ASCAppStoreVersionAttributes.displayPlatform({ versionString: "1", platform });
  // MAC_OS is a known platform and gets its display name. WATCH_OS isn't, so it is lowercased,
  // split at the underscore and capitalised word by word.
  expect(["MAC_OS", "WATCH_OS", "", undefined].map(shown)).toEqual([
    "macOS",
    "Watch Os",
    undefined,
    undefined,
  ]);
});

test("of an app info's two states the newer field decides", () => {
  // The two fields contradict each other on purpose, so the result shows which one is used.
  const attributes = { state: "READY_FOR_SALE", appStoreState: "PREPARE_FOR_SUBMISSION" };
  expect(ASCAppInfo.isEditable({ id: "1", attributes })).toBe(false);
});

test("a set whose screenshots aren't told has no count, not zero", () => {
  const { decode } = ASCAppScreenshotSetLinkage;
  const attributes = { screenshotDisplayType: "APP_IPHONE_67" };
  // Without the relationship the count is unknown; an empty list, below, is a real count of 0.
  expect(decode({ attributes }).screenshotCount).toBeUndefined();
  const relationships = { appScreenshots: { data: [] } };
  expect(decode({ attributes, relationships }).screenshotCount).toBe(0);
});

test.each([
  ["https://x.test/{w}x{h}bb.{f}", undefined, "https://x.test/420x210bb.png"],
  ["https://x.test/{w}x{h}bb.{f}", "a/01.JPG", "https://x.test/420x210bb.JPG"],
  ["https://x.test/{w}x{h}{c}.{f}", undefined, undefined],
  ["ftp://x.test/{w}.png", undefined, undefined],
  ["/{w}.png", undefined, undefined],
])("the address of %s for %s is %s", (templateUrl, fileName, url) => {
  // With a limit of 420 the scale is 420 / 2000 = 0.21, so 2000 x 1000 becomes 420 x 210. The
  // format is "png" without a file name, and otherwise the extension with its case kept. The last
  // three templates fail on a leftover "{c}", a scheme other than http or https, and an address
  // that isn't absolute.
  const asset = { templateUrl, width: 2000, height: 1000 };
  expect(ASCImageAsset.resolvedUrl(asset, fileName, 420)).toBe(url);
  // An empty edge is refused before any scaling.
  expect(ASCImageAsset.resolvedUrl({ ...asset, width: 0 }, fileName)).toBeUndefined();
});

test("only a dot within a file's name starts its extension", () => {
  // "a.b/c" is cut to "c" first, so the folder's dot doesn't count. In ".png" the dot begins the
  // name, and "x.tar.gz" yields only what follows its last dot.
  expect(["a.b/c", ".png", "x.tar.gz", "plain"].map(fileExtension)).toEqual(["", "", "gz", ""]);
});

test("a library image tells its state in the store's words", () => {
  const image = (stateDetails: { code?: string; message?: string }[]) => ({
    id: "1",
    attributes: { stateDetails },
  });
  // The first detail gives its message, the second falls back to its code, and the empty one is
  // filtered out, so it leaves no stray space.
  const details = [{ message: "Too small." }, { code: "BAD_SIZE" }, {}];
  expect(ASCLibraryImage.stateMessage(image(details))).toBe("Too small. BAD_SIZE");
  expect(ASCLibraryImage.stateMessage(image([]))).toBeUndefined();
});

test("no id leads out of its place in an address", () => {
  const path = (id: string) =>
    ASCScreenshotSetParent.screenshotSetsPath(ASCScreenshotSetParent.versionLocalization(id));
  // Encoded slashes and question mark keep the whole id within one path segment.
  expect(path("a/../b?c")).toBe(
    "/v1/appStoreVersionLocalizations/a%2F..%2Fb%3Fc/appScreenshotSets",
  );
  // Percent-encoding leaves dots as they are, and a segment of just ".." would move up one level
  // in a URL, so this id has to be refused.
  expect(() => path("..")).toThrow('".." is no id of a store');
});

test("credentials count once each has its form; the demo needs none", () => {
  const demo = { issuerId: "", keyId: "", hasPrivateKey: false, isDemoMode: true };
  // The spaces around the issuer id are deliberate: they must not keep it from counting.
  const live = {
    issuerId: " 57246542-96fe-1a63-e053-0824d011072a ",
    keyId: "2X9R4HXF34",
    hasPrivateKey: true,
    isDemoMode: false,
  };
  const { isConfigured } = AppStoreConnectStatus;
  expect(isConfigured(demo)).toBe(true);
  expect(isConfigured(live)).toBe(true);
  // Only the letter case differs from the accepted key id.
  expect(isConfigured({ ...live, keyId: "2x9r4hxf34" })).toBe(false);
  expect(isConfigured({ ...live, hasPrivateKey: false })).toBe(false);
});
