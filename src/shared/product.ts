/** Where the published application stands in the world: its website, its store page, its updates. */

export const WEBSITE_URL = "https://zentarro.app";
export const STORE_REVIEW_URL = "ms-windows-store://review/?ProductId=9NZTRR0SHOTS";
export const VERSION_HISTORY_URL = "https://zentarro.app/changes";
export const UPDATE_FEED_URL = "https://zentarro.app/updates/windows.json";
