/** "1 screenshot", "3 screenshots" */
export function counted(count: number, noun: string): string {
  // Only exactly 1 is singular, so 0 gives "0 screenshots".
  return `${count} ${noun}${count === 1 ? "" : "s"}`;
}
