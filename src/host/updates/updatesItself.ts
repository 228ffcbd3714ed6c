import { existsSync } from "node:fs";
import path from "node:path";
import type { BuildFacts } from "../shell/DesktopShell.ts";

/**
 * Whether the application looks for updates: it does where its own installer put it. The Microsoft
 * Store brings its own, and an update would be installed beside the sources from which somebody
 * starts.
 */
export function updatesItself(build: BuildFacts, platform = process.platform): boolean {
  const hasSources = existsSync(path.join(build.resources, "..", "src"));
  return platform === "win32" && build.isInstalled && !build.isMicrosoftStore && !hasSources;
}
