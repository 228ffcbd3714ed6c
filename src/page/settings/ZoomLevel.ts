const MIN = 0.25;
const MAX = 3;
const STEP = 0.25;

/** The zoom factors of the editor, 1 for 100 %. */
export const ZoomLevel = {
  MIN,
  MAX,
  STEP,
  PRESETS: Array.from({ length: (MAX - MIN) / STEP + 1 }, (_, index) => MIN + index * STEP),
  label: (level: number): string => `${Math.round(level * 100)}%`,
} as const;
