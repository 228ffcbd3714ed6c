/*
 * Pins down how shapes are shown in a language and how edits are split between the base shape and
 * that language's entry. Most cases build a small state with base "en" and entries for "de",
 * resolve or write through LocaleService, and compare the outcome. Where identity matters they use
 * toBe, since callers take the same record to mean that nothing changed. The edit cases resolve
 * first and split afterwards, because the split receives a whole shown shape and has to work out
 * what differs.
 */
import { describe, expect, it } from "vitest";
import { makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { UNKNOWN_KEYS } from "../core/json.ts";
import type { LocaleState, ShapeLocaleOverride } from "../document/LocaleState.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { ImageCrop } from "../document/shapes/ImageCrop.ts";
import { LocaleOverrideField } from "./overrides/LocaleOverrideField.ts";
import { LocaleService } from "./LocaleService.ts";

const headline = makeShape({ id: "headline", type: "text", text: "Hello", richText: "runs" });
/**
 * With a translationKey its words are looked up under "shared", while headline, which has none,
 * finds both words and style under its own id.
 */
const member = { ...headline, id: "member", translationKey: "shared" };

function german(entries: Readonly<Record<string, ShapeLocaleOverride>>): LocaleState {
  return makeLocaleState(["en", "de"], { de: entries }, "de");
}

describe("showing a shape in a language", () => {
  it("gives the same records for as long as nothing changes", () => {
    const state = german({ headline: { text: "Hallo" } });
    const row = makeRow({ shapes: [headline, makeShape({ id: "other" })] });
    const shown = LocaleService.resolveRow(row, "de", state);
    expect(LocaleService.resolveRow(row, "de", state).shapes).toEqual(shown.shapes);
    // Mapping a row builds a new array on each call, so the lists above are merely equal. The
    // record inside comes from the cache that resolveShape reads too, hence the stricter check.
    expect(LocaleService.resolveShape(headline, "de", state)).toBe(shown.shapes[0]);
    expect(shown.shapes[1]).toBe(row.shapes[1]);
    expect(LocaleService.resolveRow(row, "en", state)).toBe(row);

    // The write yields new entries for "de", so the cached result no longer matches and the
    // override is applied afresh to the same base shape.
    const rewritten = LocaleService.setTextOverride(state, "de", "headline", "Servus");
    expect(LocaleService.resolveShape(headline, "de", rewritten).text).toBe("Servus");
  });

  // Formatting belongs to the words it was made for: a translation without richText drops the
  // base's runs instead of laying them over other words. An entry that sets neither leaves both
  // alone.
  it.each([
    { entry: { text: "Hallo" }, shown: { text: "Hallo", richText: undefined } },
    { entry: { text: "Hallo", richText: "de" }, shown: { text: "Hallo", richText: "de" } },
    { entry: { clearsRichText: true }, shown: { text: "Hello", richText: undefined } },
    { entry: { fontSize: 20 }, shown: { text: "Hello", richText: "runs", fontSize: 20 } },
  ])("lays $entry over a formatted text", ({ entry, shown }) => {
    const state = german({ headline: entry });
    expect(LocaleService.resolveShape(headline, "de", state)).toMatchObject(shown);
  });

  // Each entry also holds a decoy: the fontSize 10 under the text key and the words under the id
  // must both be ignored.
  it("reads a shared text under its own key and the style under the shape's id", () => {
    const state = german({
      shared: { text: "Hallo", fontSize: 10 },
      member: { text: "unseen", fontSize: 20 },
    });
    const shown = { text: "Hallo", fontSize: 20 };
    expect(LocaleService.resolveShape(member, "de", state)).toMatchObject(shown);
    expect(LocaleService.mergedOverride(member, "de", state)).toEqual(shown);
  });

  it("takes an identity crop for none, and a picture by the shape's type", () => {
    const crop = { scale: 2, offsetX: 0, offsetY: 0 };
    const photo = makeShape({ id: "photo", type: "image", imageFileName: "a", imageCrop: crop });
    const phone = makeShape({ id: "phone", type: "device", screenshotFileName: "a" });
    const state = german({
      photo: { imageCrop: ImageCrop.identity, overrideImageFileName: "b" },
      phone: { overrideImageFileName: "b" },
    });
    const shownPhoto = LocaleService.resolveShape(photo, "de", state);
    expect(shownPhoto).toMatchObject({ imageFileName: "b", imageCrop: undefined });
    const shownPhone = LocaleService.resolveShape(phone, "de", state);
    expect(shownPhone).toMatchObject({ screenshotFileName: "b" });
  });

  it("tells which rows and shapes a language changes", () => {
    const row = makeRow({ shapes: [headline, member, makeShape({ id: "plain" })] });
    const state = german({ shared: { text: "Hallo" } });
    expect(LocaleService.overriddenShapeIds(row, "de", state)).toEqual(["member"]);
    expect(LocaleService.rowIsLocaleNeutral(row, "de", state)).toBe(false);
    expect(LocaleService.rowIsLocaleNeutral(row, "en", state)).toBe(true);
    const hidden = { ...row, hiddenShapeTypes: ["text" as const] };
    expect(LocaleService.rowIsLocaleNeutral(hidden, "de", state)).toBe(true);
    // There are no entries here, yet the text shape differs: drawing derives a text's language
    // from both codes, and "tr" with "en" gives another result than "tr" alone. With texts hidden,
    // the remaining shape is the same record in both.
    const turkish = makeLocaleState(["tr", "en"]);
    expect(LocaleService.rowIsLocaleNeutral(row, "en", turkish)).toBe(false);
    expect(LocaleService.rowIsLocaleNeutral(hidden, "en", turkish)).toBe(true);
  });
});

describe("an edit made while a translation shows", () => {
  function edit(
    base: CanvasShapeModel,
    state: LocaleState,
    fields: Partial<CanvasShapeModel>,
  ): { readonly shape: CanvasShapeModel; readonly state: LocaleState } {
    // The fields go on top of the shown shape, not the base, so translations already in place
    // reach the split as unchanged values.
    const shown = LocaleService.resolveShape(base, "de", state);
    return LocaleService.splitUpdate(base, { ...shown, ...fields }, state);
  }

  it("keeps for the language what it can change, and for the base the rest", () => {
    const own = { x: 10, width: 150, text: "Hallo" };
    const { shape, state } = edit(member, german({}), { ...own, rotation: 30 });
    expect(shape).toEqual({ ...member, rotation: 30 });
    // Positions and sizes are stored as differences from the base: x 10 over 0 gives offsetX 10,
    // and width 150 over 100 gives offsetWidth 50. Rotation has no place in an entry, so it went
    // to the base.
    expect(state.overrides["de"]).toEqual({
      shared: { text: "Hallo" },
      member: { offsetX: 10, offsetWidth: 50 },
    });
    expect(LocaleService.resolveShape(shape, "de", state)).toMatchObject(own);
  });

  it("leaves nothing behind when it is taken back", () => {
    const moved = edit(headline, german({}), { x: 10 });
    expect(moved.shape).toBe(headline);
    const back = edit(headline, moved.state, { x: 0 });
    // An offset back at 0 empties the entry, and the record for "de" goes with it rather than
    // staying behind as an empty object.
    expect(back.state.overrides).toEqual({});
  });

  // A missing field in an entry means that the base's value shows, so a cleared style has to be
  // stored as an explicit value. In the last row that value, 700, equals the base's, and nothing
  // needs storing.
  it.each([
    [{ fontName: "Inter" }, { fontName: "" }],
    [{ fontSize: 40 }, { fontSize: 72 }],
    [{ fontWeight: 400 }, { fontWeight: 700 }],
    [{ textAlign: "left" as const }, { textAlign: "center" }],
    [{ italic: true }, { italic: false }],
    [{ lineSpacing: 10 }, { lineSpacing: 0 }],
    [{ lineHeightMultiple: 2 }, { lineHeightMultiple: 1 }],
    [{ fontWeight: 700 }, undefined],
  ])("stores a cleared %o as what draws alike: %o", (style, stored) => {
    const base = { ...headline, ...style };
    const cleared = Object.fromEntries(Object.keys(style).map((key) => [key, undefined]));
    expect(edit(base, german({}), cleared).state.overrides["de"]?.["headline"]).toEqual(stored);
  });

  it("carries the keys of newer builds along", () => {
    // The edit rewrites offsetX from 5 to 10, and the unknown keys have to be carried over from
    // the old entry or they would be lost with it.
    const entry = { offsetX: 5, [UNKNOWN_KEYS]: { future: 1 } };
    const { state } = edit(headline, german({ headline: entry }), { x: 10 });
    expect(state.overrides["de"]?.["headline"]?.[UNKNOWN_KEYS]).toEqual({ future: 1 });
  });
});

// An offset set by the user is corrected against the base's move: 300 + 30 is 330, and so is 310 +
// 20. Offsets equal to those in autoFit stay as they are, so the shape moves along. Once they
// differ, the place is held: 400 - 7 and 405 - 12 both give 393, and the height goes from 50 extra
// to 30.
it.each([
  { entry: { offsetX: 30 }, kept: { offsetX: 20 }, why: "stays where the language put it" },
  { entry: { offsetX: 10 }, kept: undefined, why: "meets the base" },
  { entry: { fontSize: 9 }, kept: { fontSize: 9 }, why: "follows the base" },
  {
    entry: { offsetY: -4, offsetHeight: 8, autoFit: { offsetY: -4, addedHeight: 8 } },
    kept: { offsetY: -4, offsetHeight: 8, autoFit: { offsetY: -4, addedHeight: 8 } },
    why: "follows the base from where a fit put it",
  },
  {
    entry: { offsetY: -7, offsetHeight: 50, autoFit: { offsetY: -4, addedHeight: 8 } },
    kept: { offsetY: -12, offsetHeight: 30, autoFit: { offsetY: -4, addedHeight: 8 } },
    why: "stays where the user moved it after a fit",
  },
])("a base shape moves by 10, 5 and grows by 20: $entry $why", ({ entry, kept }) => {
  const state = german({ headline: entry });
  const base = { ...headline, x: 300, y: 400 };
  const edited = { ...base, x: 310, y: 405, height: base.height + 20 };
  // Passing "en" makes this an edit of the base, although the entries being corrected belong to
  // "de".
  const split = LocaleService.splitUpdate(base, edited, state, "en");
  expect(split.state.overrides["de"]?.["headline"]).toEqual(kept);
});

describe("writing translations", () => {
  it("gives back the very same state when nothing changes", () => {
    const state = german({ headline: { text: "Hallo" }, member: { offsetX: 1 } });
    expect(LocaleService.setTextOverride(state, "de", "headline", "Hallo")).toBe(state);
    expect(LocaleService.setTextOverride(state, "de", "unknown", "")).toBe(state);
    // The entry passed in is a new object with equal content, so the comparison goes by value and
    // not by reference.
    expect(LocaleService.setShapeOverride(state, "de", "member", { offsetX: 1 })).toBe(state);
    expect(LocaleService.keepingOverrideKeys(state, () => true)).toBe(state);
  });

  // Linking shapes to a shared string relies on this: the words move to the common key, while the
  // style must stay under the shape's id.
  it("moves texts to another key and leaves the style behind", () => {
    const state = german({ headline: { text: "Hallo", richText: "de", fontSize: 9 } });
    const moved = LocaleService.moveTextOverrides(state, "headline", "shared");
    expect(moved.overrides["de"]).toEqual({
      headline: { fontSize: 9 },
      shared: { text: "Hallo", richText: "de" },
    });
  });

  // An empty text still counts, since it replaces the base's words with nothing. A false flag, a
  // remembered fit or unknown keys alone change nothing that is shown.
  it.each([
    [{ clearsRichText: true }, false],
    [{ text: "" }, false],
    [{ clearsRichText: false }, true],
    [{ autoFit: { offsetY: 0, addedHeight: 3 } }, true],
    [{ [UNKNOWN_KEYS]: { future: 1 } }, true],
  ])("takes the entry %o for empty: %s", (entry, isEmpty) => {
    expect(LocaleService.isEmptyOverride(entry)).toBe(isEmpty);
  });

  it("takes a fit back but not what the user set on top of it", () => {
    const autoFit = { offsetY: -10, addedHeight: 20, fontSize: 50 };
    const fitted = { text: "Hallo", offsetY: -7, offsetHeight: 20, fontSize: 50, autoFit };
    // The fit's share is subtracted: -7 less -10 leaves 3, and 20 less 20 leaves no height offset.
    // The font size equals the fit's and goes too, whereas 48 below differs from 50 and so counts
    // as the user's.
    expect(LocaleService.removingAutoFit(fitted)).toEqual({ text: "Hallo", offsetY: 3 });
    const resized = { ...fitted, fontSize: 48 };
    expect(LocaleService.removingAutoFit(resized)).toMatchObject({ fontSize: 48 });
  });
});

it("names overridden fields in one order, plain and formatted text as one", () => {
  const fields = LocaleOverrideField.fieldsOf({
    clearsRichText: true,
    fontSize: 1,
    offsetHeight: 1,
  });
  expect(LocaleOverrideField.overriddenHelp(fields, "German")).toBe(
    "Overridden for German: Height, Text, and Size",
  );
  const autoFit = { offsetY: 0, addedHeight: 0 };
  const entry = { text: "a", richText: "b", fontSize: 1, autoFit };
  // Clearing the text takes its formatting along, which the catalog import needs before it writes
  // new words. Size and fit stay.
  expect(LocaleOverrideField.clear("text", entry)).toEqual({ fontSize: 1, autoFit });
});
