const RETRY_MS = 500;

export interface FetchedFile {
  readonly blob: Blob;
  /** The file's, as its server tells it: another one after each change. */
  readonly version: string | null;
}

/**
 * Fetches a file from the host; fails where there is none. While the host can't be reached it waits:
 * a screenshot must not be drawn without its pictures and fonts.
 */
export async function fetchFile(address: string, options?: RequestInit): Promise<FetchedFile> {
  for (;;) {
    const response = await fetch(address, options).catch(failedOnTheWay(address));
    if (response && !response.ok) throw new Error(`${address}: status ${response.status}`);
    const blob = await response?.blob().catch(failedOnTheWay(address));
    if (response && blob) return { blob, version: response.headers.get("etag") };
    await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
  }
}

/** Only the host comes back: an address within the page that is gone stays so. */
function failedOnTheWay(address: string): (error: unknown) => undefined {
  return (error) => {
    if (!new URL(address, location.href).protocol.startsWith("http")) throw error;
  };
}
