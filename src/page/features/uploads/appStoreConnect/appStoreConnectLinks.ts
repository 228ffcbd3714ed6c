export const APPS_URL = "https://appstoreconnect.apple.com/apps";
export const API_KEYS_URL = "https://appstoreconnect.apple.com/access/integrations/api";
export const API_GUIDE_URL = "https://developer.apple.com/documentation/appstoreconnectapi";

/** Where an app's experiments are. */
export function distributionUrl(appId: string): string {
  return `${APPS_URL}/${encodeURIComponent(appId)}/distribution`;
}
