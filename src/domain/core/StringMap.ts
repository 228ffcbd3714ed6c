/**
 * A map keyed by texts from outside: language codes, shape ids, translation keys. It has no
 * prototype, so that a key such as "constructor" or "__proto__" is a key like any other. A spread
 * would lose that: make and change maps with the functions here.
 */
export type StringMap<T> = Readonly<Record<string, T>>;

export const StringMap = { empty, from, copy, with: withEntry, without };

/** Objects made by it inherit nothing, like those of `Object.create(null)`, and are faster. */
const Bare = function () {} as unknown as new () => Record<string, never>;
Bare.prototype = Object.create(null);

/** A map without entries, which may be filled. */
function empty<T>(): Record<string, T> {
  return new Bare();
}

function from<T>(entries: Iterable<readonly [string, T]>): StringMap<T> {
  const map = empty<T>();
  for (const [key, value] of entries) map[key] = value;
  return map;
}

/** A copy that may be filled. `Object.assign` takes four times as long with a thousand entries. */
function copy<T>(map: StringMap<T>): Record<string, T> {
  const copied = empty<T>();
  for (const key of Object.keys(map)) copied[key] = map[key]!;
  return copied;
}

function withEntry<T>(map: StringMap<T>, key: string, value: T): StringMap<T> {
  const changed = copy(map);
  changed[key] = value;
  return changed;
}

/** The very same map when it has no such key. */
function without<T>(map: StringMap<T>, key: string): StringMap<T> {
  return Object.hasOwn(map, key) ? from(Object.entries(map).filter(([k]) => k !== key)) : map;
}
