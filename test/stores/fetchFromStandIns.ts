/** The addresses where the stand-ins listen. */
export interface StandInUrls {
  readonly appStoreConnect?: string;
  readonly googlePlay?: string;
}

/**
 * A `fetch` that leads each address of a real store to its stand-in. Of other addresses it reaches
 * only loopback ones: no test talks to a real store.
 */
export function fetchFromStandIns(urls: StandInUrls, fetch = globalThis.fetch): typeof fetch {
  const places = new Map([
    ["https://api.appstoreconnect.apple.com", urls.appStoreConnect],
    ["https://itunes.apple.com", urls.appStoreConnect],
    ["https://androidpublisher.googleapis.com", urls.googlePlay],
    ["https://oauth2.googleapis.com", urls.googlePlay],
  ]);
  return async (input, init) => {
    const address = input instanceof Request ? input.url : input.toString();
    const url = new URL(address);
    const place = places.get(url.origin);
    // The address is not normalized here: what the application sent is what arrives.
    if (place !== undefined) return await fetch(place + address.slice(url.origin.length), init);
    if (url.hostname !== "127.0.0.1") throw new Error(`No stand-in for ${url.origin}`);
    return await fetch(input, init);
  };
}
