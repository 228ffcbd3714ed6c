import { mapFew } from "../core/mapFew.ts";

/** The stores limit how much an account may ask of them. */
export const STORE_CONCURRENCY = 4;

/** Runs a store call for every item, as `mapFew` does. */
export function storeMap<T, R>(
  items: readonly T[],
  operation: (item: T) => Promise<R>,
): Promise<R[]> {
  return mapFew(items, STORE_CONCURRENCY, operation);
}
