/** A sheet's proportions as the showcase settings offer them. */
export interface ShowcaseAspectPreset {
  readonly id: string;
  readonly label: string;
  /** Width divided by height. */
  readonly ratio: number;
  /**
   * The ratio as text for display; it is written by hand and must agree with `ratio`.
   */
  readonly shortRatio: string;
  /** English in every interface language. */
  readonly hint: string;
}

/**
 * Neighbouring ratios lie more than 0.1 apart, so the default tolerance can match one preset at
 * most. With a wide tolerance the earlier entry wins, even if a later one is closer.
 */
const ALL: readonly ShowcaseAspectPreset[] = [
  {
    id: "social",
    label: "Social",
    ratio: 1.91,
    shortRatio: "1.91:1",
    hint: "X, Facebook, LinkedIn",
  },
  { id: "square", label: "Square", ratio: 1, shortRatio: "1:1", hint: "Instagram feed" },
  {
    id: "portrait",
    label: "Portrait",
    ratio: 4 / 5,
    shortRatio: "4:5",
    hint: "Instagram portrait",
  },
  {
    id: "story",
    label: "Story",
    ratio: 9 / 16,
    shortRatio: "9:16",
    hint: "Stories, Reels, TikTok",
  },
  { id: "youtube", label: "YouTube", ratio: 16 / 9, shortRatio: "16:9", hint: "YouTube thumbnail" },
  { id: "pinterest", label: "Pinterest", ratio: 2 / 3, shortRatio: "2:3", hint: "Pinterest pin" },
];

export const ShowcaseAspectPreset = { ALL, matching };

function matching(ratio: number, tolerance = 0.01): ShowcaseAspectPreset | undefined {
  // The limit itself doesn't match: 1.78 finds 16:9, being about 0.002 away, while 0.78 is 0.02
  // from 4:5 and finds nothing.
  return ALL.find((preset) => Math.abs(preset.ratio - ratio) < tolerance);
}
