import { memo, type ReactElement, useState } from "react";
import { useStore } from "zustand";
import { LocaleState } from "#domain/document/LocaleState.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ScreenshotSize } from "#domain/document/rows/ScreenshotSize.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { classes } from "#page/ui/classes.ts";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Segmented, type SegmentedOption } from "#page/ui/controls/Segmented.tsx";
import { RowOverrideBadge } from "../locale/OverrideMarks.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import styles from "./RowHeader.module.css";
import { RowMenu, type RowMenuTarget, type RowRemoval } from "./RowMenu.tsx";
import { RowName } from "./RowName.tsx";

interface RowHeaderProps extends RowMenuTarget {
  /** The shapes that the viewed language overrides. */
  readonly overriddenIds: readonly string[];
  readonly isSelected: boolean;
}

const ROW_MODES: readonly SegmentedOption<"edit" | "preview">[] = [
  { value: "edit", label: t("Switch to Edit"), icon: "pencil" },
  { value: "preview", label: t("Switch to Preview"), icon: "eye" },
];

/** What a row is asked to undergo, each after a question. */
const CONFIRMS = {
  delete: {
    title: "Delete Row",
    message: 'Are you sure you want to delete "%@"?',
    confirmLabel: "Delete",
    run: (store: EditorStore, rowId: string) => store.getState().deleteRow(rowId),
  },
  reset: {
    title: "Reset Row",
    message: 'This will remove all screenshots and shapes from "%@" and restore default settings.',
    confirmLabel: "Reset",
    run: (store: EditorStore, rowId: string) => store.getState().resetRow(rowId),
  },
} as const satisfies Record<RowRemoval, unknown>;

/** The line above a row's canvas. It is given the row without the preview of a drag in flight. */
export const RowHeader = memo(function RowHeader(props: RowHeaderProps): ReactElement {
  const { store, row, localeState, overriddenIds, isSelected, isPreviewing } = props;
  const [asking, setAsking] = useState<RowRemoval>();
  const isOnlyRow = useStore(store, ({ document }) => document.rows.length === 1);
  const actions = store.getState();

  const ask = (removal: RowRemoval) => {
    if (appSettings.getState().confirmBeforeDeleting) setAsking(removal);
    else CONFIRMS[removal].run(store, row.id);
  };
  const question = asking && CONFIRMS[asking];

  return (
    <div className={classes(styles.header, isSelected && styles.selected)}>
      <IconButton
        label={row.isCollapsed ? t("Expand") : t("Collapse")}
        icon={row.isCollapsed ? "chevronRight" : "chevronDown"}
        aria-expanded={!row.isCollapsed}
        onClick={() => actions.toggleRowCollapsed(row.id)}
      />
      <RowName store={store} row={row} />
      <span className={styles.size}>
        {ScreenshotSize.label({ width: row.templateWidth, height: row.templateHeight })}
      </span>
      {overriddenIds.length > 0 && (
        <RowOverrideBadge
          count={overriddenIds.length}
          language={LocaleState.languageLabel(localeState)}
          onSelect={() => actions.selectShapes(row.id, new Set(overriddenIds))}
        />
      )}
      <div className={styles.controls}>
        <Segmented
          label={t("Row")}
          value={isPreviewing ? "preview" : "edit"}
          options={ROW_MODES}
          onChange={(mode) => actions.setPreviewing(row.id, mode === "preview")}
        />
        <IconButton
          label={t("Move up")}
          icon="chevronDown"
          rotate={180}
          disabled={props.isFirst}
          onClick={() => props.onMove(true)}
        />
        <IconButton
          label={t("Move down")}
          icon="chevronDown"
          disabled={props.isLast}
          onClick={() => props.onMove(false)}
        />
        <IconButton
          label={t("Duplicate row")}
          icon="duplicate"
          onClick={() => actions.duplicateRow(row.id)}
        />
        <IconButton destructive label={t("Reset row")} icon="reset" onClick={() => ask("reset")} />
        <IconButton
          destructive
          label={t("Delete row")}
          icon="trash"
          disabled={isOnlyRow}
          onClick={() => ask("delete")}
        />
        <RowMenu {...props} isOnlyRow={isOnlyRow} onAsk={ask} />
      </div>
      {question && (
        <ConfirmDialog
          title={t(question.title)}
          message={t(question.message, ScreenshotRow.displayLabel(row))}
          confirmLabel={t(question.confirmLabel)}
          onConfirm={() => question.run(store, row.id)}
          onClose={() => setAsking(undefined)}
        />
      )}
    </div>
  );
});
