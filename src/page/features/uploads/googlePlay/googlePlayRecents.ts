import { readPreference, writePreference } from "#page/lib/preferences.ts";

const KEY = "googlePlayRecentPackageNames";
const MOST = 5;

/** The package names of earlier uploads, newest first: Google Play has no list of the account's apps. */
export const googlePlayRecents = { load, remember };

function load(): readonly string[] {
  const stored = readPreference(KEY);
  return Array.isArray(stored) ? stored.filter((name) => typeof name === "string") : [];
}

function remember(name: string): void {
  const trimmed = name.trim();
  if (trimmed === "") return;
  const others = load().filter((known) => known !== trimmed);
  writePreference(KEY, [trimmed, ...others].slice(0, MOST));
}
