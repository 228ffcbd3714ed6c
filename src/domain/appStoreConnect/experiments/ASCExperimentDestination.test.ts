/*
 * Checks the choice of an upload's experiment and treatment: what blocks it, which experiment is
 * offered first, how it is titled and which version its rows are planned against. The tests start
 * from one shared destination that has no fault, and override single fields, so that a failure
 * points to the rule under test. The suggestions drawn from the document's rows, a treatment name
 * and a platform, are tested at the end.
 */
import { describe, expect, test } from "vitest";
import { Wording } from "#domain/core/Wording.ts";
import { makeRow } from "#test/documents.ts";
import { ASCExperimentDestination } from "./ASCExperimentDestination.ts";

const treatment = (name: string) => ({ id: name, attributes: { name } });
/**
 * The id doubles as the name, so the expected lists and titles below can be read directly.
 */
const experiment = (id: string, state: string, platform = "IOS") => ({
  id,
  attributes: { name: id, state, platform },
});

/** "Open" can be changed, "Reviewed" can't, "Mac" is of another platform. */
function destination(fields: Partial<ASCExperimentDestination> = {}): ASCExperimentDestination {
  // The order matters: "Approved" stands before "Open", so a default of "Open" proves that an
  // editable experiment is preferred to one that could merely be started.
  return {
    ...ASCExperimentDestination.make("Notes"),
    allExperiments: [
      experiment("Mac", "PREPARE_FOR_SUBMISSION", "MAC_OS"),
      experiment("Approved", "APPROVED"),
      experiment("Stopped", "STOPPED"),
      experiment("Reviewed", "IN_REVIEW"),
      experiment("Open", "REJECTED"),
    ],
    ...fields,
  };
}

/**
 * As many as `ASCExperiment.maxTreatments` allows, so a new treatment on top of these is refused.
 */
const three = ["Dark", "Light", "Bold"].map(treatment);

describe("an upload can't go on", () => {
  test.each([
    ["to an experiment in review", { selectedExperimentId: "Reviewed" }, "It's with App Review"],
    ["to a new experiment without a name", { newExperimentName: " " }, "Name the new experiment."],
    ["when the treatments can't be read", { treatmentsError: Wording.of("Offline") }, "Offline"],
    ["with a fourth treatment", { treatments: three }, "already has 3 treatments"],
    ["to a new treatment without a name", { newTreatmentName: "" }, "Name the new treatment."],
    [
      "to a new treatment with the name of another",
      { treatments: [treatment("Dark")], newTreatmentName: " dark " },
      "already has a treatment with that name",
    ],
  ])("%s", (_, fields, reason) => {
    const said = ASCExperimentDestination.blockingReason(destination(fields));
    // An absent reason stays undefined and fails `toContain`, so a case can't pass without a
    // reason.
    expect(said && Wording.english(said)).toContain(reason);
    expect(ASCExperimentDestination.canContinue(destination(fields))).toBe(false);
  });

  test("while the treatments are on their way, and nothing is wrong then", () => {
    // With three treatments and none selected this would be blocked as full. Loading holds that
    // verdict back, as the list may still belong to another choice, yet it must also keep the
    // upload from going on.
    const loading = destination({ treatments: three, loadingTreatmentsFor: "Open" });
    expect(ASCExperimentDestination.blockingReason(loading)).toBeUndefined();
    expect(ASCExperimentDestination.canContinue(loading)).toBe(false);
    expect(ASCExperimentDestination.canContinue(destination())).toBe(true);
  });
});

test("experiments of the platform are parted into open and finished ones", () => {
  const ids = (experiments: readonly { readonly id: string }[]) => experiments.map(({ id }) => id);
  const chosen = destination();
  // "Mac" is missing because the destination's platform is IOS. "Reviewed" counts as open although
  // it is locked: open means not finished, not editable.
  expect(ids(ASCExperimentDestination.openExperiments(chosen))).toEqual([
    "Approved",
    "Reviewed",
    "Open",
  ]);
  expect(ids(ASCExperimentDestination.finishedExperiments(chosen))).toEqual(["Stopped"]);
  expect(ASCExperimentDestination.defaultExperimentId(chosen)).toBe("Open");
});

test("the title joins what is chosen with what is new", () => {
  // No experiment is selected, so the typed name stands in for it, trimmed; the treatment's name
  // comes from the selected one.
  const chosen = destination({
    newExperimentName: " Spring ",
    treatments: three,
    selectedTreatmentId: "Dark",
  });
  expect(ASCExperimentDestination.title(chosen)).toBe("Spring · Dark");
  // The treatment alone isn't enough: a review needs both an existing experiment and an existing
  // treatment.
  expect(ASCExperimentDestination.canReview(chosen)).toBe(false);
  expect(ASCExperimentDestination.canReview({ ...chosen, selectedExperimentId: "Open" })).toBe(
    true,
  );
});

test("rows are planned against the page in the store, as open as the experiment is", () => {
  const version = (id: string, appStoreState: string, platform = "IOS") => ({
    id,
    attributes: { versionString: id, appStoreState, platform },
  });
  // "2.0" comes first but isn't in the store, and "9.0" is in the store for another platform. Only
  // "1.0" passes both tests.
  const versions = [
    version("2.0", "PREPARE_FOR_SUBMISSION"),
    version("9.0", "READY_FOR_SALE", "MAC_OS"),
    version("1.0", "READY_FOR_SALE"),
  ];
  const page = ASCExperimentDestination.productPage("IOS", versions)!;
  expect(page.id).toBe("1.0");
  // Without an id the destination means a new experiment, which takes screenshots like an open
  // one.
  const stateFor = (selectedExperimentId?: string) =>
    ASCExperimentDestination.planningVersion(destination({ selectedExperimentId }), page).attributes
      .appStoreState;
  // "Open" is REJECTED itself, but its rows are planned as for a version in preparation. A locked
  // experiment passes on its own state.
  expect([undefined, "Open", "Reviewed"].map(stateFor)).toEqual([
    "PREPARE_FOR_SUBMISSION",
    "PREPARE_FOR_SUBMISSION",
    "IN_REVIEW",
  ]);
});

const phone = { templateWidth: 1320, templateHeight: 2868 };
const tablet = { templateWidth: 2064, templateHeight: 2752 };
const mac = { templateWidth: 2880, templateHeight: 1800 };

describe("the suggested treatment", () => {
  // "Dark" is spelled in two ways but makes one variant with two device types. "Light" has more
  // rows, yet counts one type for IOS: its phone rows share a size, the Mac row isn't accepted and
  // the Pixel row is taken for Android.
  const rows = [
    makeRow({ ...phone, label: "Home — Dark" }),
    makeRow({ ...tablet, label: "Home — dark" }),
    makeRow({ ...phone, label: "Home — Light" }),
    makeRow({ ...phone, label: "Search — Light" }),
    makeRow({ ...mac, label: "Home — Light" }),
    makeRow({ ...tablet, label: "Pixel — Light" }),
  ];

  test("is the variant that several device types have", () => {
    expect(ASCExperimentDestination.suggestedTreatmentName(rows, "IOS", [])).toBe("Dark");
  });

  test("is never the name of another page", () => {
    // With "Dark" excluded, whatever its case, "Light" is left with one device type. That is below
    // the two required, so nothing is suggested.
    expect(ASCExperimentDestination.suggestedTreatmentName(rows, "IOS", ["DARK"])).toBeUndefined();
  });
});

test("the platform that most rows are made for comes first", () => {
  const rows = [makeRow(phone), makeRow(mac), makeRow(mac)];
  const preferred = ASCExperimentDestination.preferredPlatform;
  expect(preferred(["IOS", "MAC_OS"], rows)).toBe("MAC_OS");
  // Without rows both platforms score 0, and the stable sort keeps the given order.
  expect(preferred(["IOS", "MAC_OS"], [])).toBe("IOS");
  expect(preferred([], rows)).toBeUndefined();
});
