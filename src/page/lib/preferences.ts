/** Small records that outlive the run, kept in the page's local storage. */

/** The stored value under a key; undefined when there is none or it can't be read. */
export function readPreference(key: string): unknown {
  try {
    const text = localStorage.getItem(key);
    return text === null ? undefined : JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** Without storage the value lives for this run only. */
export function writePreference(key: string, value: unknown): void {
  try {
    localStorage.setItem(key, JSON.stringify(value));
  } catch (error) {
    console.warn(`Couldn't store the preference "${key}"`, error);
  }
}
