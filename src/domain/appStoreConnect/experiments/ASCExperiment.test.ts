/*
 * Checks how an experiment's state and dates together decide its status text, the guidance shown
 * and what can be done with it. Each row is decoded from store-like JSON first, so the optional
 * attributes are covered as well. The abilities are folded into one short string, which lets a row
 * show at once that no two of them hold together.
 */
import { expect, test } from "vitest";
import { inEnglish } from "#test/inEnglish.ts";
import { ASCExperiment } from "./ASCExperiment.ts";

const begun = { startDate: "2026-05-01T00:00:00Z" };
const ended = { ...begun, endDate: "2026-06-01T00:00:00Z" };

// "toString" is a name that plain objects inherit, so that row fails if the state lookup accepts
// inherited keys.
test.each([
  ["PREPARE_FOR_SUBMISSION", {}, "Prepare for Submission", "E..", "Next, submit it"],
  ["REJECTED", {}, "Rejected", "E..", "Next, submit it"],
  ["IN_REVIEW", {}, "In Review", "...", "It's with App Review"],
  ["APPROVED", {}, "Approved", ".S.", "It's approved"],
  ["APPROVED", begun, "Running", "..R", "It's running"],
  ["APPROVED", ended, "Approved", "...", "It has run"],
  ["STOPPED", begun, "Stopped", "...", "It has run"],
  [undefined, {}, "Unknown", "...", "Its screenshots can't change"],
  ["toString", {}, "Unknown", "...", "Its screenshots can't change"],
])("an experiment in state %s with dates %o: %s, %s", (state, dates, status, can, guidance) => {
  const experiment = ASCExperiment.decode({
    id: "1",
    attributes: { ...(state !== undefined && { state }), ...dates },
  });
  const abilities = [
    ASCExperiment.isEditable(experiment) ? "E" : ".",
    ASCExperiment.canStart(experiment) ? "S" : ".",
    ASCExperiment.isRunning(experiment) ? "R" : ".",
  ];
  expect(abilities.join("")).toBe(can);
  expect(inEnglish(ASCExperiment.statusText(experiment))).toBe(status);
  expect(inEnglish(ASCExperiment.guidance(experiment))).toContain(guidance);
});
