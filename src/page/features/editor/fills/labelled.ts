import { t } from "#page/lib/interfaceLanguage.ts";
import type { SegmentedOption } from "#page/ui/controls/Segmented.tsx";

/** Of the labels before the fill editor's controls, as wide as the kit's sliders have them. */
export const LABEL_WIDTH = 60;

/** Stored values as options, each named by itself: "color" reads "Color". */
export function labelled<Value extends string>(
  values: readonly Value[],
): readonly SegmentedOption<Value>[] {
  return values.map((value) => ({ value, label: t(capitalized(value)) }));
}

function capitalized(value: string): string {
  return value.charAt(0).toUpperCase() + value.slice(1);
}
