import {
  type KeyboardEvent,
  type ReactElement,
  useCallback,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import { LocaleState as Locales } from "#domain/document/LocaleState.ts";
import { cellOf } from "#domain/localization/translations/PageTranslations.ts";
import type { TranslationMatrixEntry } from "#domain/localization/translations/translationProgress.ts";
import { TextOverflowCheck } from "#domain/store/TextOverflowCheck.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Tip } from "#page/ui/Tip.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import { moveThroughCells } from "./moveThroughCells.ts";
import { nextText, tabStep, type TextCell } from "./nextText.ts";
import { CellText, TranslationCell } from "./TranslationCell.tsx";
import styles from "./translations.module.css";
import { BASE_WIDTH, COLUMN_WIDTH, LINE_HEIGHT, useShownCells } from "./useShownCells.ts";

interface TranslationTableProps {
  readonly store: EditorStore;
  readonly lines: readonly TranslationMatrixEntry[];
  readonly localeState: LocaleState;
  /** The cells as `TextOverflowCheck` names them. */
  readonly overflowing: ReadonlySet<string>;
}

export function TranslationTable(props: TranslationTableProps): ReactElement {
  const { lines, localeState } = props;
  const [base, ...others] = localeState.locales;
  const [edited, setEdited] = useState<TextCell>();
  const cells = useShownCells(lines.length, others.length);
  const onKeyDown = (event: KeyboardEvent) => {
    const step = edited && tabStep(event);
    const next = step && nextText(lines, localeState, edited, step);
    if (!next) {
      moveThroughCells(event);
      return;
    }
    event.preventDefault();
    // Its text is taken in as the field is left, and the cell that opens is on the page with it.
    if (event.target instanceof HTMLElement) event.target.blur();
    cells.show(next);
    setEdited(next);
  };
  const table = useRef<HTMLDivElement>(null);
  // The dialog would look through all cells for where the focus could go first.
  useLayoutEffect(() => table.current?.querySelector("button")?.focus(), []);
  return (
    <div
      ref={table}
      role="table"
      aria-label={t("Edit Translations")}
      aria-rowcount={lines.length + 1}
      aria-colcount={others.length + 1}
      className={styles.table}
      onScroll={cells.onScroll}
      onFocus={cells.onFocus}
      onKeyDown={onKeyDown}
    >
      <div role="row" aria-rowindex={1} className={styles.columns}>
        <div role="columnheader" className={styles.baseColumn}>
          <span className={styles.muted}>{t("Base Language")}</span>
          <span className={styles.language}>{base?.label}</span>
        </div>
        {others.map(({ code, label }) => (
          <div key={code} role="columnheader" className={styles.column}>
            <span className={styles.language}>{label}</span>
            <span className={styles.muted}>{code.toUpperCase()}</span>
          </div>
        ))}
      </div>
      <div
        role="rowgroup"
        className={styles.lines}
        style={{
          width: BASE_WIDTH + others.length * COLUMN_WIDTH,
          height: lines.length * LINE_HEIGHT,
        }}
      >
        {cells.lines.map((index) => {
          const line = lines[index];
          return (
            line && (
              <TranslationLine
                key={line.key}
                {...props}
                index={index}
                line={line}
                columns={cells.columns}
                edited={edited?.key === line.key ? edited : undefined}
                setEdited={setEdited}
              />
            )
          );
        })}
      </div>
    </div>
  );
}

interface TranslationLineProps extends TranslationTableProps {
  readonly index: number;
  readonly line: TranslationMatrixEntry;
  /** Which languages are on the page, counted from the first after the base. */
  readonly columns: readonly number[];
  readonly edited: TextCell | undefined;
  readonly setEdited: (cell: TextCell | undefined) => void;
}

function TranslationLine(props: TranslationLineProps): ReactElement {
  const { store, index, line, columns, localeState, overflowing, edited, setEdited } = props;
  const { key, shape, rowId, rowLabel } = line;
  const base = Locales.baseLocaleCode(localeState);
  const edit = useCallback(
    (code: string | undefined) => setEdited(code === undefined ? undefined : { key, code }),
    [key, setEdited],
  );
  return (
    <div
      role="row"
      aria-rowindex={index + 2}
      className={styles.line}
      style={{ top: index * LINE_HEIGHT, height: LINE_HEIGHT }}
    >
      <div
        role="cell"
        aria-colindex={1}
        data-line={index}
        data-column={-1}
        className={styles.baseCell}
      >
        <CellText
          store={store}
          cell={cellOf(key, base)}
          label={t("Base text")}
          text={shape.text ?? ""}
          isEdited={edited?.code === base}
          onEdit={() => setEdited({ key, code: base })}
          onDone={() => setEdited(undefined)}
          onCommit={(text) => store.getState().updateBaseText(rowId, shape.id, text)}
        />
        <Tip label={rowLabel}>
          <span className={styles.rowLabels}>{rowLabel}</span>
        </Tip>
      </div>
      {columns.map((column) => {
        const locale = localeState.locales[column + 1];
        return (
          locale && (
            <TranslationCell
              key={locale.code}
              store={store}
              shapeId={shape.id}
              cell={cellOf(key, locale.code)}
              locale={locale}
              line={index}
              column={column}
              override={Locales.override(localeState, locale.code, key)}
              overflows={overflowing.has(TextOverflowCheck.cell(key, locale.code))}
              shrinks={shape.shrinkToFit === true}
              isEdited={edited?.code === locale.code}
              onEdit={edit}
            />
          )
        );
      })}
    </div>
  );
}
