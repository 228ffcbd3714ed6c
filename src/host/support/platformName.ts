import { platform } from "node:os";
import { PLATFORM_NAMES } from "#shared/platformNames.ts";

/** This machine's operating system, as support knows it. */
export const platformName = PLATFORM_NAMES[platform()] ?? platform();
