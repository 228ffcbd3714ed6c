/*
 * Picks the `System` for a platform; whatever is neither macOS nor Windows gets the Linux one.
 */
import { linux } from "./linux.ts";
import { macos } from "./macos.ts";
import type { System } from "./System.ts";
import { windows } from "./windows.ts";

export function systemOf(platform: NodeJS.Platform): System {
  if (platform === "darwin") return macos;
  return platform === "win32" ? windows : linux;
}
