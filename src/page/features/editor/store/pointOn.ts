import type { Point } from "#domain/core/geometry.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";

/** A point of a row as later documents have it: it belongs to its screenshot, which may be moved or resized. */
export function pointOn(document: ProjectData, rowId: string, { x, y }: Point) {
  const row = ProjectData.row(document, rowId);
  const index = row ? ScreenshotRow.templateIndexAt(row, x) : 0;
  const templateId = row?.templates[index]?.id;
  return (later: ProjectData): Point | undefined => {
    const now = ProjectData.row(later, rowId);
    const place = now?.templates.findIndex(({ id }) => id === templateId) ?? -1;
    if (!row || !now || place < 0) return undefined;
    const within = x - ScreenshotRow.templateOriginX(row, index);
    return {
      x:
        ScreenshotRow.templateOriginX(now, place) +
        (within * now.templateWidth) / row.templateWidth,
      y: (y * now.templateHeight) / row.templateHeight,
    };
  };
}
