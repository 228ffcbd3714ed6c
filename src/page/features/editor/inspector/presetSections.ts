import { DISPLAY_CATEGORIES, DisplayCategory } from "#domain/document/rows/DisplayCategory.ts";
import { ScreenshotSize } from "#domain/document/rows/ScreenshotSize.ts";
import type { SelectSection } from "#page/ui/controls/Select.tsx";

/** The sizes that the stores take, by display and in one orientation where a display can be turned. */
export const PRESET_SECTIONS = {
  portrait: presetSections(false),
  landscape: presetSections(true),
};

function presetSections(landscape: boolean): readonly SelectSection<string>[] {
  return DISPLAY_CATEGORIES.map((category) => ({
    title: category.name,
    options: DisplayCategory.canonicalSizes(category)
      .map((size) =>
        category.hasFixedOrientation ? size : ScreenshotSize.oriented(size, landscape),
      )
      .map((size) => ({
        value: ScreenshotSize.tag(size),
        label: ScreenshotSize.compactLabel(size),
      })),
  }));
}
