import { memo, type ReactElement, type SyntheticEvent, useState } from "react";
import { flushSync } from "react-dom";
import type { LocaleDefinition, ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { ariaKeys, shownKeys, withKeys } from "#page/lib/commandKeys.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import { commitTranslation } from "./commitTranslation.ts";
import { FormattedMark, FormattedText } from "./FormattedText.tsx";
import { isLetterKey } from "./isLetterKey.ts";
import { isResetKey } from "./isResetKey.ts";
import { focusText } from "./moveThroughCells.ts";
import styles from "./translations.module.css";
import { TranslationTextEditor } from "./TranslationTextEditor.tsx";
import { BASE_WIDTH, COLUMN_WIDTH } from "./useShownCells.ts";

interface TranslationCellProps {
  readonly store: EditorStore;
  /** A text shape that shows the string. */
  readonly shapeId: string;
  /** The string and the language, by `cellOf`. */
  readonly cell: string;
  readonly locale: LocaleDefinition;
  readonly line: number;
  readonly column: number;
  /** What the language stores for the string. */
  readonly override: ShapeLocaleOverride | undefined;
  readonly overflows: boolean;
  /** Whether the text has Shrink to Fit on. */
  readonly shrinks: boolean;
  readonly isEdited: boolean;
  /** Called with this cell's language to edit it, with none when it is left. */
  readonly onEdit: (code: string | undefined) => void;
}

/** A string in one language. Drawn again only when something of its own changes. */
export const TranslationCell = memo(function TranslationCell(
  props: TranslationCellProps,
): ReactElement {
  const { store, shapeId, locale, column, override, onEdit } = props;
  const { code, label } = locale;
  const textLabel = t("%@ text", label);
  const isFormatted = LocaleService.hasFormattedText(override);
  const hasTranslation = LocaleService.hasTextContent(override);
  const reset = (event: SyntheticEvent) => {
    const cell = event.currentTarget.closest("[role=cell]");
    flushSync(() => store.getState().resetTranslationText(shapeId, code));
    // What had the focus may go with the translation.
    focusText(cell);
  };
  return (
    <div
      role="cell"
      aria-colindex={column + 2}
      data-line={props.line}
      data-column={column}
      className={styles.cell}
      style={{ insetInlineStart: BASE_WIDTH + column * COLUMN_WIDTH }}
      onKeyDown={(event) => {
        if (hasTranslation && isResetKey(event)) reset(event);
      }}
    >
      {isFormatted ? (
        <FormattedText label={textLabel} override={override} className={styles.formatted} />
      ) : (
        <CellText
          store={store}
          cell={props.cell}
          label={textLabel}
          title={t("Leave empty to use the base language text")}
          text={override?.text ?? ""}
          isEdited={props.isEdited}
          onEdit={() => onEdit(code)}
          onDone={() => onEdit(undefined)}
          onCommit={(text) => commitTranslation(store, shapeId, code, text)}
        />
      )}
      <div className={styles.marks}>
        {isFormatted && (
          <FormattedMark
            title={t(
              "This translation uses custom formatting (colors, bold, sizes). The table edits plain text only — edit it directly on the canvas, or Reset to use the base language.",
            )}
          />
        )}
        {props.overflows && (
          <Tip
            label={
              props.shrinks
                ? t("Enlarge the text box or shorten the translation.")
                : t(
                    "This text is too long for its box in this language. Enlarge the box, shorten the text, or turn on Shrink to Fit.",
                  )
            }
          >
            <span className={styles.overflow}>
              <Icon name="warning" size={12} />
              {t("Doesn't fit")}
            </span>
          </Tip>
        )}
        {hasTranslation && (
          <Tip label={withKeys(t("Reset"), "delete")}>
            <Button
              tabIndex={-1}
              size="tiny"
              look="ghost"
              aria-keyshortcuts={ariaKeys("delete")}
              className={styles.reset}
              onClick={reset}
            >
              <Icon name="reset" size={10} />
              {t("Reset")}
              <kbd aria-hidden>{shownKeys("delete")}</kbd>
            </Button>
          </Tip>
        )}
      </div>
    </div>
  );
});

interface CellTextProps {
  readonly store: EditorStore;
  readonly cell: string;
  readonly label: string;
  readonly title?: string;
  readonly text: string;
  readonly isEdited: boolean;
  readonly onEdit: () => void;
  readonly onDone: () => void;
  readonly onCommit: (text: string) => void;
}

/** Only the cell that is edited holds a field: a table has thousands of cells. */
export function CellText(props: CellTextProps): ReactElement {
  const { label, text, onEdit } = props;
  const [isReplaced, setReplaced] = useState(false);
  const edit = (replaces: boolean) => {
    setReplaced(replaces);
    onEdit();
  };
  if (props.isEdited) {
    return (
      <TranslationTextEditor
        store={props.store}
        cell={props.cell}
        isReplaced={isReplaced}
        label={label}
        value={text}
        onCommit={props.onCommit}
        onDone={() => {
          setReplaced(false);
          props.onDone();
        }}
      />
    );
  }
  return (
    <Tip label={props.title}>
      <button
        type="button"
        dir="auto"
        aria-label={text ? `${label}: ${text}` : label}
        className={styles.preview}
        onClick={() => edit(false)}
        onKeyDown={(event) => {
          // The field has the focus by the time the browser types the letter.
          if (isLetterKey(event)) flushSync(() => edit(true));
        }}
      >
        {text || <span className={styles.placeholder}>{label}</span>}
      </button>
    </Tip>
  );
}
