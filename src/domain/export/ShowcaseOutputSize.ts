/** An output size that the showcase settings offer; 0 stands for the full size. */
export interface ShowcaseOutputSize {
  readonly id: string;
  readonly label: string;
  readonly caption: string;
  readonly maxDimension: number;
}

/**
 * The values lie so far apart that at most one entry can match within the default tolerance.
 */
const ALL: readonly ShowcaseOutputSize[] = [
  { id: "original", label: "Original", caption: "Full", maxDimension: 0 },
  { id: "xlarge", label: "X-Large", caption: "4000 px", maxDimension: 4000 },
  { id: "large", label: "Large", caption: "2400 px", maxDimension: 2400 },
  { id: "medium", label: "Medium", caption: "1600 px", maxDimension: 1600 },
  { id: "small", label: "Small", caption: "1200 px", maxDimension: 1200 },
];

export const ShowcaseOutputSize = { ALL, matching };

/**
 * The comparison is strict: with the default tolerance 1600.4 finds "medium", while 1600.5 finds
 * nothing. A size that isn't offered gives undefined, not the nearest entry.
 */
function matching(longestSide: number, tolerance = 0.5): ShowcaseOutputSize | undefined {
  return ALL.find((size) => Math.abs(size.maxDimension - longestSide) < tolerance);
}
