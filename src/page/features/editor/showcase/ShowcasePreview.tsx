import {
  type ReactElement,
  type RefObject,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import type { Size } from "#domain/core/geometry.ts";
import type { ScreenshotRow as Row } from "#domain/document/rows/ScreenshotRow.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import { ShowcaseLayout } from "#domain/export/ShowcaseLayout.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useNearness } from "#page/lib/useNearness.ts";
import { classes } from "#page/ui/classes.ts";
import { loadShowcaseBackground } from "#render/exports/renderShowcase.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { composeSheet } from "./composeSheet.ts";
import styles from "./ShowcasePreview.module.css";
import { sizeText } from "./sizeText.ts";
import { type ResolveRow, useTiles } from "./useTiles.ts";

/** Screen pixels around the previews, between them, and for a caption. */
const CONTENT_INSET = 24;
const ITEM_SPACING = 24;
const CAPTION_HEIGHT = 24;
/** From this width of the content on, several rows stand in two columns. */
const TWO_COLUMN_THRESHOLD = 720;
const LEAST_SIDE = 80;
/** How far outside the scrolled part a sheet is drawn already. */
const NEAR_MARGIN = 200;

interface PreviewProps {
  readonly config: ShowcaseExportConfig;
  readonly localeCode: string;
  /** Draws the screenshots. */
  readonly res: ResourceLoader;
  /** Draws the background: it knows the picked picture. */
  readonly sheetRes: RenderResources;
  readonly resolveRow: ResolveRow;
}

interface ShowcasePreviewColumnProps extends PreviewProps {
  /** The rows in the order of the export, each with just the screenshots that its sheet shows. */
  readonly rows: readonly Row[];
}

/** The sheet of each row as it will be exported. One fills the space, several scroll. */
export function ShowcasePreviewColumn({
  rows,
  ...preview
}: ShowcasePreviewColumnProps): ReactElement {
  const box = useRef<HTMLDivElement>(null);
  const size = useContentSize(box);
  const width = Math.max(LEAST_SIDE, (size?.width ?? 0) - 2 * CONTENT_INSET);
  const height = Math.max(LEAST_SIDE, (size?.height ?? 0) - 2 * CONTENT_INSET);
  const columns = width >= TWO_COLUMN_THRESHOLD && rows.length >= 2 ? 2 : 1;
  const columnWidth = columns === 2 ? Math.max(LEAST_SIDE, (width - ITEM_SPACING) / 2) : width;
  const isSingle = rows.length === 1;
  return (
    <div ref={box} className={classes(styles.column, rows.length > 1 && styles.scrolling)}>
      {rows.length === 0 && (
        <div className={styles.empty}>
          <strong>{t("No rows selected")}</strong>
          <span>{t("Select at least one row to preview and export.")}</span>
        </div>
      )}
      {rows.length > 0 && size && (
        <div
          className={classes(styles.grid, isSingle && styles.single)}
          style={{
            gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
            padding: CONTENT_INSET,
            gap: ITEM_SPACING,
          }}
        >
          {rows.map((row) => (
            <ShowcaseRowPreview
              key={row.id}
              row={row}
              container={{ width: columnWidth, height: isSingle ? height : Infinity }}
              {...preview}
            />
          ))}
        </div>
      )}
    </div>
  );
}

interface ShowcaseRowPreviewProps extends PreviewProps {
  readonly row: Row;
  /** An unbounded height fits the width only. */
  readonly container: Size;
}

function ShowcaseRowPreview(props: ShowcaseRowPreviewProps): ReactElement {
  const { row, config, container, localeCode, res, sheetRes, resolveRow } = props;
  const layout = useMemo(() => ShowcaseLayout.make(row, config), [row, config]);
  const scale = Math.min(
    1,
    container.width / layout.totalWidth,
    Math.max(1, container.height - CAPTION_HEIGHT) / layout.totalHeight,
  );
  const canvas = useRef<HTMLCanvasElement>(null);
  const isNear = useNearness(canvas, NEAR_MARGIN, { scrollMargin: NEAR_MARGIN });
  // Twice as sharp, for dense screens.
  const tiles = useTiles(row, isNear, Math.min(1, 2 * scale), localeCode, res, resolveRow);
  // Before the page shows the canvas in its new size, unless the background must be decoded first.
  useLayoutEffect(() => {
    if (!isNear || !tiles) return undefined;
    let isLatest = true;
    void loadShowcaseBackground(config, sheetRes).then(() => {
      if (!isLatest || !canvas.current) return;
      const pixelScale = scale * window.devicePixelRatio;
      composeSheet(canvas.current, { row, config, layout, tiles, sheetRes, pixelScale });
    });
    return () => {
      isLatest = false;
    };
  }, [isNear, row, config, layout, scale, tiles, sheetRes]);
  const label = ScreenshotRow.displayLabel(row);
  const width = layout.totalWidth * scale;
  return (
    <figure className={styles.preview} style={{ width }}>
      <canvas
        ref={canvas}
        role="img"
        // English in every interface language.
        aria-label={`Showcase preview of ${label}`}
        data-rendered={tiles ? "" : undefined}
        className={styles.sheet}
        style={{ width, height: layout.totalHeight * scale }}
      />
      <figcaption className={styles.caption}>
        <span className={styles.label}>{label}</span>
        <span dir="ltr" className={styles.size}>
          {sizeText(ShowcaseLayout.outputSize(layout, config.maxOutputDimension))}
        </span>
      </figcaption>
    </figure>
  );
}

/** Absent until the element is on the page. */
function useContentSize(element: RefObject<HTMLElement | null>): Size | undefined {
  const [size, setSize] = useState<Size>();
  useEffect(() => {
    if (!element.current) return undefined;
    const observer = new ResizeObserver(([entry]) => {
      if (!entry) return;
      const { width, height } = entry.contentRect;
      setSize({ width, height });
    });
    observer.observe(element.current);
    return () => observer.disconnect();
  }, [element]);
  return size;
}
