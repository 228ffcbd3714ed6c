import { type ReactElement, type ReactNode, useEffect } from "react";
import { useStore } from "zustand";
import { Wording } from "#domain/core/Wording.ts";
import type { LocaleDefinition } from "#domain/document/LocaleState.ts";
import type { ExportFormat } from "#domain/export/ExportFileNaming.ts";
import { ariaKeys, isPressed, withKeys } from "#page/lib/commandKeys.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { Button } from "#page/ui/Button.tsx";
import { Select, type SelectOption } from "#page/ui/controls/Select.tsx";
import { isTextEntry, modalOpen } from "#page/ui/keyboardOwnership.ts";
import { Chevron } from "#page/ui/menus/Chevron.tsx";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, SubmenuItem, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import { ProgressBar } from "#page/ui/ProgressBar.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { StatusBanner } from "../Shell.tsx";
import styles from "./ExportControls.module.css";
import type { ExportState } from "./useExport.ts";

const FORMATS: readonly SelectOption<ExportFormat>[] = [
  { value: "png", label: "PNG" },
  { value: "jpeg", label: "JPEG" },
];

interface ExportButtonProps {
  readonly disabled: boolean;
  /** The project's languages, the base first. */
  readonly locales: readonly LocaleDefinition[];
  /** Every language unless one is named. */
  readonly onExport: (format: ExportFormat, localeFilter?: string) => void;
  /** One long picture a row. */
  readonly onExportRows: () => void;
  readonly onShowcase: () => void;
  /** Follows the exports in the menu. */
  readonly uploads: ReactNode;
}

/** The toolbar's export button, with the format beside it and the rarer exports in its menu. */
export function ExportButton(props: ExportButtonProps): ReactElement {
  const { disabled, locales, onExportRows } = props;
  const format = useStore(appSettings, (settings) => settings.exportFormat);
  const exportProject = (localeFilter?: string) => props.onExport(format, localeFilter);
  useExportKey(() => {
    if (!disabled) exportProject();
  });

  return (
    <div className={styles.controls}>
      <Select
        label={t("Format")}
        width={68}
        value={format}
        options={FORMATS}
        onChange={(exportFormat) => appSettings.setState({ exportFormat })}
      />
      <div className={styles.split}>
        <Tip label={withKeys(t("Export All Screenshots to Folder…"), "exportProject")}>
          <Button
            look="primary"
            size="large"
            disabled={disabled}
            aria-keyshortcuts={ariaKeys("exportProject")}
            data-tour="export"
            className={styles.export}
            onClick={() => exportProject()}
          >
            {t("Export…")}
          </Button>
        </Tip>
        <Menu
          label={t("Export options")}
          width={220}
          align="end"
          disabled={disabled}
          trigger={
            <Tip label={t("Export options")}>
              <Button
                look="primary"
                size="large"
                aria-label={t("Export options")}
                disabled={disabled}
                className={styles.options}
              >
                <Chevron />
              </Button>
            </Tip>
          }
        >
          <MenuSection>
            <TextMenuItem onClick={() => exportProject()}>
              {t("Export All Screenshots to Folder…")}
            </TextMenuItem>
            <SubmenuItem label={t("Export Rows")} width={140}>
              <TextMenuItem onClick={onExportRows}>{t("Continuous")}</TextMenuItem>
              <TextMenuItem onClick={props.onShowcase}>{t("Showcase")}</TextMenuItem>
            </SubmenuItem>
            {locales.length > 1 && (
              <SubmenuItem label={t("Export Locale")} width={180}>
                {locales.map(({ code, label }) => (
                  <TextMenuItem key={code} onClick={() => exportProject(code)}>
                    {label}
                  </TextMenuItem>
                ))}
              </SubmenuItem>
            )}
          </MenuSection>
          {props.uploads}
        </Menu>
      </div>
    </div>
  );
}

/** The command's keys press "Export…", except where a text or a dialog has the keyboard. */
function useExportKey(onPress: () => void): void {
  useEffect(() => {
    const onKeyDown = (event: KeyboardEvent) => {
      if (!isPressed(event, "exportProject")) return;
      if (event.defaultPrevented || isTextEntry(event.target) || modalOpen()) return;
      event.preventDefault();
      onPress();
    };
    window.addEventListener("keydown", onKeyDown);
    return () => window.removeEventListener("keydown", onKeyDown);
  });
}

interface ExportStatusProps {
  readonly state: ExportState;
  readonly onCancel: () => void;
  readonly onDismiss: () => void;
}

/** The progress of an export, then what became of it. */
export function ExportStatus({
  state,
  onCancel,
  onDismiss,
}: ExportStatusProps): ReactElement | null {
  if (state.kind === "idle") return null;
  if (state.kind === "running") {
    const { written, total } = state;
    const progress = `${t("Exporting…")} ${t("%lld of %lld", written, total)}`;
    return (
      <Modal isWorking label={t("Exporting")} className={styles.progress}>
        <p className={styles.figures}>{progress}</p>
        <ProgressBar
          label={t("Exporting")}
          percent={Math.round((written / Math.max(total, 1)) * 100)}
        />
        <Button className={styles.cancel} onClick={onCancel}>
          {t("Cancel")}
        </Button>
      </Modal>
    );
  }
  return (
    <StatusBanner
      message={outcomeOf(state)}
      isFailure={state.kind === "failed"}
      onDismiss={onDismiss}
    />
  );
}

function outcomeOf(state: Extract<ExportState, { kind: "done" | "failed" }>): string {
  if (state.kind === "failed")
    return `${t("Export failed")}: ${message(Wording.of(state.message))}`;
  const { written, folder, unrenderable } = state;
  const done =
    written === 1
      ? t("1 screenshot exported · %@", folder)
      : t("%lld screenshots exported · %@", written, folder);
  if (unrenderable.length === 0) return done;
  const blank =
    unrenderable.length === 1
      ? t(
          "Export finished, but 1 image file could not be read, so that device frame is blank. Check the canvas before uploading.",
        )
      : t(
          "Export finished, but %lld image files could not be read, so those device frames are blank. Check the canvas before uploading.",
          unrenderable.length,
        );
  return `${done} — ${blank}`;
}
