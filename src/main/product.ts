/** What identifies the published application to the system, its store and its update feed. */

export const APPLICATION_ID = "app.zentarro.Zentarro";
export const MICROSOFT_STORE_ID = "9NZTRR0SHOTS";

export const VERSION_HISTORY_URL = "https://zentarro.app/changes";
export const UPDATE_FEED_URL = "https://zentarro.app/updates/windows.json";
