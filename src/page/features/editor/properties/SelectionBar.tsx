import type { ReactElement } from "react";
import { useStore } from "zustand";
import { t } from "#page/lib/interfaceLanguage.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { inspectorPrefs } from "#page/settings/inspectorPrefs.ts";
import { InspectorContent } from "../inspector/InspectorContent.ts";
import type { EditorStore } from "../store/EditorStore.ts";
import { region } from "../useRegionKeys.ts";
import styles from "./PropertiesBar.module.css";
import { PropertiesBar } from "./PropertiesBar.tsx";

/**
 * The properties bar, while shapes are selected that the inspector doesn't show. Its place below the
 * canvas stays free for it: nothing moves under the pointer as shapes are selected.
 */
export function SelectionBar({ store }: { readonly store: EditorStore }): ReactElement | null {
  const includesShapes = useStore(appSettings, ({ selectionInspector }) => selectionInspector);
  const isPresented = useStore(inspectorPrefs, ({ presented }) => presented);
  const shows = useStore(store, ({ selection: { rowId, shapeIds }, previewingRows }) => {
    const isPreviewing = rowId !== undefined && previewingRows.has(rowId);
    return InspectorContent.showsPropertiesBar(
      shapeIds.size > 0,
      InspectorContent.showsShapeProperties(includesShapes, isPreviewing),
      isPresented,
    );
  });
  if (includesShapes && isPresented) return null;
  return (
    <div {...region("properties")} className={styles.place}>
      {shows ? (
        <PropertiesBar />
      ) : (
        <p className={styles.hint}>{t("Select a shape to edit it here.")}</p>
      )}
    </div>
  );
}
