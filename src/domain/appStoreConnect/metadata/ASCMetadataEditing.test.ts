/*
 * Checks how drafts of a listing's texts are built, ordered, merged and saved. The helpers make
 * drafts, type into them and save them to a fake store that records what it accepts. A draft keeps
 * the store's texts in `original` beside the edited ones, and the difference between the two is
 * what a save sends. Saving works from a snapshot but reports through edit functions applied to
 * the live drafts, so many tests look at both the writes and the live result.
 */
import { describe, expect, test } from "vitest";
import { StringMap } from "#domain/core/StringMap.ts";
import { APP_STORE_CONNECT, StoreCallError } from "#domain/store/StoreCallError.ts";
import { inEnglish } from "#test/inEnglish.ts";
import type { ASCChanges } from "./ASCMetadataApi.ts";
import { ASCMetadataEditing } from "./ASCMetadataEditing.ts";
import type { ASCMetadataEdits } from "./ASCMetadataEdits.ts";

/**
 * One visible character made of two code points, or four UTF-16 units. Added to 29 letters it must
 * give 30, so the limit can't be checked with `length`.
 */
const FLAG = "🇩🇪";

/**
 * Every version language gets the same texts. The app info exists in en-US alone, whatever
 * languages are passed.
 */
function edits(locales: readonly string[], texts: Record<string, string> = {}): ASCMetadataEdits {
  return ASCMetadataEditing.build(
    [{ id: "v1", attributes: { versionString: "1.0", copyright: "2025 Us" } }],
    StringMap.from([
      ["v1", locales.map((locale) => ({ id: `v1-${locale}`, attributes: { locale, ...texts } }))],
    ]),
    [{ id: "info-en", attributes: { locale: "en-US", name: "Notes", privacyPolicyText: "Kept" } }],
  );
}

function typed(
  before: ASCMetadataEdits,
  locale: string,
  texts: Record<string, string>,
): ASCMetadataEdits {
  // `original` stays as it was, which is what makes the typed text count as a change.
  return {
    ...before,
    versions: before.versions.map((draft) =>
      draft.locale === locale ? { ...draft, ...texts } : draft,
    ),
  };
}

/** The store, which takes every write but those for which `refuse` has a failure. */
function store(refuse: (id: string, changes: ASCChanges) => string | undefined = () => undefined) {
  const written: [string, ASCChanges][] = [];
  const write = async (id: string, changes: ASCChanges) => {
    const message = refuse(id, changes);
    // A refusal throws before the write is recorded, so `written` holds just what the store took.
    // The 409 turns up again in the expected error texts.
    if (message !== undefined) {
      throw new StoreCallError({ kind: "http", status: 409, message }, APP_STORE_CONNECT);
    }
    written.push([id, changes]);
  };
  // All three kinds of write share one function and are told apart by id: "v1-en-US", "info-en" or
  // "v1".
  const api = {
    updateVersionLocalization: write,
    updateAppInfoLocalization: write,
    updateAppStoreVersion: write,
  };
  return { api, written };
}

async function save(snapshot: ASCMetadataEdits, { api }: ReturnType<typeof store>) {
  // Stands for the editor's state. Each edit is applied to the latest value, not to the snapshot,
  // as the app must do to keep what was typed during a save.
  let live = snapshot;
  const saved = await ASCMetadataEditing.save(snapshot, api, (edit) => {
    live = edit(live);
  });
  return { saved, live };
}

describe("limits", () => {
  // 30 characters fit a subtitle and 31 don't. The last row shows that a privacy policy URL of
  // 9000 characters isn't held back.
  test.each([
    ["subtitle", "x".repeat(30), true],
    ["subtitle", "x".repeat(31), false],
    ["subtitle", "x".repeat(29) + FLAG, true],
    ["privacyPolicyUrl", "x".repeat(9000), true],
  ])("%s", (field, text, within) => {
    const before = edits(["en-US"]);
    const appInfos = before.appInfos.map((draft) => ({ ...draft, [field]: text }));
    expect(ASCMetadataEditing.tooLong({ ...before, appInfos }) === undefined).toBe(within);
  });

  test("a text that was too long before counts once it is edited", async () => {
    // `edits` puts the 120 characters into the store's text too, so the draft is unchanged and
    // isn't reported.
    const before = edits(["en-US"], { keywords: "x".repeat(120) });
    expect(ASCMetadataEditing.tooLong(before)).toBeUndefined();
    // Shorter than before but still over the limit. As an edited text it now stops the save.
    const after = typed(before, "en-US", { keywords: "x".repeat(119) });
    const target = store();
    await expect(save(after, target)).rejects.toThrow(
      "exceed App Store Connect's character limits: en-US",
    );
    // The check comes before the first write, so a text that is too long leaves nothing half
    // saved.
    expect(target.written).toEqual([]);
  });
});

// The base language leads and the others follow in alphabetical order. "EN-gb" matches whatever
// its case, "en" takes the first English one, and "ja" matches none, so the order stays purely
// alphabetical.
test.each([
  ["en", "en-AU en-GB en-US fr-FR"],
  ["fr", "fr-FR en-AU en-GB en-US"],
  ["EN-gb", "en-GB en-AU en-US fr-FR"],
  ["ja", "en-AU en-GB en-US fr-FR"],
])("with the base %s the languages are %s", (base, expected) => {
  // en-US isn't among these: it comes from the app info, so the result joins the languages of both
  // kinds of text.
  const drafts = edits(["fr-FR", "en-GB", "en-AU"]);
  expect(ASCMetadataEditing.locales(drafts, "v1", base).join(" ")).toBe(expected);
});

test("languages that the store has got since come in beside what is being typed", () => {
  const before = typed(edits(["en-US"]), "en-US", { keywords: "typed" });
  const stored = edits(["en-US", "de-DE"]);
  // Gives the app info a second language as well, since versions and app infos are merged
  // separately.
  const info = { ...stored.appInfos[0]!, id: "info-de", locale: "de-DE" };
  const { versions, appInfos } = ASCMetadataEditing.addingLocales(before, {
    ...stored,
    appInfos: [...stored.appInfos, info],
  });
  // The typed keywords win over the stored draft of the same language. The new language has no
  // keywords in the store, which a draft shows as an empty text.
  expect(versions.map(({ locale, keywords }) => [locale, keywords])).toEqual([
    ["en-US", "typed"],
    ["de-DE", ""],
  ]);
  expect(appInfos.map(({ locale }) => locale)).toEqual(["en-US", "de-DE"]);
});

test("only English release notes are copied to the other languages", () => {
  const before = edits(["de-DE", "en-GB"]);
  const copied = (locale: string, whatsNew: string) => {
    const after = typed(before, locale, { whatsNew });
    const source = after.versions.find((draft) => draft.locale === locale)!;
    return ASCMetadataEditing.copyWhatsNew(after, source).versions.map((draft) => draft.whatsNew);
  };
  // The results follow the order of the drafts, de-DE before en-GB. Blank notes aren't copied, so
  // they can't wipe out another language's text, and German ones stay where they were typed.
  expect(copied("en-GB", "Faster")).toEqual(["Faster", "Faster"]);
  expect(copied("en-GB", "  ")).toEqual(["", "  "]);
  expect(copied("de-DE", "Schneller")).toEqual(["Schneller", ""]);
});

describe("saving", () => {
  test("sends what changed, and nothing is left to save", async () => {
    const before = typed(edits(["de-DE", "en-US"]), "de-DE", { description: "Neu", keywords: "a" });
    const target = store();
    const { saved, live } = await save(
      {
        ...before,
        appInfos: before.appInfos.map((draft) => ({ ...draft, subtitle: "Fast" })),
        copyrights: StringMap.from([["v1", "2026 Us"]]),
      },
      target,
    );
    expect(target.written).toEqual([
      ["v1-de-DE", { description: "Neu", keywords: "a" }],
      ["info-en", { subtitle: "Fast" }],
      ["v1", { copyright: "2026 Us" }],
    ]);
    expect(inEnglish(saved)).toEqual({ fields: 4, locales: 2, versions: 1, errors: [] });
    expect(ASCMetadataEditing.hasChanges(live)).toBe(false);
    // This text can't be edited here, but it belongs to the store's record, so updating `original`
    // after a save must not drop it.
    expect(live.appInfos[0]!.original.privacyPolicyText).toBe("Kept");
  });

  test("what is typed meanwhile stays unsaved", async () => {
    let live = typed(edits(["en-US"]), "en-US", { description: "One" });
    const { api } = store();
    // Not awaited yet, so the next line can type while the save of "One" is under way.
    const running = ASCMetadataEditing.save(live, api, (edit) => {
      live = edit(live);
    });
    live = typed(live, "en-US", { description: "Two" });
    await running;
    // The save moves just `original` to what was sent. Had it replaced the draft as well, "Two"
    // would be lost; as it is, "Two" differs from "One" and still counts as unsaved.
    expect(live.versions[0]).toMatchObject({
      description: "Two",
      original: { description: "One" },
    });
  });

  test("release notes that the store refuses are left out, and that is told", async () => {
    // Refuses any write that contains release notes, so the keywords can get through only if they
    // are sent again without them.
    const target = store((_, changes) =>
      "whatsNew" in changes ? "whatsNew can't be edited at this time" : undefined,
    );
    const before = typed(edits(["de-DE", "en-US"]), "en-US", { whatsNew: "New", keywords: "a" });
    const { saved, live } = await save(typed(before, "de-DE", { whatsNew: "Neu" }), target);
    // German had nothing but release notes to send, so no write is left for it.
    expect(target.written).toEqual([["v1-en-US", { keywords: "a" }]]);
    expect(inEnglish(saved)).toEqual({
      fields: 1,
      locales: 1,
      versions: 1,
      errors: [],
      notice: expect.stringContaining("no What's New text for the first version"),
    });
    // The refused notes no longer count as changes; otherwise each later save would send them
    // again and be refused.
    expect(ASCMetadataEditing.hasChanges(live)).toBe(false);
  });

  test("release notes that other words would mend stay to be saved", async () => {
    // Names the same field as the refusal above but objects to its content, which the user can
    // correct. It must therefore be an error and not a notice.
    const message = "An attribute value is invalid: 'whatsNew' can't contain 🎉";
    const target = store((_, changes) => ("whatsNew" in changes ? message : undefined));
    const before = typed(edits(["en-US"]), "en-US", { whatsNew: "New 🎉", keywords: "a" });
    const { saved, live } = await save(before, target);
    expect(inEnglish(saved)).toMatchObject({
      fields: 1,
      errors: [`App Store Connect returned 409: ${message}`],
      notice: undefined,
    });
    // The keywords are stored but `whatsNew` is still missing from `original`, so the draft keeps
    // its release notes as an unsaved change.
    expect(live.versions[0]!.original).toEqual({ locale: "en-US", keywords: "a" });
  });

  test("a refused write is reported, and the others go on", async () => {
    const target = store((id) => (id === "v1-de-DE" ? "Locked" : undefined));
    const before = typed(edits(["de-DE", "en-US"]), "de-DE", { description: "Neu" });
    const { saved, live } = await save(typed(before, "en-US", { description: "New" }), target);
    expect(inEnglish(saved)).toEqual({
      fields: 1,
      locales: 1,
      versions: 1,
      errors: ["App Store Connect returned 409: Locked"],
    });
    // The refused German text leaves its `original` untouched and can be saved again, while the
    // English one is settled.
    expect(live.versions.map(({ original }) => original.description)).toEqual([undefined, "New"]);
  });

  test("stopping keeps what was written", async () => {
    const locales = Array.from({ length: 10 }, (_, index) => `l${index}`);
    const before = edits(locales);
    // Ten drafts with one changed field each, so the count of fields equals the count of writes.
    const snapshot = {
      ...before,
      versions: before.versions.map((draft) => ({ ...draft, description: "New" })),
    };
    const stop = new AbortController();
    const target = store((id) => {
      // The write that stops the save is itself accepted and recorded, so it must be counted too.
      if (id === "v1-l5") stop.abort();
      return undefined;
    });
    // The edits are thrown away here, because this test looks at the counts and the message alone.
    const saved = await ASCMetadataEditing.save(snapshot, target.api, () => {}, stop.signal);
    // Compared with the recorded writes rather than a fixed number: what matters is that no
    // accepted write goes uncounted and that some of the ten were never sent.
    expect(saved.fields).toBe(target.written.length);
    expect(saved.fields).toBeLessThan(10);
    expect(inEnglish(saved.errors)).toEqual([
      "Saving stopped. Completed changes were kept; remaining edits have not been saved.",
    ]);
  });
});
