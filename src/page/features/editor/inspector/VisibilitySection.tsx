/*
 * Offers two buttons that show or hide everything in a row and a checkbox for the borders and for
 * each shape type. The row stores the types that are hidden, so a box is ticked when its type is
 * absent from that list.
 */
import type { ReactElement } from "react";
import { type ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { SHAPE_TYPES, SHAPE_PLURAL_LABELS } from "#domain/document/shapes/shapeTypes.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Checkbox } from "#page/ui/controls/Checkbox.tsx";
import { useEditor } from "../EditorContext.ts";
import styles from "./Inspector.module.css";
import { InspectorSection } from "./InspectorSection.tsx";

/** Which shapes a row draws and exports, by their type. */
export function VisibilitySection({ row }: { readonly row: ScreenshotRow }): ReactElement {
  // The toggles are told what to flip but not the new value, so the store decides from its own
  // state. The other action takes the wanted visibility, and pressing its button twice changes
  // nothing more.
  const { setAllShapeTypesVisibility, toggleShowBorders, toggleShapeTypeVisibility } =
    useEditor().store.getState();
  return (
    <InspectorSection id="visibility" title={t("Visibility")}>
      <div className={styles.buttons}>
        <Button onClick={() => setAllShapeTypesVisibility(row.id, true)}>{t("Show All")}</Button>
        <Button onClick={() => setAllShapeTypesVisibility(row.id, false)}>{t("Hide All")}</Button>
      </div>
      <div className={styles.checkboxes}>
        <Checkbox
          label={t("Borders")}
          icon="borders"
          checked={row.showBorders}
          onChange={() => toggleShowBorders(row.id)}
        />
        {SHAPE_TYPES.map((type) => (
          <Checkbox
            key={type}
            label={t(SHAPE_PLURAL_LABELS[type])}
            icon={type}
            checked={!row.hiddenShapeTypes.includes(type)}
            onChange={() => toggleShapeTypeVisibility(row.id, type)}
          />
        ))}
      </div>
    </InspectorSection>
  );
}
