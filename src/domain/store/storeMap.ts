/** The stores limit how much an account may ask of them. */
export const STORE_CONCURRENCY = 4;

/**
 * Runs a store call for every item, few at a time, and gives the results in the items' order. The
 * first failure fails it all: no further call begins, and those that run are waited for.
 */
export async function storeMap<T, R>(
  items: readonly T[],
  operation: (item: T) => Promise<R>,
): Promise<R[]> {
  const results: R[] = [];
  let next = 0;
  let failure: { readonly error: unknown } | undefined;
  const work = async () => {
    while (next < items.length) {
      const index = next;
      next += 1;
      try {
        results[index] = await operation(items[index]!);
      } catch (error) {
        next = items.length;
        failure ??= { error };
      }
    }
  };
  await Promise.all(Array.from({ length: Math.min(STORE_CONCURRENCY, items.length) }, work));
  if (failure) throw failure.error;
  return results;
}
