/** The number of screenshots that a store holds in one language, by the place that holds them. */
export type RemoteScreenshotCounts = Readonly<Record<string, number | undefined>>;

/** What the store holds where a row will go, in one language. */
export type StoreRemoteScreenshotStatus =
  | { readonly kind: "present"; readonly count: number }
  /** There are screenshots of other types only. */
  | { readonly kind: "missingForThisType" }
  | { readonly kind: "empty" };

export const StoreRemoteScreenshotStatus = { resolve };

/** None while the counts, or the row's place, aren't known. */
function resolve(
  counts: RemoteScreenshotCounts | undefined,
  key: string | undefined,
): StoreRemoteScreenshotStatus | undefined {
  if (!counts || key === undefined) return undefined;
  const count = counts[key] ?? 0;
  if (count > 0) return { kind: "present", count };
  const holdsOthers = Object.values(counts).some((others = 0) => others > 0);
  return { kind: holdsOthers ? "missingForThisType" : "empty" };
}
