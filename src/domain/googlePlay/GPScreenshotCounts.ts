import type { GPImageType } from "./GPImageType.ts";

/**
 * The number of screenshots by listing language; null for one in which the app has no store
 * listing. A language whose screenshots couldn't be counted is absent.
 */
export type GPScreenshotCounts = Readonly<
  Record<string, Readonly<Partial<Record<GPImageType, number>>> | null>
>;
