/*
 * Checks how the project's rows become plans for a destination: which rows start on, which display
 * type each gets, what survives when plans are built again, and which targets are finally
 * uploaded. Some tests call the row rules directly and others go through a whole destination.
 * Rebuilding is tested by passing altered plans back in as the previous ones.
 */
import { expect, test } from "vitest";
import {
  makeDestination,
  makeLocalizations,
  makeSizedRow,
  makeVersion,
} from "#test/appStoreConnect.ts";
import { makeLocaleState } from "#test/documents.ts";
import { inEnglish } from "#test/inEnglish.ts";
import type { ASCDisplayType } from "../ASCDisplayType.ts";
import { ASCRowPlans } from "./ASCRowPlans.ts";

const PHONE: readonly [number, number] = [1320, 2868];
const MAC: readonly [number, number] = [2880, 1800];

test("the first row of a place is on, and a plain one before a variant", () => {
  const rows = [
    makeSizedRow("Phone — dark", ...PHONE),
    makeSizedRow("Phone", ...PHONE),
    makeSizedRow("Smaller phone", 1290, 2796),
    makeSizedRow("Tablet", 2064, 2752),
    makeSizedRow("Pixel", 1242, 2688),
    makeSizedRow("Mac", ...MAC),
    makeSizedRow("Left out", 750, 1334, { excludeFromAppStoreConnect: true }),
  ];
  const { rowPlans } = makeDestination(rows);
  // Of the four rows at phone sizes only one starts on, and the plain name wins although the dark
  // variant comes first.
  expect(rowPlans.filter(({ isEnabled }) => isEnabled).map(({ id }) => id)).toEqual([
    "Phone",
    "Tablet",
  ]);
  expect(rowPlans.map(({ id }) => id)).not.toContain("Left out");
  // The size is recognised as a Mac's, but an iOS version can't take it, so the plan stays with no
  // selected type.
  expect(rowPlans.at(-1)).toMatchObject({
    detectedAssetType: "APP_DESKTOP",
    selectedAssetType: undefined,
  });
});

test("rows named for a product page are on for that page only", () => {
  const displayType: ASCDisplayType = "APP_IPHONE_69";
  const rows = ["Screens", "Screens — Winter"].map((label) => ({ id: label, label, displayType }));
  const enabled = (page?: string) => [
    ...ASCRowPlans.defaultEnabledRowIds(rows, page, ["Winter", "Summer"]),
  ];
  // Page names are matched with their case, so winter doesn't find the Winter row. A page without
  // a row of its own, such as Summer, gets the general one, as does a version.
  expect([enabled("winter"), enabled("Winter"), enabled("Summer"), enabled()]).toEqual([
    ["Screens"],
    ["Screens — Winter"],
    ["Screens"],
    ["Screens"],
  ]);
});

test("a version leaves out the rows that are named for product pages", () => {
  const rows = [makeSizedRow("Screens — Winter", ...PHONE), makeSizedRow("Tablet", 2064, 2752)];
  // The known pages are given but none is the destination. The Winter row therefore stays off,
  // even though no other row fills the phone's place.
  const page = { allNames: ["Winter"] };
  const plans = ASCRowPlans.build(rows, makeLocaleState(["en"]), makeVersion(), [], { page });
  expect(plans.map(({ isEnabled }) => isEnabled)).toEqual([false, true]);
});

test("one picture for header and search leaves no place for another", () => {
  const types = ["CREATIVE_HEADER_AND_SEARCH", "CREATIVE_PRODUCT_PAGE_HEADER"] as const;
  const rows = types.map((displayType) => ({ id: displayType, label: "", displayType }));
  // The combined picture takes both the header and the search place, so the header row after it
  // finds its place filled.
  expect([...ASCRowPlans.defaultEnabledRowIds(rows)]).toEqual(["CREATIVE_HEADER_AND_SEARCH"]);
});

test("a plan made anew keeps what the user chose", () => {
  const rows = [makeSizedRow("Phone", ...PHONE)];
  const state = makeLocaleState(["en", "de", "fr"]);
  // The default for `previous` is read when `build` is called, so `first` may be declared below
  // but must be set before the first call.
  const build = (locales: readonly string[], previous = first) =>
    ASCRowPlans.build(rows, state, makeVersion(), makeLocalizations(locales), { previous })[0]!;
  // The store has only en-US at this point, so German and French have no localization to go to.
  const [first] = [ASCRowPlans.build(rows, state, makeVersion(), makeLocalizations(["en-US"]))];
  const [english, ...others] = build(["en-US", "en-GB", "de-DE"]).localeTargets;
  // These are the choices to keep: the row off, another type picked, English narrowed to en-GB and
  // German off. French is untouched, and still has no candidate.
  const chosen = {
    ...first[0]!,
    isEnabled: false,
    selectionOverride: "APP_IPHONE_65" as const,
    localeTargets: [
      { ...english!, selectedASCLocalizationIds: new Set(["en-GB"]) },
      { ...others[0]!, isEnabled: false },
      others[1]!,
    ],
  };

  // French was off only for want of a localization, so it turns on when fr-FR appears, while
  // German stays off as chosen.
  const again = build(["en-US", "en-GB", "de-DE", "fr-FR"], [chosen]);
  expect(again).toMatchObject({ isEnabled: false, selectedAssetType: "APP_IPHONE_65" });
  const targets = again.localeTargets.map((target) => [
    target.appLocaleCode,
    target.isEnabled,
    ...target.selectedASCLocalizationIds,
  ]);
  expect(targets).toEqual([
    ["en", true, "en-GB"],
    ["de", false, "de-DE"],
    // It had nowhere to go before.
    ["fr", true, "fr-FR"],
  ]);
  // The chosen en-GB is gone from the store, so the selection moves to en-US and isn't left empty.
  const withoutChosen = build(["en-US"], [chosen]).localeTargets[0]!;
  expect([...withoutChosen.selectedASCLocalizationIds]).toEqual(["en-US"]);
});

test("a pick that the platform refuses gives way to the row's size", () => {
  const rows = [makeSizedRow("Phone", ...PHONE)];
  // A Mac type is planted as the user's pick on a plan for iOS. Building again must clear the pick
  // itself, not just the selected type.
  const previous = makeDestination(rows).rowPlans.map((plan) => ({
    ...plan,
    selectionOverride: "APP_DESKTOP" as const,
    selectedAssetType: "APP_DESKTOP" as const,
  }));
  const state = makeLocaleState(["en"]);
  const [plan] = ASCRowPlans.build(rows, state, makeVersion(), [], { previous });
  expect(plan).toMatchObject({
    selectionOverride: undefined,
    selectedAssetType: "APP_IPHONE_69",
  });
});

test("only the demo gives a type to a row of no store's size", () => {
  const rows = [makeSizedRow("Odd", 100, 100)];
  const version = makeVersion({ platform: "MAC_OS" });
  const typeIn = (isDemoMode: boolean) =>
    makeDestination(rows, { version, isDemoMode }).rowPlans[0]?.selectedAssetType;
  // No store size fits 100×100, so outside the demo the row has no type and can't be sent.
  expect([typeIn(false), typeIn(true)]).toEqual([undefined, "APP_DESKTOP"]);
});

test("what is uploaded names the project's languages and the store's", () => {
  const rows = [makeSizedRow("", ...PHONE), makeSizedRow("Off", ...PHONE)];
  // The second row shares the first one's place and starts off, so it yields no target. Japanese
  // has no localization in the store and is missing from the result.
  const destination = makeDestination(rows, { codes: ["en", "ja"], locales: ["en-GB", "en-US"] });
  // A blank row name is shown as Row. Each localization carries the store's code as its label and
  // the project's code beside it, so en appears twice.
  expect(inEnglish(ASCRowPlans.targets([destination]))).toMatchObject([
    {
      versionLabel: "iOS · Version 2.1",
      rowLabel: "Row",
      displayType: "APP_IPHONE_69",
      localizations: [
        { id: "en-GB", label: "en-GB", localeCode: "en" },
        { id: "en-US", label: "en-US", localeCode: "en" },
      ],
    },
  ]);
  // The store's only language matches none in the project, and a row with nowhere to go is
  // dropped, not listed with no localizations.
  expect(ASCRowPlans.targets([makeDestination(rows, { locales: ["fr-FR"] })])).toEqual([]);
});
