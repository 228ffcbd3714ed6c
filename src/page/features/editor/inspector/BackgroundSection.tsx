/*
 * Renders the inspector section that edits a row's background. BackgroundFields reads the row and
 * hands back an edit function, which goes to the store's updateRow together with the row's id.
 * Below it, a switch sets whether the background spans the whole row, but only for styles other
 * than a plain color.
 */
import type { ReactElement } from "react";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { useEditor } from "../EditorContext.ts";
import { BackgroundFields } from "../fills/BackgroundFields.tsx";
import styles from "./Inspector.module.css";
import { InspectorSection } from "./InspectorSection.tsx";

/**
 * Passed to updateRow by the fields and the switch alike, so both kinds of change carry one name.
 */
const STEP = "Edit Background";

/** What is painted behind all screenshots of a row. */
export function BackgroundSection({ row }: { readonly row: ScreenshotRow }): ReactElement {
  const { store } = useEditor();
  const { updateRow } = store.getState();
  // With a single template the switch is disabled but still shows the row's stored value, and a
  // note below it tells what is needed.
  const canSpan = row.templates.length >= 2;
  return (
    <InspectorSection id="background" title={t("Background")}>
      <BackgroundFields
        store={store}
        rowId={row.id}
        background={row}
        update={(edit, continuous) => updateRow(row.id, STEP, edit, continuous)}
      />
      {row.backgroundStyle !== "color" && (
        <>
          <Switch
            spread
            label={t("Stretch across all screenshots")}
            title={
              canSpan
                ? t("Apply background across the entire row instead of repeating per screenshot")
                : t("Requires at least two screenshots in the row")
            }
            checked={row.spanBackgroundAcrossRow}
            disabled={!canSpan}
            onChange={(spanBackgroundAcrossRow) =>
              updateRow(row.id, STEP, (edited) => ({ ...edited, spanBackgroundAcrossRow }))
            }
          />
          {!canSpan && (
            <p className={styles.note}>
              {t("Add at least two screenshots to stretch background across row.")}
            </p>
          )}
        </>
      )}
    </InspectorSection>
  );
}
