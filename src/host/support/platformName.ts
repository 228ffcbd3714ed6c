import { platform } from "node:os";

const PLATFORM_NAMES: Partial<Record<NodeJS.Platform, string>> = {
  win32: "Windows",
  darwin: "macOS",
  linux: "Linux",
};

/** This machine's operating system, as support knows it. */
export const platformName = PLATFORM_NAMES[platform()] ?? platform();
