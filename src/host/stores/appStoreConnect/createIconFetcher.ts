/*
 * Finds an app's icon through the public iTunes lookup and downloads it, with one cache for
 * addresses and one for pictures. Both hold promises, so callers that ask at the same time share
 * one request. Failures never reject: the caller gets undefined.
 */
import { isJsonRecord, type JsonValue } from "#domain/core/json.ts";

const LOOKUP_URL = "https://itunes.apple.com/lookup";

/**
 * The public icons of apps, by bundle id. An icon's address is looked up once in a run; a picture that
 * didn't arrive is asked for again the next time.
 */
export function createIconFetcher(fetch: typeof globalThis.fetch) {
  const addresses = new Map<string, Promise<string | undefined>>();
  const icons = new Map<string, Promise<Uint8Array | undefined>>();

  const addressOf = (bundleId: string): Promise<string | undefined> => {
    // The error is turned into undefined before the promise is stored, so a failed lookup is
    // remembered as well and isn't repeated.
    const known = addresses.get(bundleId) ?? lookUp(fetch, bundleId).catch(() => undefined);
    addresses.set(bundleId, known);
    return known;
  };
  async function download(bundleId: string): Promise<Uint8Array | undefined> {
    const address = await addressOf(bundleId);
    const response = address === undefined ? undefined : await fetch(address);
    if (response?.ok) return new Uint8Array(await response.arrayBuffer());
    // The body of a refused answer is never read, so it is cancelled to let the connection go.
    await response?.body?.cancel();
    return undefined;
  }

  return (bundleId: string): Promise<Uint8Array | undefined> => {
    const known = icons.get(bundleId);
    if (known) return known;
    const icon = download(bundleId).catch(() => undefined);
    icons.set(bundleId, icon);
    // Runs after the entry is set, since `then` callbacks are never called at once. Only undefined
    // removes the entry; callers already waiting on it still get their answer.
    void icon.then((bytes) => bytes ?? icons.delete(bundleId));
    return icon;
  };
}

async function lookUp(
  fetch: typeof globalThis.fetch,
  bundleId: string,
): Promise<string | undefined> {
  const query = new URLSearchParams({ bundleId, limit: "1" });
  const response = await fetch(`${LOOKUP_URL}?${query.toString()}`);
  const answer = (await response.json()) as JsonValue;
  const results = isJsonRecord(answer) ? answer["results"] : undefined;
  const [app] = Array.isArray(results) ? results : [];
  if (!isJsonRecord(app)) return undefined;
  // The larger picture is preferred, and the smaller one is used when the larger is missing or
  // null.
  const address = app["artworkUrl512"] ?? app["artworkUrl100"];
  return typeof address === "string" ? address : undefined;
}
