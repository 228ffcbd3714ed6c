import { expect, test } from "vitest";
import { makeDestination, makeSizedRow, makeVersion } from "#test/appStoreConnect.ts";
import { ASCCustomProductPageDestination } from "./ASCCustomProductPageDestination.ts";
import { ASCDestinationChoices } from "./ASCDestinationChoices.ts";
import { ASCVersionNumber } from "./ASCVersionNumber.ts";

const rows = [makeSizedRow("A", 1320, 2868), makeSizedRow("B", 2064, 2752)];

// Parts count as whole numbers, so 1.09 is followed by 1.10. Four parts, letters, a sign or an
// empty string give nothing, and neither does 9007199254740992, which is past the largest integer
// that a number holds exactly.
test.each([
  ["4.14", "4.15"],
  ["1.2.3", "1.2.4"],
  ["4", "5"],
  ["1.09", "1.10"],
  ["1.2.3.4", undefined],
  ["1.0b1", undefined],
  ["", undefined],
  ["-1", undefined],
  ["1.9007199254740992", undefined],
])("after version %s comes %s", (version, next) => {
  expect(ASCVersionNumber.next(version)).toBe(next);
});

test("a platform whose version is locked gets the next number", () => {
  const versions = [
    makeVersion({ versionString: "4.9", appStoreState: "READY_FOR_SALE" }, "a"),
    makeVersion({ versionString: "4.10", appStoreState: "IN_REVIEW" }, "b"),
    makeVersion({ versionString: "beta", platform: "MAC_OS" }, "c"),
  ];
  const { platformsAwaitingVersion, suggestedVersion } = ASCDestinationChoices;
  expect(platformsAwaitingVersion(versions, "screenshots")).toEqual(["IOS"]);
  expect(platformsAwaitingVersion(versions, "metadata")).toEqual([]);
  // By number 4.10 is above 4.9, though as text it would sort below, so the next is 4.11.
  expect(suggestedVersion(versions, "IOS")).toBe("4.11");
  expect(suggestedVersion(versions, "MAC_OS")).toBeUndefined();
  expect(suggestedVersion(versions, "TV_OS")).toBeUndefined();
});

test("each language that the store lacks is offered once", () => {
  const options = { codes: ["fr", "en", "en-US", "uz", "de"], locales: ["de-DE"] };
  const destination = makeDestination(rows, options);
  const { missingLocales } = ASCDestinationChoices;
  // Both en and en-US stand for the store's en-US, and the first one claims it. The store already
  // has de-DE, and uz has no App Store language.
  expect(missingLocales(destination)).toEqual([
    { projectCode: "fr", storeCode: "fr-FR" },
    { projectCode: "en", storeCode: "en-US" },
  ]);
  // Neither a treatment nor a version in review can take new languages, whatever is missing.
  expect(missingLocales({ ...destination, parentKind: "treatmentLocalization" })).toEqual([]);
  const version = makeVersion({ appStoreState: "IN_REVIEW" });
  expect(missingLocales(makeDestination(rows, { ...options, version }))).toEqual([]);
});

test("a new language borrows the texts of the base language", () => {
  const localizations = [
    { id: "1", attributes: { locale: "en-US", description: "American" } },
    { id: "2", attributes: { locale: "en-GB", description: "British", keywords: "" } },
  ];
  const destination = { ...makeDestination(rows), localizations };
  // For plain en the British texts are chosen although en-US is listed first. The empty keywords
  // are left out, not copied as an empty string.
  expect(ASCDestinationChoices.fallbackCopy(destination, "en")).toEqual({
    description: "British",
  });
  expect(ASCDestinationChoices.fallbackCopy(destination, "fr")).toEqual({});
});

test("a custom product page is planned as an iOS version", () => {
  const destination = {
    page: { id: "page", attributes: { name: "Winter" } },
    version: { id: "3", attributes: { state: "REJECTED" } },
  };
  expect(ASCCustomProductPageDestination.planningVersion(destination)).toEqual({
    id: "3",
    attributes: { versionString: "", appStoreState: "REJECTED", platform: "IOS" },
  });
});
