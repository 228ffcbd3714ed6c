import type { DesktopShell } from "../shell/DesktopShell.ts";
import { registerProjectHandlers } from "./registerProjectHandlers.ts";
import { registerSystemHandlers } from "./registerSupportHandlers.ts";

/** Called before the first window opens: its page finds every handler in place. */
export function registerHostHandlers(shell: DesktopShell): void {
  registerProjectHandlers(shell);
  registerSystemHandlers(shell);
}
