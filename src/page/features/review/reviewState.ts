/** The review state in the page's storage, an entry a field. Without storage it lives for this run. */
import type { ReviewState } from "./ReviewPromptPolicy.ts";

const KEYS = {
  successCount: "reviewExportCount",
  firstSuccessDate: "reviewFirstExportDate",
  lastPromptDate: "reviewLastPromptDate",
  lastPromptedVersion: "reviewLastPromptedVersion",
} as const satisfies Record<keyof ReviewState, string>;

let latest: ReviewState = { successCount: 0 };
let isStorageUsable = true;

export function readReviewState(): ReviewState {
  withStorage((storage) => {
    const number = (key: string): number | undefined => {
      const text = storage.getItem(key);
      return text && Number.isFinite(Number(text)) ? Number(text) : undefined;
    };
    latest = {
      successCount: number(KEYS.successCount) ?? 0,
      firstSuccessDate: number(KEYS.firstSuccessDate),
      lastPromptDate: number(KEYS.lastPromptDate),
      lastPromptedVersion: storage.getItem(KEYS.lastPromptedVersion) ?? undefined,
    };
  });
  return latest;
}

export function writeReviewState(state: ReviewState): void {
  latest = state;
  withStorage((storage) => {
    for (const [field, key] of Object.entries(KEYS)) {
      const value = state[field as keyof ReviewState];
      if (value !== undefined) storage.setItem(key, String(value));
    }
  });
}

/** Once it has failed, it isn't asked again: it may hold less than we know. */
function withStorage(use: (storage: Storage) => void): void {
  if (!isStorageUsable) return;
  try {
    use(localStorage);
  } catch (error) {
    console.warn("The review state can't be stored", error);
    isStorageUsable = false;
  }
}
