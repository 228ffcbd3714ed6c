import type { ReactElement } from "react";
import { useStore } from "zustand";
import type { ScreenshotRow as Row } from "#domain/document/records.ts";
import { ScreenshotRow } from "#domain/document/ScreenshotRow.ts";
import { ScreenshotSize } from "#domain/document/ScreenshotSize.ts";
import { classes } from "#page/ui/classes.ts";
import { useEditor } from "../EditorContext.ts";
import { BackgroundSection } from "./BackgroundSection.tsx";
import styles from "./Inspector.module.css";

/** The settings of a whole row. */
export function RowInspector({ row }: { readonly row: Row }): ReactElement {
  const isPreviewing = useStore(useEditor().store, ({ previewingRows }) =>
    previewingRows.has(row.id),
  );
  return (
    <>
      <header className={styles.head}>
        <h2 className={classes(styles.name, !row.label && styles.dimmed)}>
          {ScreenshotRow.displayLabel(row)}
        </h2>
        <span className={styles.size}>
          {ScreenshotSize.label({ width: row.templateWidth, height: row.templateHeight })}
        </span>
      </header>
      {!isPreviewing && <BackgroundSection row={row} />}
    </>
  );
}
