import { CARRIED } from "../wire.ts";

/**
 * What the page stores belongs to its address, port included. When another program has taken that
 * port, the window opens at the former address first, where the browser gets this page without asking
 * anybody. It leads to the new address and carries along all that is stored.
 */
export function carrierPage(newOrigin: string): string {
  const address = JSON.stringify(`${newOrigin}/${CARRIED}`);
  return `<script>location.replace(${address} + encodeURIComponent(JSON.stringify(localStorage)))</script>`;
}
