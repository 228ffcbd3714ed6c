/** The artwork that comes with the application, compiled in as text. */
import { SvgContent } from "#domain/document/shapes/SvgContent.ts";

export interface SvgPreset {
  /** The file's name, by which agents ask for it. */
  readonly id: string;
  /** The markup: one outline, as an SVG shape stores it. */
  readonly content: string;
}

const files = import.meta.glob<string>("../../../../../resources/svg-presets/*.svg", {
  query: "?raw",
  import: "default",
  eager: true,
});

const byNumber = new Intl.Collator("en", { numeric: true });

export const SVG_PRESETS: readonly SvgPreset[] = Object.entries(files)
  .map(([path, markup]) => ({
    id: path.slice(path.lastIndexOf("/") + 1, -".svg".length),
    content: SvgContent.sanitize(markup),
  }))
  .toSorted((a, b) => byNumber.compare(a.id, b.id));
