/** Where the published application stands in the world: its website, its store page, its updates. */

export const WEBSITE_URL = "https://zentarro.app";
export const STORE_REVIEW_URL = "ms-windows-store://review/?ProductId=9NZTRR0SHOTS";
export const VERSION_HISTORY_URL = "https://zentarro.app/changes";
export const UPDATE_FEED_URL = "https://zentarro.app/updates/windows.json";

// Empty until they exist; what names them is then left out.
export const SUPPORT_EMAIL: string = "";
export const PRIVACY_URL: string = "";
export const TERMS_URL: string = "";
