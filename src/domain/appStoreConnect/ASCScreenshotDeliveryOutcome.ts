/** What became of one uploaded screenshot. */
export interface ASCScreenshotDeliveryOutcome {
  readonly screenshotId: string;
  /** The store's own word: "COMPLETE", "PROCESSING", "FAILED". */
  readonly state: string;
  readonly messages: readonly string[];
}

export const ASCScreenshotDeliveryOutcome = {
  isComplete: ({ state }: ASCScreenshotDeliveryOutcome): boolean =>
    state.toUpperCase() === "COMPLETE",
  assumedComplete,
};

/** What is taken for granted of a screenshot that was live before, and isn't asked for again. */
function assumedComplete(screenshotId: string): ASCScreenshotDeliveryOutcome {
  return { screenshotId, state: "COMPLETE", messages: [] };
}
