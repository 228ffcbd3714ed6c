/*
 * Reduces three facts about a store connection to one status and gives each status its title.
 */
import { type Wording, wording } from "../core/Wording.ts";

/** How far the connection to a store is set up. */
export type StoreCredentialsStatus = "demoMode" | "connected" | "readyToTest" | "finishSetup";

const TITLES: Readonly<Record<StoreCredentialsStatus, Wording>> = {
  demoMode: wording("Demo mode"),
  connected: wording("Connected"),
  readyToTest: wording("Ready to test"),
  finishSetup: wording("Finish setup"),
};

export const StoreCredentialsStatus = {
  resolve,
  title: (status: StoreCredentialsStatus): Wording => TITLES[status],
};

function resolve(
  isDemoMode: boolean,
  connectionTestPassed: boolean,
  hasCredentials: boolean,
): StoreCredentialsStatus {
  // The order decides: demo mode hides a passed test, and a passed test counts even when
  // `hasCredentials` is false.
  if (isDemoMode) return "demoMode";
  if (connectionTestPassed) return "connected";
  return hasCredentials ? "readyToTest" : "finishSetup";
}
