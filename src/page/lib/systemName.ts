import { PLATFORM_NAMES } from "#shared/platformNames.ts";

/** The operating system that the application runs on. */
export function systemName(): string {
  return PLATFORM_NAMES[host.platform] ?? host.platform;
}
