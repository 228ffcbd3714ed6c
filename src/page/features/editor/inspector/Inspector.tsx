/*
 * Renders the sidebar and decides which panel fills it. The selected row, the selected shape ids,
 * the rows in preview and a setting go into InspectorContent.resolve, whose kind picks the empty
 * note, the row's panel or the shapes' panel. The same setting picks the range of widths, and the
 * divider writes the width the user drags to into the saved preferences.
 */
import { type ReactElement, useRef } from "react";
import { useStore } from "zustand";
import { clamp } from "#domain/core/numbers.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { InspectorPrefs, inspectorPrefs } from "#page/settings/inspectorPrefs.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { SIDEBAR } from "#page/ui/menus/Panel.tsx";
import { ResizableDivider } from "#page/ui/ResizableDivider.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import { region } from "../useRegionKeys.ts";
import { useSteadyPlace } from "../useSteadyPlace.ts";
import styles from "./Inspector.module.css";
import { InspectorContent } from "./InspectorContent.ts";
import { RowInspector } from "./RowInspector.tsx";
import { SelectionInspector } from "./SelectionInspector.tsx";

/** The widths in pixels; wider where it also holds the properties of shapes. */
const WIDTHS = {
  withShapes: { min: 250, max: 360, initial: 280 },
  rowsOnly: { min: 220, max: 320, initial: 260 },
};

/** The sidebar at the trailing edge of the editor, for the selected row or its selected shapes. */
export function Inspector({ store }: { readonly store: EditorStore }): ReactElement {
  // Besides the content, this decides the width range and the wording of the empty note.
  const includesShapes = useStore(appSettings, ({ selectionInspector }) => selectionInspector);
  // Undefined until the user has set a width, and again after the divider is reset; the initial
  // width then applies.
  const saved = useStore(inspectorPrefs, (prefs) => prefs.width);
  // Looked up in the document on each change, so edits to the row reach the panel. Without a row
  // the kind is "empty".
  const row = useStore(store, ({ document, selection }) =>
    ProjectData.row(document, selection.rowId),
  );
  const shapeIds = useStore(store, ({ selection }) => selection.shapeIds);
  const previewing = useStore(store, ({ previewingRows }) => previewingRows);
  // Both shape kinds lead to the same SelectionInspector. The row's panel is keyed by the row's
  // id, so selecting another row mounts a fresh one and no local state carries over.
  const { kind } = InspectorContent.resolve(row, shapeIds, previewing, includesShapes);

  const content = useRef<HTMLDivElement>(null);
  useSteadyPlace(content);

  const { min, max, initial } = includesShapes ? WIDTHS.withShapes : WIDTHS.rowsOnly;
  // The limit applies to what is shown, not to what is saved. A saved 350 fits with shapes (250 to
  // 360) but shows as 320 with rows only, and it is 350 again once the setting is turned back.
  const width = clamp(saved ?? initial, min, max);
  return (
    <aside
      {...SIDEBAR}
      tabIndex={-1}
      data-tour="inspector"
      aria-label={t("Inspector")}
      className={styles.sidebar}
      style={{ width }}
    >
      <ResizableDivider
        label={t("Resize inspector")}
        value={width}
        min={min}
        max={max}
        reverse={document.documentElement.dir === "rtl"}
        onChange={InspectorPrefs.setWidth}
        onReset={() => InspectorPrefs.setWidth(undefined)}
      />
      <div ref={content} {...region("inspector")} className={styles.content}>
        {kind === "empty" && <Nothing includesShapes={includesShapes} />}
        {kind === "row" && row && <RowInspector key={row.id} row={row} />}
        {(kind === "shape" || kind === "shapes") && <SelectionInspector />}
      </div>
    </aside>
  );
}

/**
 * The icon and both texts follow the setting, so that shapes are mentioned only where selecting
 * one would show something here.
 */
function Nothing({ includesShapes }: { readonly includesShapes: boolean }): ReactElement {
  return (
    <div className={styles.nothing}>
      <Icon name={includesShapes ? "pointer" : "rows"} size={24} />
      <p className={styles.nothingTitle}>
        {includesShapes ? t("No Selection") : t("No Row Selected")}
      </p>
      <p>
        {includesShapes
          ? t("Select a row or a shape to edit it here.")
          : t("Select a row to edit its settings.")}
      </p>
    </div>
  );
}
