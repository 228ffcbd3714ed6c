/*
 * Draws each template of a row on a canvas of its own, with a gap between them and rounded
 * corners. It attaches no editing input; the caller owns the ref to the scrolling element and is
 * told when it scrolls.
 */
import type { ReactElement, RefObject, UIEventHandler } from "react";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import styles from "./canvas.module.css";
import { TemplateCanvas } from "./drawing/TemplateCanvas.tsx";

/** The gap between two tiles at 100 %, in screen pixels. */
export const PREVIEW_TILE_GAP = 12;

interface RowPreviewProps {
  readonly row: ScreenshotRow;
  readonly localeCode: string;
  /**
   * Turns the row's own lengths into screen pixels; zoom scales only the gap, which is 6 pixels at
   * a zoom of 0.5.
   */
  readonly displayScale: number;
  readonly zoom: number;
  readonly loader: ResourceLoader;
  readonly scroller: RefObject<HTMLDivElement | null>;
  readonly onScroll: UIEventHandler;
}

/** A row's screenshots apart from each other, as a store shows them. */
export function RowPreview(props: RowPreviewProps): ReactElement {
  const { row, localeCode, displayScale, zoom, loader } = props;
  // The radius is a share of the tile's height on screen: a height of 2000 at a scale of 0.25 with
  // 10 percent gives 50 pixels.
  const { cornerRadiusPercent } = ShowcaseExportConfig.make();
  return (
    <div
      ref={props.scroller}
      dir="ltr"
      className={styles.tiles}
      style={{ gap: PREVIEW_TILE_GAP * zoom }}
      onScroll={props.onScroll}
    >
      {row.templates.map(({ id }, index) => (
        <TemplateCanvas
          key={id}
          row={row}
          index={index}
          localeCode={localeCode}
          displayScale={displayScale}
          loader={loader}
          cornerRadius={(row.templateHeight * displayScale * cornerRadiusPercent) / 100}
        />
      ))}
    </div>
  );
}
