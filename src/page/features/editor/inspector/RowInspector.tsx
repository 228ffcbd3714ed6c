/*
 * Shows a row's name and size, and below them either its settings or, during a preview, the panel
 * that leads out of it. The size mode is held here and handed to SizeSection, which is unmounted
 * while the row is previewed. It is derived from the row's size on mount only, so a later resize
 * doesn't switch between presets and custom by itself. The sections write through the store, and
 * the changed row returns as a prop.
 */
import { type ReactElement, useState } from "react";
import { useStore } from "zustand";
import type { ScreenshotRow as Row } from "#domain/document/rows/ScreenshotRow.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ScreenshotSize } from "#domain/document/rows/ScreenshotSize.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { classes } from "#page/ui/classes.ts";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { useEditor } from "../EditorContext.ts";
import { BackgroundSection } from "./BackgroundSection.tsx";
import { DefaultDeviceSection } from "./DefaultDeviceSection.tsx";
import styles from "./Inspector.module.css";
import { InspectorSection } from "./InspectorSection.tsx";
import { PreviewModePanel } from "./PreviewModePanel.tsx";
import { ShapeToolbar } from "./ShapeToolbar.tsx";
import { initialSizeMode, SizeSection } from "./SizeSection.tsx";
import { VisibilitySection } from "./VisibilitySection.tsx";

/** The settings of a whole row. */
export function RowInspector({ row }: { readonly row: Row }): ReactElement {
  // The selector gives a boolean, so the preview of another row doesn't render this inspector
  // again.
  const isPreviewing = useStore(useEditor().store, ({ previewingRows }) =>
    previewingRows.has(row.id),
  );
  // Here, so that it outlasts a preview.
  const [sizeMode, setSizeMode] = useState(() => initialSizeMode(row));
  return (
    <>
      <header className={styles.head}>
        <h2 className={classes(styles.name, !row.label && styles.dimmed)}>
          {ScreenshotRow.displayLabel(row)}
        </h2>
        <span className={styles.size}>
          <bdi dir="ltr">
            {ScreenshotSize.label({ width: row.templateWidth, height: row.templateHeight })}
          </bdi>
        </span>
      </header>
      {isPreviewing ? (
        <PreviewModePanel rowId={row.id} />
      ) : (
        <>
          <SizeSection row={row} mode={sizeMode} onMode={setSizeMode} />
          <DefaultDeviceSection row={row} />
          <BackgroundSection row={row} />
          <InspectorSection id="shapes" title={t("Shapes")}>
            <ShapeToolbar rowId={row.id} />
          </InspectorSection>
          <VisibilitySection row={row} />
          <UploadSection row={row} />
        </>
      )}
    </>
  );
}

/**
 * The updater spreads the row that the store passes in, not the row of the last render, so that it
 * replaces the one flag and keeps whatever else the row holds by then.
 */
function UploadSection({ row }: { readonly row: Row }): ReactElement {
  const { updateRow } = useEditor().store.getState();
  return (
    <InspectorSection id="other" title={t("Other")}>
      <Switch
        spread
        label={t("Exclude when uploading to App Store Connect")}
        checked={row.excludeFromAppStoreConnect}
        onChange={(excludeFromAppStoreConnect) =>
          updateRow(row.id, "Edit Row", (edited) => ({ ...edited, excludeFromAppStoreConnect }))
        }
      />
    </InspectorSection>
  );
}
