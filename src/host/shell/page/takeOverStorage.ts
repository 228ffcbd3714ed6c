import { CARRIED } from "../wire.ts";

/** Stores what the page had under its former address, if this load brings it along. */
export function takeOverStorage(): void {
  if (!location.hash.startsWith(CARRIED)) return;
  const stored = JSON.parse(decodeURIComponent(location.hash.slice(CARRIED.length)));
  // A second window of this run finds newer settings.
  if (localStorage.length === 0) Object.assign(localStorage, stored);
  history.replaceState(null, "", "/");
}
