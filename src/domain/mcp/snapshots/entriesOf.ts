import type { StringMap } from "#domain/core/StringMap.ts";

/** What each language has of its own; undefined when none has anything. */
export function entriesOf<Entry, Value>(
  byLanguage: StringMap<Entry>,
  value: (entry: Entry, code: string) => Value | undefined,
): Readonly<Record<string, Value>> | undefined {
  const entries = Object.entries(byLanguage).flatMap(([code, entry]) => {
    const own = value(entry, code);
    return own === undefined ? [] : [[code, own] as const];
  });
  return entries.length > 0 ? Object.fromEntries(entries) : undefined;
}
