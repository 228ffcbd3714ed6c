import type { Page } from "playwright";
import type { Fault } from "#test/stores/StandInServer.ts";

/** A store that answers only once the window is gone: the application waits for that before it ends. */
export const silentUntilClosed = (page: Page): Fault => ({
  kind: "silence",
  until: new Promise((resolve) => page.once("close", resolve)),
});
