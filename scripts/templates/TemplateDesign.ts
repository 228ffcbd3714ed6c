import type { TemplateCategory } from "#domain/project/ProjectTemplate.ts";
import type { RowDesign } from "./kit/rows.ts";
import type { Picture } from "./kit/screens.ts";

/** A project template as its designer writes it down; the script makes the shipped folder of it. */
export interface TemplateDesign {
  /** The folder's name, which the picker shows as words: "night-run" reads "Night Run". */
  readonly name: string;
  readonly category: TemplateCategory;
  /** What the mock-up devices show, by file name without ending. */
  readonly pictures: Readonly<Record<string, Picture>>;
  readonly rows: readonly RowDesign[];
  readonly preview: PreviewDesign;
}

/** The picture of the template in the picker: screenshots of its first row side by side. */
export interface PreviewDesign {
  /** The first screenshot shown; 0 when absent. */
  readonly first?: number;
  readonly count: number;
  /** The ground around and between the screenshots, as a CSS colour. */
  readonly ground: string;
  /** The space between two screenshots, in pixels of the preview; 0 shows one panorama. */
  readonly gap: number;
  /** Moves the screenshots where they are taller than the preview: 0 shows their top, 1 their end. */
  readonly align?: number;
}
