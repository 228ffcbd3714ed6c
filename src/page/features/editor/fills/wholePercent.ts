/** A share of one as a percentage, its fraction cut off. */
export function wholePercent(share: number): string {
  return `${Math.trunc(share * 100)}%`;
}
