/** Where the tour of the editor stands. */
import { createStore } from "zustand/vanilla";
import { OnboardingCoach, type TourStep } from "./OnboardingCoach.ts";

interface CoachState {
  /** Whether it is decided if the tour is due. */
  readonly prepared: boolean;
  /** It waits for a screenshot to be in view. */
  readonly pending: boolean;
  readonly step: TourStep | undefined;
}

/** The tour was scheduled once; it never is again by itself. */
const COMPLETED = "onboardingCompleted";
/** It was scheduled and hasn't begun. */
const PENDING = "editorCoachPending";

export const coachStore = createStore<CoachState>(() => ({
  prepared: false,
  pending: false,
  step: undefined,
}));

let preparation: Promise<void> | undefined;

/** Decides once a run whether the tour is due. */
export function prepareOnboarding(): Promise<void> {
  preparation ??= prepare().catch((error: unknown) => {
    console.warn("Whether the tour is due is unknown; it stays away", error);
  });
  return preparation;
}

async function prepare(): Promise<void> {
  const mode = await host.onboardingMode();
  if (mode === "skip") {
    coachStore.setState({ prepared: true });
    return;
  }
  const flags = OnboardingCoach.prepare(isSet(COMPLETED), isSet(PENDING), mode === "force");
  store(COMPLETED, flags.completed);
  store(PENDING, flags.pending);
  coachStore.setState({ prepared: true, pending: flags.pending });
}

/** Shows the tour again as soon as it can begin. */
export function requestEditorTour(): void {
  coachStore.setState({ pending: true, step: undefined });
}

export function startEditorTour(): void {
  store(PENDING, false);
  coachStore.setState({ pending: false, step: OnboardingCoach.steps[0] });
}

export function endEditorTour(): void {
  coachStore.setState({ step: undefined });
}

function isSet(key: string): boolean {
  try {
    return localStorage.getItem(key) === "true";
  } catch {
    return false;
  }
}

function store(key: string, value: boolean): void {
  try {
    if (value) localStorage.setItem(key, "true");
    else localStorage.removeItem(key);
  } catch (error) {
    console.warn("The tour's progress couldn't be stored", error);
  }
}
