import type { GPImageType } from "./GPImageType.ts";

/** By listing language. A language whose screenshots couldn't be counted is absent. */
export type GPScreenshotCounts = Readonly<
  Record<string, Readonly<Partial<Record<GPImageType, number>>>>
>;
