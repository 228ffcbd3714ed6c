import type { DesktopShell } from "../shell/DesktopShell.ts";
import { registerProjectHandlers } from "./projectHandlers.ts";
import { registerSystemHandlers } from "./systemHandlers.ts";

/** Called before the first window opens: its page finds every handler in place. */
export function registerHostHandlers(shell: DesktopShell): void {
  registerProjectHandlers(shell);
  registerSystemHandlers(shell);
}
