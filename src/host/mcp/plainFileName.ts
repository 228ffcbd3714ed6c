// oxlint-disable-next-line no-control-regex
const REFUSED = /[\x00-\x1f<>:"/\\|?*]|[. ]$/;
const DEVICE = /^(?:con|prn|aux|nul|conin\$|conout\$|(?:com|lpt)[1-9¹²³])(?:\.|$)/i;

/** Whether every file system takes the text as the name of one file, on Windows too. */
export function plainFileName(name: string): boolean {
  return name !== "" && !REFUSED.test(name) && !DEVICE.test(name);
}
