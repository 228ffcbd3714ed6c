/** Whether this is the web edition, which leaves out what a browser can't do. */
export function isWeb(): boolean {
  return host.platform === "web";
}
