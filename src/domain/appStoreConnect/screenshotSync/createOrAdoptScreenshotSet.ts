import { Retryable, StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import { ASCDisplayType } from "../ASCDisplayType.ts";
import type { ASCScreenshotSetParent } from "../ASCScreenshotSetParent.ts";
import type { WriterContext } from "./WriterContext.ts";
import { isTransient } from "./storeErrors.ts";

/** A set that an attempt made before its answer got lost is taken for the new one. */
export function createOrAdoptScreenshotSet(
  { api, retryPolicy, sleep }: WriterContext,
  parent: ASCScreenshotSetParent,
  displayType: ASCDisplayType,
  signal?: AbortSignal,
): Promise<string> {
  const value = ASCDisplayType.appStoreConnectValue(displayType);

  const attempt = async (): Promise<string> => {
    try {
      return (await api.createScreenshotSet(parent, value)).id;
    } catch (error) {
      if (!isTransient(error)) throw error;
      const made = StoreRetryPolicy.reachedServer(error) ? await find(error) : undefined;
      if (made !== undefined) return made;
      throw new Retryable(error);
    }
  };

  /** Without knowing whether there is a set already, another must not be made. */
  const find = async (createError: unknown): Promise<string | undefined> => {
    const sets = await api.listScreenshotSets(parent).catch(() => {
      throw createError;
    });
    return sets.find(({ attributes }) => attributes.screenshotDisplayType === value)?.id;
  };

  return StoreRetryPolicy.attempting(retryPolicy, attempt, {
    signal,
    sleep: (ms) => sleep(ms, signal),
  });
}
