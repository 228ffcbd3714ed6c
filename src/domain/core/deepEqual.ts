/**
 * Equality by content of records, lists, maps and scalars. A field that is absent equals one that
 * is undefined; unknown keys, which stand under a symbol, take no part. What two documents share
 * is equal without a look inside.
 */
export function deepEqual(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (typeof a !== "object" || typeof b !== "object" || a === null || b === null) return false;
  if (Array.isArray(a) || Array.isArray(b)) {
    return (
      Array.isArray(a) &&
      Array.isArray(b) &&
      a.length === b.length &&
      a.every((element, index) => deepEqual(element, b[index]))
    );
  }
  return (
    Object.keys(a).every((key) => deepEqual(field(a, key), field(b, key))) &&
    Object.keys(b).every((key) => Object.hasOwn(a, key) || field(b, key) === undefined)
  );
}

function field(record: object, key: string): unknown {
  return Object.hasOwn(record, key) ? (record as Record<string, unknown>)[key] : undefined;
}

/** Whether every field is absent; unknown keys don't count. */
export function isUnset(record: object): boolean {
  return Object.values(record).every((value) => value === undefined);
}
