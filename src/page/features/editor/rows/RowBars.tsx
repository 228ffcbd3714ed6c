import { type ReactElement, useRef } from "react";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { useNearness } from "#page/lib/useNearness.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import styles from "../canvas/canvas.module.css";
import type { EditorStore } from "../store/EditorStore.ts";
import { TemplateBar } from "./TemplateBar.tsx";
import { buttonSlots } from "./visibleButtons.ts";

/** How near the edge of what is seen the buttons are made, in pixels: before the user gets there. */
const MARGIN = 300;

interface RowBarsProps {
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  readonly row: ScreenshotRow;
  readonly localeCode: string;
  /** The width of one screenshot, in screen pixels. */
  readonly templateWidth: number;
}

/**
 * The bar under each screenshot of a row. A project has hundreds, full of buttons, so only those of
 * rows in view have them.
 */
export function RowBars(props: RowBarsProps): ReactElement {
  const { store, loader, row, localeCode, templateWidth } = props;
  const bars = useRef<HTMLDivElement>(null);
  const isNear = useNearness(bars, MARGIN, { scrollMargin: MARGIN });
  return (
    <div ref={bars} className={styles.bars}>
      {row.templates.map((template, index) => (
        <div key={template.id} style={{ width: templateWidth }} dir={document.documentElement.dir}>
          <TemplateBar
            {...{ store, loader, template, localeCode, index, isNear }}
            rowId={row.id}
            count={row.templates.length}
            slots={buttonSlots(templateWidth)}
          />
        </div>
      ))}
    </div>
  );
}
