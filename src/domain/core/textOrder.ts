/** Orders texts by their UTF-16 code units, whatever the language. */
export function textOrder(a: string, b: string): number {
  if (a === b) return 0;
  return a < b ? -1 : 1;
}
