/**
 * A map keyed by texts from outside: language codes, shape ids, translation keys. It has no
 * prototype, so that a key such as "constructor" or "__proto__" is a key like any other. A spread
 * would lose that: make and change maps with the functions here.
 */
export type StringMap<T> = Readonly<Record<string, T>>;

export const StringMap = { from, with: withEntry, without };

function from<T>(entries: Iterable<readonly [string, T]>): StringMap<T> {
  const map = Object.create(null) as Record<string, T>;
  for (const [key, value] of entries) map[key] = value;
  return map;
}

function withEntry<T>(map: StringMap<T>, key: string, value: T): StringMap<T> {
  return from([...Object.entries(map), [key, value]]);
}

/** The very same map when it has no such key. */
function without<T>(map: StringMap<T>, key: string): StringMap<T> {
  return Object.hasOwn(map, key) ? from(Object.entries(map).filter(([k]) => k !== key)) : map;
}
