/*
 * Puts the host together by handing the shell to each family's register function, along with the
 * parts that this family works with. Nothing is returned or kept here; what the families share,
 * they share through the shell and the parts. A new family has to be called here before a page can
 * use it.
 */
import type { AppMenu } from "../installAppMenu.ts";
import type { McpServer } from "../mcp/createMcpServer.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import type { UpdateService } from "../updates/createUpdateService.ts";
import { registerApplicationHandlers } from "./registerApplicationHandlers.ts";
import { registerDesktopHandlers } from "./registerDesktopHandlers.ts";
import { registerExportHandlers } from "./registerExportHandlers.ts";
import { registerImageSaveHandlers } from "./registerImageSaveHandlers.ts";
import { registerLanguageHandlers } from "./registerLanguageHandlers.ts";
import { registerMcpHandlers } from "./registerMcpHandlers.ts";
import { registerProjectHandlers } from "./registerProjectHandlers.ts";
import { registerReviewHandlers } from "./registerReviewHandlers.ts";
import { registerShowcaseHandlers } from "./registerShowcaseHandlers.ts";
import { registerStoreHandlers, type StoreAccess } from "./registerStoreHandlers.ts";
import { registerSupportHandlers } from "./registerSupportHandlers.ts";
import { registerUpdateHandlers } from "./registerUpdateHandlers.ts";

/**
 * What the handlers need besides the shell. The caller creates these parts and keeps hold of them,
 * so a test can pass its own.
 */
export interface HostParts {
  readonly menu: AppMenu;
  /**
   * Goes to the project handlers and the MCP handlers alike. Both need the same server, since a
   * project saved by the page affects which exports an agent may still join.
   */
  readonly mcp: McpServer;
  /** Absent where the application doesn't update itself. */
  readonly updates?: UpdateService | undefined;
  readonly stores: StoreAccess;
}

/**
 * Every family of services, each in a file beside this one. Called before the first window opens:
 * its page finds every handler in place.
 */
export function registerHostHandlers(shell: DesktopShell, parts: HostParts): void {
  const { menu, mcp, updates, stores } = parts;
  registerApplicationHandlers(shell);
  registerDesktopHandlers(shell);
  registerLanguageHandlers(shell, menu);
  registerProjectHandlers(shell, mcp);
  registerExportHandlers(shell);
  registerImageSaveHandlers(shell);
  registerShowcaseHandlers(shell);
  registerStoreHandlers(shell, stores);
  registerSupportHandlers(shell);
  registerReviewHandlers(shell);
  // Called even when `updates` is undefined, so that a page asking about updates still gets an
  // answer.
  registerUpdateHandlers(shell, updates);
  registerMcpHandlers(shell, mcp);
}
