import type { ReactElement, ReactNode, WheelEvent } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isOwnEvent } from "#page/lib/isOwnEvent.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { useEditor } from "../EditorContext.ts";
import { MultiShapeBar } from "./MultiShapeBar.tsx";
import styles from "./PropertiesBar.module.css";
import { SingleShapeBar } from "./SingleShapeBar.tsx";
import { useSelectedShapes } from "./useSelectedShapes.ts";

/** Edits the selected shapes, along the bottom of the editor. */
export function PropertiesBar(): ReactElement | null {
  const selected = useSelectedShapes();
  if (!selected) return null;
  const { row, bases, shapes, localeState } = selected;
  const [base] = bases;
  const [shape] = shapes;
  return base && shape && shapes.length === 1 ? (
    <Strip rowId={row.id} closeLabel={t("Deselect shape (Esc)")}>
      {/* Keyed by the shape, so that what is being typed lands on the shape that it was typed for. */}
      <SingleShapeBar key={base.id} row={row} base={base} shape={shape} localeState={localeState} />
    </Strip>
  ) : (
    <Strip rowId={row.id} closeLabel={t("Deselect all (Esc)")}>
      <MultiShapeBar shapes={shapes} />
    </Strip>
  );
}

interface StripProps {
  readonly rowId: string;
  readonly closeLabel: string;
  readonly children: ReactNode;
}

function Strip({ rowId, closeLabel, children }: StripProps): ReactElement {
  const { store } = useEditor();
  return (
    <section aria-label={t("Common properties")} className={styles.bar}>
      <div className={styles.sections} onWheel={scrollSideways}>
        {children}
      </div>
      <IconButton
        label={closeLabel}
        icon="close"
        onClick={() => store.getState().selectRow(rowId)}
      />
    </section>
  );
}

/** A wheel that only turns up and down moves the strip as well, except over its menus and panels. */
function scrollSideways(event: WheelEvent): void {
  const { currentTarget: strip, deltaX, deltaY } = event;
  if (deltaX !== 0 || !isOwnEvent(event)) return;
  strip.scrollLeft += document.documentElement.dir === "rtl" ? -deltaY : deltaY;
}
