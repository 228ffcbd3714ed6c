import { DISPLAY_CATEGORIES } from "#domain/document/rows/DisplayCategory.ts";
import { ScreenshotSize } from "#domain/document/rows/ScreenshotSize.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import type { SelectSection } from "#page/ui/controls/Select.tsx";

/** The sizes that stores ask for, below a section of its own for a selected size of another kind. */
export function sizeOptions(selected: string): readonly SelectSection<string>[] {
  const sections = DISPLAY_CATEGORIES.map(({ name, sizes }) => ({
    title: name,
    options: sizes.map((size) => ({
      value: ScreenshotSize.tag(size),
      label: ScreenshotSize.label(size),
    })),
  }));
  const isListed = sections.some(({ options }) => options.some(({ value }) => value === selected));
  if (isListed) return sections;
  const custom = { value: selected, label: t("%@ Custom", selected.replace("x", "×")) };
  return [{ title: t("Custom"), options: [custom] }, ...sections];
}
