/*
 * Tests the experiment choices against an in-memory store whose calls are mocks, so each test can
 * change a single answer and count the calls. The helper `open` wires the choices to a plain state
 * object, and `read` returns its latest value. The tests cover the first selection, answers that
 * arrive out of order, resolving upload targets with or without existing records, and the moves to
 * review and to a started experiment.
 */
import { describe, expect, test, vi } from "vitest";
import type { ASCExperiment } from "#domain/appStoreConnect/experiments/ASCExperiment.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import type { ASCExperimentApi } from "#domain/appStoreConnect/experiments/ASCExperimentApi.ts";
import { inEnglish } from "#test/inEnglish.ts";
import { uploadTarget } from "#test/stores/screenshotSets.ts";
import { createExperimentChoices } from "./createExperimentChoices.ts";

/**
 * The controller isn't kept, so this signal never aborts and the tests can share it.
 */
const { signal } = new AbortController();
/**
 * Two locales, of which the fake store already has a localization for en-US but none for de-DE.
 */
const TARGETS = [
  uploadTarget({
    localizations: [
      { id: "1", label: "en-US", localeCode: "en" },
      { id: "2", label: "de-DE", localeCode: "de" },
    ],
  }),
];

const experiment = (id: string, state: string, startDate?: string): ASCExperiment => ({
  id,
  attributes: { name: id, platform: "IOS", state, startDate },
});
const treatment = (name: string) => ({ id: name, attributes: { name } });

/** A store with these experiments, which all have the same treatments. */
function open(experiments: readonly ASCExperiment[], names: readonly string[] = []) {
  // The assertion only quiets the type checker: an id that isn't in the list resolves to
  // undefined.
  const find = async (id: string) => experiments.find((each) => each.id === id)!;
  const api = {
    listExperiments: vi.fn(async () => experiments),
    experiment: vi.fn(find),
    createExperiment: vi.fn(async (_app, _platform, name) =>
      experiment(name, "PREPARE_FOR_SUBMISSION"),
    ),
    startExperiment: vi.fn(find),
    listTreatments: vi.fn(async () => names.map(treatment)),
    createTreatment: vi.fn(async (_id, name) => treatment(name)),
    listTreatmentLocalizations: vi.fn(async () => [
      { id: "known", attributes: { locale: "en-US" } },
    ]),
    createTreatmentLocalization: vi.fn(async (_id, locale) => ({
      id: `new ${locale}`,
      attributes: { locale },
    })),
    submitExperimentForReview: vi.fn(async () => {}),
  } satisfies ASCExperimentApi;
  // Each write replaces this object, so tests call `read()` again after an action instead of
  // holding on to an earlier result.
  let state = ASCExperimentDestination.make("Notes");
  const choices = createExperimentChoices({
    read: () => state,
    write: (patch) => {
      state = { ...state, ...patch };
    },
    api,
    ensureMode: async () => {},
  });
  return { api, choices, read: () => state };
}

test.each([
  [[experiment("old", "COMPLETED"), experiment("open", "READY_FOR_REVIEW")], "open"],
  [[experiment("old", "COMPLETED"), experiment("approved", "APPROVED")], "approved"],
  [[experiment("old", "STOPPED")], undefined],
])("of %j the choice begins with %s", async (experiments, expected) => {
  // The project is called "Notes" and the treatment "NOTES", so the expected selection also shows
  // that case doesn't matter in the match.
  const { choices, read } = open(experiments, ["NOTES", "Dark"]);
  await choices.load("app", "IOS", signal);
  expect(read().selectedExperimentId).toBe(expected);
  // When no experiment is expected, the `&&` makes the expected treatment undefined as well.
  expect(read().selectedTreatmentId).toBe(expected && "NOTES");
});

test("treatments that come late don't belong to the next experiment", async () => {
  const { api, choices, read } = open([]);
  // Holds the resolver of the first listing, so that the test decides when that answer arrives.
  // The second choice fails in the meantime, and the late answer must neither fill the treatments
  // nor clear the error.
  let answer = (_treatments: ReturnType<typeof treatment>[]) => {};
  api.listTreatments.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)));
  const first = choices.choose("first", signal);
  api.listTreatments.mockRejectedValueOnce(new Error("No line"));
  await choices.choose("second", signal);
  answer([treatment("late")]);
  await first;
  expect(inEnglish(read())).toMatchObject({
    selectedExperimentId: "second",
    treatments: [],
    treatmentsError: "No line",
    loadingTreatmentsFor: undefined,
  });
});

describe("an upload", () => {
  test("makes what is new, and points its targets at the treatment", async () => {
    const { api, choices, read } = open([]);
    const [target] = await choices.resolve(TARGETS, "app", signal);
    expect(api.createExperiment).toHaveBeenCalledWith("app", "IOS", "Notes screenshots", 50);
    expect(api.createTreatment).toHaveBeenCalledWith("Notes screenshots", "Notes");
    // The en-US localization is reused under the id "known", while de-DE is missing and gets
    // created as "new de-DE".
    expect(inEnglish(target)).toMatchObject({
      versionId: "Notes",
      versionLabel: "Notes screenshots · Notes",
      parentKind: "treatmentLocalization",
      localizations: [{ id: "known" }, { id: "new de-DE" }],
    });
    expect(inEnglish(read())).toMatchObject({ selectedTreatmentId: "Notes", newTreatmentName: "" });
  });

  test("goes on with an experiment whose creation wasn't answered", async () => {
    // Nothing is loaded beforehand, so `resolve` itself has to find the experiment that already
    // bears the name it would create.
    const { api, choices, read } = open([experiment("Notes screenshots", "READY_FOR_REVIEW")]);
    await choices.resolve(TARGETS, "app", signal);
    expect(api.createExperiment).not.toHaveBeenCalled();
    expect(read().selectedExperimentId).toBe("Notes screenshots");
  });

  test("goes on with a treatment whose creation wasn't answered", async () => {
    const { api, choices, read } = open([experiment("open", "READY_FOR_REVIEW")]);
    await choices.load("app", "IOS", signal);
    // The first attempt fails at the creation, and then the listing shows the treatment after all.
    // The single call counted below is the failed one, so the second attempt must have found it by
    // name.
    api.createTreatment.mockRejectedValueOnce(new Error("No answer"));
    await expect(choices.resolve(TARGETS, "app", signal)).rejects.toThrow("No answer");
    api.listTreatments.mockResolvedValue([treatment("Notes")]);
    await choices.resolve(TARGETS, "app", signal);
    expect(api.createTreatment).toHaveBeenCalledOnce();
    expect(inEnglish(read())).toMatchObject({
      selectedTreatmentId: "Notes",
      treatments: [{ id: "Notes" }],
    });
  });

  test("creates nothing in an experiment that has filled up", async () => {
    const { api, choices } = open([experiment("open", "READY_FOR_REVIEW")]);
    await choices.load("app", "IOS", signal);
    // Loading saw no treatments and the store now lists three, so the limit is noticed only if
    // `resolve` lists them again.
    api.listTreatments.mockResolvedValue(["a", "b", "c"].map(treatment));
    await expect(choices.resolve(TARGETS, "app", signal)).rejects.toThrow(
      "This experiment already has 3 treatments",
    );
    expect(api.createTreatment).not.toHaveBeenCalled();
  });
});

test("a submitted experiment waits for its review, whatever the store still says", async () => {
  const { choices, read } = open([experiment("open", "READY_FOR_REVIEW")]);
  await choices.load("app", "IOS", signal);
  await choices.submit("app", signal);
  // The fake submission changes nothing in the store, which still answers READY_FOR_REVIEW. The
  // expected state must therefore come from the choices themselves.
  expect(read().allExperiments[0]!.attributes.state).toBe("WAITING_FOR_REVIEW");
});

test("an experiment starts once", async () => {
  const { api, choices } = open([experiment("approved", "APPROVED")]);
  await choices.load("app", "IOS", signal);
  await choices.start(signal);
  // The state is still APPROVED and only the start date is new, so the second start has to be
  // refused because of that date. The one counted call is from the first start.
  api.experiment.mockResolvedValue(experiment("approved", "APPROVED", "2026-12-01"));
  await expect(choices.start(signal)).rejects.toThrow("approved and not yet started");
  expect(api.startExperiment).toHaveBeenCalledOnce();
});
