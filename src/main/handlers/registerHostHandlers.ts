import type { DesktopShell } from "../shell/DesktopShell.ts";
import { registerProjectHandlers } from "./projectHandlers.ts";
import { registerSystemHandlers } from "./systemHandlers.ts";

/** Must end before the first window opens: its page finds every handler in place. */
export async function registerHostHandlers(shell: DesktopShell): Promise<void> {
  await registerProjectHandlers(shell);
  registerSystemHandlers(shell);
}
