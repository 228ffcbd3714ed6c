import { type KeyboardEvent, type ReactElement, useRef, useState } from "react";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isOwnDoubleClick } from "#page/lib/presses.ts";
import { classes } from "#page/ui/classes.ts";
import { useLeaving } from "#page/ui/controls/useLeaving.ts";
import { Tip } from "#page/ui/Tip.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import styles from "./RowHeader.module.css";

interface RowNameProps {
  readonly store: EditorStore;
  readonly row: ScreenshotRow;
}

/** A row's name, which a double-click lets the user change. */
export function RowName({ store, row }: RowNameProps): ReactElement {
  const [isRenaming, setIsRenaming] = useState(false);
  if (isRenaming) {
    return (
      <RowLabelField
        label={row.label}
        onEnd={(text) => {
          setIsRenaming(false);
          if (text !== undefined) store.getState().renameRow(row.id, text);
        }}
      />
    );
  }
  return (
    <Tip label={t("Rename")}>
      <h2
        className={classes(styles.name, !row.label && styles.unnamed)}
        onDoubleClick={(event) => {
          if (isOwnDoubleClick(event)) setIsRenaming(true);
        }}
      >
        {ScreenshotRow.displayLabel(row)}
      </h2>
    </Tip>
  );
}

interface RowLabelFieldProps {
  readonly label: string;
  /** Called once, without a text when the user cancelled. */
  readonly onEnd: (text?: string) => void;
}

function RowLabelField({ label, onEnd }: RowLabelFieldProps): ReactElement {
  const [text, setText] = useState(label);
  const field = useRef<HTMLInputElement>(null);
  const hasEnded = useRef(false);
  const end = (result?: string) => {
    // Closing the field takes its focus away, which is no second end.
    if (hasEnded.current) return;
    hasEnded.current = true;
    onEnd(result);
  };
  const onBlur = useLeaving(field, true, () => end(text));
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return;
    if (event.key !== "Enter" && event.key !== "Escape") return;
    event.preventDefault();
    end(event.key === "Enter" ? text : undefined);
  };
  return (
    <input
      ref={field}
      autoFocus
      aria-label={t("Row label")}
      placeholder={t("Row label")}
      autoComplete="off"
      spellCheck={false}
      className={styles.field}
      value={text}
      onFocus={(event) => event.target.select()}
      onChange={(event) => setText(event.target.value)}
      onKeyDown={onKeyDown}
      onBlur={onBlur}
    />
  );
}
