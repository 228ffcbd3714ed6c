/** What became of one uploaded screenshot. */
export interface ASCScreenshotDeliveryOutcome {
  readonly screenshotId: string;
  /** As the store names it: "COMPLETE", "PROCESSING", "FAILED". */
  readonly state: string;
  readonly messages: readonly string[];
}

export const ASCScreenshotDeliveryOutcome = {
  isComplete: ({ state }: ASCScreenshotDeliveryOutcome): boolean =>
    state.toUpperCase() === "COMPLETE",
  assumedComplete,
};

/** For a screenshot that was live before, and isn't asked for again. */
function assumedComplete(screenshotId: string): ASCScreenshotDeliveryOutcome {
  return { screenshotId, state: "COMPLETE", messages: [] };
}
