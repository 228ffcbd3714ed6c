/**
 * Runs an operation for every item, so many at once, and gives the results in the items' order. The
 * first failure fails it all: no further one begins, and those that run are waited for.
 */
export async function mapFew<T, R>(
  items: readonly T[],
  atOnce: number,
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
  await Promise.all(Array.from({ length: Math.min(atOnce, items.length) }, work));
  if (failure) throw failure.error;
  return results;
}
