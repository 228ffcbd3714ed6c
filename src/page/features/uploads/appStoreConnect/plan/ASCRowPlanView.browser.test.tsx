/*
 * Renders the plan view in a browser against a real store and a hand-made flow, then checks what
 * is shown and what the store holds. The fake `updateRow` really edits the store, so a click
 * travels through it and back into the view, while `createLocales` is a spy whose calls are
 * compared. A test that opens a second plan unmounts the first, so that page-wide queries don't
 * match both.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { createStore } from "zustand/vanilla";
import type { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import type { ASCRowPlan } from "#domain/appStoreConnect/uploadPlan/ASCRowPlan.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { Wording } from "#domain/core/Wording.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { makeDestination, makeSizedRow, makeVersion } from "#test/appStoreConnect.ts";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import { AppStoreUploadFlowState } from "../flow/AppStoreUploadFlowState.ts";
import { ASCRowPlanView } from "./ASCRowPlanView.tsx";

/**
 * The first test depends on this size: it makes the row count as `APP_IPHONE_67`, the type whose 3
 * screenshots the badge reports.
 */
const phones = makeSizedRow("Phones", 1320, 2868);
/**
 * Falls under "Header & Search" by its size, and its single template is what the "1 Image" check
 * expects.
 */
const header = makeSizedRow("Header", 5244, 2950, { templateCount: 1 });

async function openPlan(
  destination: ASCDestinationPlan,
  fields: Partial<AppStoreUploadFlowState> = {},
) {
  // Later spreads win: the initial state, then the one destination, then whatever the test passes
  // in `fields`.
  const store = createStore<AppStoreUploadFlowState>(() => ({
    ...AppStoreUploadFlowState.initial("Trips"),
    destinations: [destination],
    ...fields,
  }));
  const createLocales = vi.fn(async () => {});
  // Only some members of the flow exist here, and the cast hides that from the compiler. If the
  // view comes to call another one, it has to be added or the tests fail at run time.
  const flow = {
    store,
    createLocales,
    issues: () => [],
    listingIssues: () => [],
    excludedCreativeRows: () => [],
    // Ignores the destination id, which is enough while the store holds a single destination. New
    // objects are built along the path to the edited row, so that subscribers see a change.
    updateRow: (_: string, rowId: string, edit: (plan: ASCRowPlan) => ASCRowPlan) =>
      store.setState(({ destinations }) => ({
        destinations: destinations.map((each) => ({
          ...each,
          rowPlans: each.rowPlans.map((plan) => (plan.id === rowId ? edit(plan) : plan)),
        })),
      })),
  } as unknown as AppStoreUploadFlow;
  const screen = await render(
    <UiProvider>
      <ASCRowPlanView flow={flow} onRowAdded={() => undefined} />
    </UiProvider>,
  );
  // Reads the store at the time of the call, so after a click it gives the edited row, not the one
  // the test began with.
  const plan = (id: string) =>
    store.getState().destinations[0]!.rowPlans.find((each) => each.id === id)!;
  return { screen, createLocales, plan };
}

test("a row is uploaded as what is chosen, to the localizations that are chosen", async () => {
  const destination = makeDestination([phones], { locales: ["en-US", "en-GB", "de-DE"] });
  const { screen, plan } = await openPlan(destination, {
    remoteCounts: { "en-US": { APP_IPHONE_67: 3 }, "en-GB": { APP_IPHONE_55: 1 }, "de-DE": {} },
  });
  // One badge for each kind of count: en-US has 3 of the row's type, en-GB has pictures of another
  // type only, and de-DE has an empty record.
  for (const badge of ["3 on App Store", "None in this size", "No screenshots"]) {
    await expect.element(screen.getByText(badge, { exact: true })).toBeVisible();
  }
  // Both en-US and en-GB belong to the one English target, so unticking en-GB must leave en-US
  // alone in its set.
  await screen.getByRole("checkbox", { name: "en-GB" }).click();
  const [english] = plan("Phones").localeTargets;
  expect([...english!.selectedASCLocalizationIds]).toEqual(["en-US"]);

  await screen.getByRole("combobox", { name: "Upload as" }).click();
  await screen.getByRole("option", { name: "Choose display type" }).click();
  expect(plan("Phones").selectedAssetType).toBeUndefined();
  await screen.getByRole("switch", { name: "Select All" }).click();
  await expect.element(screen.getByRole("checkbox", { name: "de-DE" })).toBeDisabled();
});

test("a language that the store lacks can be created, but not for a treatment", async () => {
  // Three languages but one localization: en is served by en-US, which leaves de and fr, the 2 in
  // the button's text.
  const destination = makeDestination([phones], { codes: ["en", "de", "fr"], locales: ["en-US"] });
  const key = AppStoreUploadFlowState.localeErrorKey(destination.id, "fr");
  const { screen, createLocales } = await openPlan(destination, {
    localeErrors: StringMap.from([[key, Wording.of("The store refused.")]]),
  });
  await expect.element(screen.getByRole("alert")).toHaveTextContent("The store refused.");
  await screen.getByRole("button", { name: "Create 2 Missing Locales" }).click();
  await screen.getByRole("button", { name: "Create de-DE in App Store Connect" }).click();
  // The button for all sends just the destination id. The one for a single language adds the
  // project's code `de`, not the store's `de-DE` that its label shows.
  expect(createLocales.mock.calls).toEqual([[destination.id], [destination.id, "de"]]);

  await screen.unmount();

  const treatment = await openPlan({ ...destination, parentKind: "treatmentLocalization" });
  await expect
    .element(treatment.screen.getByText(/^A treatment can only use/).first())
    .toBeVisible();
  // Checked after the note has become visible, so the view is known to be rendered. `elements()`
  // returns an empty array when nothing matches, which lets absence be tested.
  expect(treatment.screen.getByRole("button", { name: /^Create/ }).elements()).toEqual([]);
});

test("header and search pictures have a place of their own where the platform takes them", async () => {
  const { screen } = await openPlan(makeDestination([phones, header]));
  const group = screen.getByRole("region", { name: "Header & Search" });
  await expect.element(group.getByRole("region", { name: "Header" })).toHaveTextContent(/1 Image/);
  // Searches inside the group only; the phone row is drawn outside it.
  expect(group.getByRole("region", { name: "Phones" }).elements()).toEqual([]);
  await screen.unmount();

  // On this platform the header row is still shown as a card, but the group around it and its "Add
  // New Row" button are gone.
  const mac = makeVersion({ platform: "MAC_OS" });
  const other = await openPlan(makeDestination([header], { version: mac }));
  await expect.element(other.screen.getByRole("region", { name: "Header" })).toBeVisible();
  expect(other.screen.getByRole("button", { name: "Add New Row" }).elements()).toEqual([]);
});
