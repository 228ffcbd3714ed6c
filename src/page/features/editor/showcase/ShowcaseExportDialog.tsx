/*
 * Lets the user compose showcase sheets in a modal, with a preview and a settings panel fed from
 * the same state. The chosen rows and the excluded screenshots are two sets of ids held here,
 * while the config and the background come from useShowcaseSettings. Both sets are combined with
 * the candidate rows into one selection, which decides the previewed rows, the sample row, the
 * summary text and whether Export is enabled. Nothing is rendered to a file here: Export saves the
 * settings and hands the config, the resources and both sets to onExport.
 */
import { type ReactElement, useMemo, useState } from "react";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import {
  ShowcaseExportSelection,
  type ShowcaseSelectionSummary,
} from "#domain/export/ShowcaseExportSelection.ts";
import { ShowcaseLayout } from "#domain/export/ShowcaseLayout.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import { showcaseResources } from "#render/exports/renderShowcase.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import styles from "./ShowcaseExportDialog.module.css";
import { ShowcasePreviewColumn } from "./ShowcasePreview.tsx";
import { ShowcaseSettingsPanel } from "./ShowcaseSettingsPanel.tsx";
import { sizeText } from "./sizeText.ts";
import { useShowcaseSettings } from "./useShowcaseSettings.ts";
import type { ResolveRow } from "./useTiles.ts";

export interface ShowcaseExportRequest {
  readonly config: ShowcaseExportConfig;
  /** Knows the picked background picture beside the project's. */
  readonly res: RenderResources;
  /**
   * Ids instead of rows, so that the receiver can build the selection again from the rows as they
   * are at the time of the export.
   */
  readonly selectedRowIds: ReadonlySet<string>;
  readonly excludedTemplateIds: ReadonlySet<string>;
}

interface ShowcaseExportDialogProps {
  readonly candidateRows: readonly ScreenshotRow[];
  readonly res: ResourceLoader;
  readonly localeCode: string;
  readonly resolveRow: ResolveRow;
  readonly onExport: (request: ShowcaseExportRequest) => void;
  readonly onClose: () => void;
}

/** Composes showcase sheets: their preview beside what decides on them. */
export function ShowcaseExportDialog(props: ShowcaseExportDialogProps): ReactElement {
  const { candidateRows, res, localeCode, resolveRow, onExport, onClose } = props;
  const settings = useShowcaseSettings();
  // While isReady is false, an empty box stands in for the preview. It is also the key of the
  // Export button: the button is mounted anew once it turns true, and autoFocus takes effect only
  // on mounting.
  const { config, background, isReady } = settings;
  // Starts with every candidate selected. The initializer runs only on the first render, so a row
  // that joins the candidates while the dialog is open stays unselected until it is ticked.
  const [selectedRowIds, setSelectedRowIds] = useState<ReadonlySet<string>>(
    () => new Set(candidateRows.map(({ id }) => id)),
  );
  // Kept as exclusions, so an empty set means that every screenshot is shown.
  const [excludedTemplateIds, setExcludedTemplateIds] = useState<ReadonlySet<string>>(new Set());
  const [isResetting, setIsResetting] = useState(false);

  // Without the memo, each config edit would hand the preview new objects. With it, the row
  // objects stay the same until the candidates or one of the sets change.
  const selection = useMemo(
    () => ShowcaseExportSelection.make(candidateRows, selectedRowIds, excludedTemplateIds),
    [candidateRows, selectedRowIds, excludedTemplateIds],
  );
  // The preview's drawing effect depends on the identity of this object, so making it on every
  // render would compose each nearby sheet again each time.
  const sheetRes = useMemo(() => showcaseResources(res, background?.image), [res, background]);
  const sampleRow = ShowcaseExportSelection.sampleRow(selection);
  const isEmpty = selection.selectedRowsOrdered.length === 0;

  // Saving belongs to exporting: Cancel calls onClose alone and never gets here. The settings are
  // saved first because onExport may close the dialog.
  const exportSheets = () => {
    settings.save();
    onExport({ config, res: sheetRes, selectedRowIds, excludedTemplateIds });
  };
  return (
    <Modal label={t("Showcase Export")} className={styles.dialog} onDismiss={onClose}>
      <div className={styles.body}>
        {isReady ? (
          <ShowcasePreviewColumn
            rows={selection.selectedRowsOrdered}
            {...{ config, localeCode, res, sheetRes, resolveRow }}
          />
        ) : (
          <div className={styles.waiting} />
        )}
        <ShowcaseSettingsPanel
          {...{ candidateRows, selectedRowIds, excludedTemplateIds, config, sampleRow }}
          onSelectedRowIds={setSelectedRowIds}
          onExcludedTemplateIds={setExcludedTemplateIds}
          onConfig={settings.edit}
          backgroundAddress={background?.image.address}
          predictedOutputDimensions={sampleRow ? predictedSize(sampleRow, config) : ""}
          onReset={() => setIsResetting(true)}
          onPickBackground={(file) => void settings.pickBackground(file)}
          onRemoveBackground={settings.removeBackground}
        />
      </div>
      <footer className={styles.footer}>
        <span role="status" className={styles.summary}>
          {candidateRows.length > 1 && summaryText(ShowcaseExportSelection.summary(selection))}
        </span>
        <Button onClick={onClose}>{t("Cancel")}</Button>
        {/* Until the stored settings are there, an export would replace them by the defaults. */}
        <Button
          key={`${isReady}`}
          look="primary"
          autoFocus={isReady}
          disabled={isEmpty || !isReady}
          onClick={exportSheets}
        >
          {t("Export…")}
        </Button>
      </footer>
      {isResetting && (
        <ConfirmDialog
          title={t("Reset Showcase Settings?")}
          message={t(
            "Format, background, layout, and excluded screenshots will return to defaults. Row selection is preserved.",
          )}
          confirmLabel={t("Reset")}
          onConfirm={() => {
            // The config and the exclusions live in different places, so both are reset here. The
            // selected rows are left alone, as the message promises.
            settings.reset();
            setExcludedTemplateIds(new Set());
          }}
          onClose={() => setIsResetting(false)}
        />
      )}
    </Modal>
  );
}

/**
 * Makes the same two calls as the caption under a preview, so both show the same figures for the
 * sample row. The layout is made per row, so other rows can come out at other sizes.
 */
function predictedSize(row: ScreenshotRow, config: ShowcaseExportConfig): string {
  const layout = ShowcaseLayout.make(row, config);
  return sizeText(ShowcaseLayout.outputSize(layout, config.maxOutputDimension));
}

/** English in every interface language. */
function summaryText(summary: ShowcaseSelectionSummary): string {
  // Each kind returns its own sentence and there is no fallback, so a new kind needs a case here.
  // A partial summary with count 2 and candidateCount 5 reads "Exporting 2 of 5 rows".
  switch (summary.kind) {
    case "empty":
      return "No rows selected";
    case "all":
      return `Exporting all ${summary.count} rows`;
    case "partial":
      return `Exporting ${summary.count} of ${summary.candidateCount} rows`;
  }
}
