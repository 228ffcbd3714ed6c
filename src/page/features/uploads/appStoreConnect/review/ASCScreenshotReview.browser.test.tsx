/*
 * Renders the screenshot review in a browser on top of a small fake flow. Sets are built from
 * strings of letters and put in a real zustand store, next to the actions that the review calls.
 * Those actions write back to the store, so a click travels through the component and the store
 * into the next render. The tests cover choosing sets, the outcomes after a failed upload, and
 * drawing only what is near the view.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { createStore } from "zustand/vanilla";
import { ASCScreenshotSetDiff } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetDiff.ts";
import { ASCScreenshotSetSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSetSyncResult.ts";
import type { ASCScreenshotSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncResult.ts";
import { Wording } from "#domain/core/Wording.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { localScreenshots, remoteScreenshots, uploadTarget } from "#test/stores/screenshotSets.ts";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import { AppStoreUploadFlowState } from "../flow/AppStoreUploadFlowState.ts";
import { ASCScreenshotReview } from "./ASCScreenshotReview.tsx";

/**
 * Answers `null`, so the previews make no picture and the test can look at the number of calls
 * alone.
 */
const preview = vi.fn(async () => null);
// One test expects an exact number of calls, so those of earlier tests have to be cleared. The
// previews reach `host` as a global, which therefore has to be there before they render.
beforeEach(() => {
  preview.mockClear();
  vi.stubGlobal("host", { appStoreConnect: { screenshotPreview: preview } });
});

/** A set of the row in one language, each letter a screenshot. */
function makeSet(
  row: string,
  locale: string,
  remote: string,
  local: string,
  issues: readonly string[] = [],
) {
  // The same letter on both sides is the same picture. Remote "ab" with local "bc" gives one
  // removal (a), one move (b, from second to first) and one upload (c). A set with an issue can't
  // be applied.
  return ASCScreenshotSetDiff.make({
    target: uploadTarget({
      rowId: row,
      rowLabel: row,
      versionId: "1",
      versionLabel: Wording.name("iOS"),
    }),
    localization: { id: `${row} ${locale}`, label: locale, localeCode: locale },
    local: localScreenshots(local),
    remote: remoteScreenshots(remote),
    issues: issues.map(Wording.of),
  });
}

/** The review's part of a flow. */
function review(sets: readonly ASCScreenshotSetDiff[], result?: ASCScreenshotSyncResult) {
  const ids = (of: readonly ASCScreenshotSetDiff[]) => new Set(of.map(({ id }) => id));
  // What is selected at the start and again by `selectAllChanged`: sets that differ and can be
  // applied. Blocked and unchanged ones are in neither.
  const changed = sets.filter((set) => set.canApply && ASCScreenshotSetDiff.isChanged(set));
  // The initial state fills the fields that these tests don't set. The casts let the plan consist
  // of just an id, its sets and its issues.
  const store = createStore(() => ({
    ...AppStoreUploadFlowState.initial("Trips"),
    plan: { id: "plan", sets, issues: [] } as unknown as AppStoreUploadFlowState["plan"],
    selectedSets: ids(changed) as ReadonlySet<string>,
    result,
  }));
  // The actions are arrow functions over `store`, since the review hands them on without the flow
  // in front.
  const flow = {
    store,
    selectAllChanged: () => store.setState({ selectedSets: ids(changed) }),
    deselectAll: () => store.setState({ selectedSets: new Set() }),
    selectSet: (id: string, isSelected: boolean) => {
      // A new set each time: the memoized device groups compare `selectedSets` by identity and
      // would miss a change in place.
      const selected = new Set(store.getState().selectedSets);
      if (isSelected) selected.add(id);
      else selected.delete(id);
      store.setState({ selectedSets: selected });
    },
  } as unknown as AppStoreUploadFlow;
  return (
    <UiProvider>
      <div style={{ height: 500, padding: 18, overflow: "auto" }}>
        <ASCScreenshotReview flow={flow} />
      </div>
    </UiProvider>
  );
}

// Here en-US differs and can be applied, de-DE matches, and fr-FR differs but is blocked. So two
// sets count as changed and one is included. The upload and the removal of fr-FR are missing from
// the totals, as it isn't selected.
test("each set tells what it would change, and only what can be applied is included", async () => {
  const screen = await render(
    review([
      makeSet("Phones", "en-US", "ab", "bc"),
      makeSet("Phones", "de-DE", "ab", "ab"),
      makeSet("Phones", "fr-FR", "a", "b", ["The screenshots can't be read."]),
    ]),
  );
  await expect
    .element(screen.getByRole("status"))
    .toHaveTextContent("1 of 2 changed sets included · 1 upload, 1 removal, 1 move · 1 blocked");
  // The only set that can be included is included from the start, so there is nothing left to
  // select.
  await expect.element(screen.getByRole("button", { name: "Select All Changed" })).toBeDisabled();
  await expect.element(screen.getByRole("checkbox", { name: "Include fr-FR" })).toBeDisabled();
  // Unchanged sets are hidden at first, so this has to be asked before the switch is clicked.
  expect(screen.getByRole("button", { name: /^de-DE/ }).elements()).toEqual([]);
  await screen.getByRole("switch", { name: "Show unchanged (1)" }).click();
  await expect.element(screen.getByRole("checkbox", { name: "Include de-DE" })).toBeDisabled();

  await screen.getByRole("button", { name: /^en-US/ }).click();
  const captions = (strip: string) =>
    screen
      .getByRole("list", { name: strip })
      .getByRole("listitem")
      .elements()
      .map((item) => item.querySelector("p")?.textContent);
  // Picture b is second in the store and first in the proposal, so both strips tell of the move.
  // Picture a is only in the current strip and c only in the proposed one.
  expect(captions("Current App Store")).toEqual(["1 · Removed", "2 · Moved"]);
  expect(captions("Proposed Zentarro")).toEqual(["1 · Moved", "2 · New"]);
  const include = screen.getByRole("checkbox", { name: "Include en-US" });
  expect(include.element().getBoundingClientRect()).toMatchObject({ width: 24, height: 24 });
  // Leaves none of the two changed sets included. The second number stays, as it doesn't depend on
  // the selection.
  await include.click();
  await expect.element(screen.getByRole("status")).toHaveTextContent(/^0 of 2/);
});

// The first set is done, the second fails and the two after it were never reached, as when an
// upload stops at its first failure.
test("after a failure each set tells whether it failed, is done or wasn't tried", async () => {
  const sets = ["en-US", "de-DE", "fr-FR", "ja"].map((locale) =>
    makeSet("Phones", locale, "", "a"),
  );
  const counts = { uploaded: 0, removed: 0, moved: 0, preserved: 0 };
  const outcomes = [
    { verified: true },
    { verified: false, error: Wording.of("The picture is too dark.") },
    { verified: false, state: "not_attempted" },
    { verified: false, state: "not_attempted" },
  ] as const;
  // Outcomes are paired with sets by position here; the review then finds each result by the id of
  // its set.
  const results = outcomes.map((outcome, index) =>
    ASCScreenshotSetSyncResult.make({ ...counts, ...outcome, id: sets[index]!.id }),
  );
  const screen = await render(review(sets, { planId: "plan", sets: results, didMutate: true }));
  // A set that is alone with its outcome is named in the header. The two that weren't tried are
  // given as a number instead.
  await expect.element(screen.getByText("(Phones · de-DE)")).toBeVisible();
  await expect.element(screen.getByRole("checkbox", { name: "Include ja" })).toBeVisible();
  const lineOf = (locale: string) =>
    screen
      .getByRole("checkbox", { name: `Include ${locale}` })
      .element()
      .closest("div")!;
  const told = sets.map(({ localeLabel }) => lineOf(localeLabel).textContent);
  // The greedy pattern cuts everything up to the last "moves", the end of the change counts, and
  // leaves the outcome. This holds only while the outcome directly follows the counts.
  expect(told.map((text) => text.replace(/.*moves/, ""))).toEqual([
    "Done",
    "Failed",
    "Not tried",
    "Not tried",
  ]);
  await screen.getByRole("button", { name: /^de-DE/ }).click();
  await expect.element(screen.getByText("The picture is too dark.")).toBeVisible();
});

// Twenty rows of forty languages make 800 sets, of which fewer than 200 may be drawn at either end
// of the list. The viewport is fixed because the number drawn depends on its size.
test("only what can almost be seen is drawn, and its pictures read", async () => {
  await page.viewport(900, 600);
  const locales = Array.from({ length: 40 }, (_, index) => `l${index}`);
  const rows = Array.from({ length: 20 }, (_, index) => `Row ${index}`);
  const sets = rows.flatMap((row) => locales.map((locale) => makeSet(row, locale, "", "ab")));
  const screen = await render(review(sets));
  await screen.getByRole("button", { name: /^l0 / }).first().click();
  // The opened set has two local pictures and none in the store, so exactly two previews are asked
  // for. The call comes only after a picture is found to be near, hence the polling.
  await expect.poll(() => preview.mock.calls.length).toBe(2);
  const drawn = () => screen.getByRole("checkbox").elements().length;
  expect(drawn()).toBeLessThan(200);

  const scroller = screen.container.querySelector("div")!;
  // Jumps to the far end, so that the first group gets out of reach and its sets are taken off the
  // page.
  scroller.scrollTop = scroller.scrollHeight;
  await expect
    .element(screen.getByRole("checkbox", { name: "Include l39 · Row 19" }))
    .toBeVisible();
  expect(drawn()).toBeLessThan(200);
  scroller.scrollTop = 0;
  // Which sets are open is kept by the group and not by the sets, so l0 is still open once it is
  // drawn again.
  const opened = screen.getByRole("button", { name: /^l0 /, expanded: true });
  await expect.element(opened).toBeVisible();
});
