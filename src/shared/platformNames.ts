/** Operating systems, by the names that Node gives them. */
export const PLATFORM_NAMES: Readonly<Record<string, string>> = {
  win32: "Windows",
  darwin: "macOS",
  linux: "Linux",
};
