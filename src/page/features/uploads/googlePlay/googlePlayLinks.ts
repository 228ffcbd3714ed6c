/**
 * Fixed addresses of the Play Console and Google's authorization guide.
 */
export const PLAY_CONSOLE_URL = "https://play.google.com/console";
export const AUTHORIZATION_GUIDE_URL =
  "https://developers.google.com/android-publisher/authorization";
