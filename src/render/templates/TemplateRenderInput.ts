import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";

/** One screenshot of a row, as a drawing is asked for it. */
export interface TemplateRenderInput {
  /** The row as the language shows it. */
  readonly row: ScreenshotRow;
  readonly index: number;
  /** The language whose own background pictures are drawn. */
  readonly localeCode: string;
}
