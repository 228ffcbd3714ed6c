/*
 * Decodes an experiment from the store's JSON and works out what the user can do with it. The raw
 * state and dates are kept as they came; a lookup in one table of states, combined with whether a
 * start or end date is present, gives the status text, the abilities and the guidance. The
 * functions are pure and hold no state, so `submitted` returns a changed copy instead of altering
 * its argument.
 */
import { type Wording, wording } from "#domain/core/Wording.ts";
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

/** A test of other product pages (treatments) against the one in the store. */
export interface ASCExperiment {
  readonly id: string;
  readonly attributes: {
    readonly name?: string;
    readonly platform?: string;
    /**
     * Any string is kept here. A state that the table below doesn't list gives the title "Unknown"
     * and no abilities, not an error.
     */
    readonly state?: string;
    /** The share of the visitors, in per cent. */
    readonly trafficProportion?: number;
    /**
     * Just the presence of the two dates is tested; they aren't parsed or compared with the clock.
     */
    readonly startDate?: string;
    readonly endDate?: string;
  };
}

interface State {
  readonly title: Wording;
  /** It takes screenshots and can be submitted for review. */
  readonly isEditable?: boolean;
  /**
   * The state alone doesn't settle it: `canStart` also wants the start date to be absent.
   */
  readonly mayStart?: boolean;
  /**
   * Ended by its state, even when there is no end date.
   */
  readonly isFinished?: boolean;
}

/**
 * Flags that are left out count as false, so a state with just a title is locked: it can be
 * neither edited nor started.
 */
const STATES: Readonly<Record<string, State>> = {
  PREPARE_FOR_SUBMISSION: { title: wording("Prepare for Submission"), isEditable: true },
  READY_FOR_REVIEW: { title: wording("Ready for Review"), isEditable: true },
  WAITING_FOR_REVIEW: { title: wording("Waiting for Review") },
  IN_REVIEW: { title: wording("In Review") },
  ACCEPTED: { title: wording("Accepted"), mayStart: true },
  APPROVED: { title: wording("Approved"), mayStart: true },
  REJECTED: { title: wording("Rejected"), isEditable: true },
  COMPLETED: { title: wording("Completed"), isFinished: true },
  STOPPED: { title: wording("Stopped"), isFinished: true },
};

export const ASCExperiment = {
  maxTreatments: 3,
  decode,
  isEditable: (experiment: ASCExperiment): boolean => stateOf(experiment)?.isEditable ?? false,
  isFinished,
  hasEnded,
  isRunning,
  canStart,
  statusText,
  guidance,
  submitted,
};

/**
 * The id is read as required, the attributes as optional ones. The state isn't checked against the
 * table here; that waits until `stateOf` looks it up.
 */
function decode(value: JsonValue): ASCExperiment {
  const object = new JsonObject(value, "ASCExperiment");
  const id = object.string("id");
  const attributes = new JsonObject(object.get("attributes"), "Attributes");
  return {
    id,
    attributes: {
      name: attributes.optString("name"),
      platform: attributes.optString("platform"),
      state: attributes.optString("state"),
      trafficProportion: attributes.optNumber("trafficProportion"),
      startDate: attributes.optString("startDate"),
      endDate: attributes.optString("endDate"),
    },
  };
}

/**
 * `Object.hasOwn` keeps a state such as "toString" from finding a member that the table inherits
 * from `Object.prototype`.
 */
function stateOf({ attributes: { state = "" } }: ASCExperiment): State | undefined {
  return Object.hasOwn(STATES, state) ? STATES[state] : undefined;
}

function isFinished(experiment: ASCExperiment): boolean {
  return stateOf(experiment)?.isFinished ?? false;
}

/**
 * Either sign is enough: APPROVED with an end date has ended, and so has STOPPED without one.
 */
function hasEnded(experiment: ASCExperiment): boolean {
  return Boolean(experiment.attributes.endDate) || isFinished(experiment);
}

/**
 * There is no state for running: APPROVED with a start date and no end date runs, while STOPPED
 * with the same dates doesn't.
 */
function isRunning(experiment: ASCExperiment): boolean {
  return Boolean(experiment.attributes.startDate) && !hasEnded(experiment);
}

/**
 * An experiment stays APPROVED once it has begun, so without the date test a running one could be
 * started again.
 */
function canStart(experiment: ASCExperiment): boolean {
  return (stateOf(experiment)?.mayStart ?? false) && !experiment.attributes.startDate;
}

/**
 * Running is tested first, since the table would still call such an experiment "Approved".
 */
function statusText(experiment: ASCExperiment): Wording {
  return isRunning(experiment)
    ? wording("Running")
    : (stateOf(experiment)?.title ?? wording("Unknown"));
}

/** What to do next. */
function guidance(experiment: ASCExperiment): Wording {
  // The first case that fits wins. APPROVED with both dates passes by the editable, review, start
  // and running cases and gets "It has run"; an unlisted state without dates reaches the last
  // text.
  const { state = "" } = experiment.attributes;
  if (stateOf(experiment)?.isEditable) {
    return wording("Next, submit it for review. Apple reviews an experiment before it can start.");
  }
  // The table has no flag for being in review, so the two states are named here. A new review
  // state must be added in both places.
  if (["WAITING_FOR_REVIEW", "IN_REVIEW"].includes(state)) {
    return wording(
      "It's with App Review. To change it, remove it from review in App Store Connect, then upload again.",
    );
  }
  if (canStart(experiment)) {
    return wording(
      "It's approved. Start it when you're ready, or choose New Experiment to test other screenshots.",
    );
  }
  if (isRunning(experiment)) {
    return wording(
      "It's running. Results are in App Store Connect; choose New Experiment to test other screenshots.",
    );
  }
  if (hasEnded(experiment)) {
    return wording(
      "It has run, so its screenshots are final. Choose New Experiment to test new ones.",
    );
  }
  return wording(
    "Its screenshots can't change in this state. Choose New Experiment to test new ones.",
  );
}

/** The experiment as a submission leaves it. The store may need a while to show that. */
function submitted(experiment: ASCExperiment): ASCExperiment {
  return {
    ...experiment,
    attributes: { ...experiment.attributes, state: "WAITING_FOR_REVIEW" },
  };
}
