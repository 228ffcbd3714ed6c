/** How far the connection to a store is set up. */
export type StoreCredentialsStatus = "demoMode" | "connected" | "readyToTest" | "finishSetup";

const TITLES: Readonly<Record<StoreCredentialsStatus, string>> = {
  demoMode: "Demo mode",
  connected: "Connected",
  readyToTest: "Ready to test",
  finishSetup: "Finish setup",
};

export const StoreCredentialsStatus = {
  resolve,
  title: (status: StoreCredentialsStatus): string => TITLES[status],
};

function resolve(
  isDemoMode: boolean,
  connectionTestPassed: boolean,
  hasCredentials: boolean,
): StoreCredentialsStatus {
  if (isDemoMode) return "demoMode";
  if (connectionTestPassed) return "connected";
  return hasCredentials ? "readyToTest" : "finishSetup";
}
