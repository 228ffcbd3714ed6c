import type { Host } from "./Host.ts";

declare global {
  /** Stands before the page's first script runs. */
  const host: Host;
}
