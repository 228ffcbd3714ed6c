/*
 * Offers the choice of what the sheets show, in a form that depends on the candidates. Several
 * rows get a checkbox each, with numbered chips for their screenshots; a single row gets only the
 * chips, and nothing appears if it has fewer than two screenshots or if there is no row. The sets
 * of ids belong to the parent: a click builds a new set and passes it up, and the given one is
 * never changed. Rows are recorded by inclusion but screenshots by exclusion, so the tests on the
 * two sets run in opposite directions.
 */
import type { ReactElement } from "react";
import type { ScreenshotRow as Row } from "#domain/document/rows/ScreenshotRow.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Checkbox } from "#page/ui/controls/Checkbox.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { SettingsSection } from "./SettingsSection.tsx";
import styles from "./ShownRows.module.css";

type Ids = ReadonlySet<string>;

interface TemplatesProps {
  readonly excludedTemplateIds: Ids;
  readonly onExcludedTemplateIds: (ids: Ids) => void;
}

export interface ShownRowsProps extends TemplatesProps {
  readonly candidateRows: readonly Row[];
  readonly selectedRowIds: Ids;
  readonly onSelectedRowIds: (ids: Ids) => void;
}

/** Which rows and screenshots the sheets show, where there is a choice. */
export function ShownRows(props: ShownRowsProps): ReactElement | null {
  const [row, ...others] = props.candidateRows;
  if (!row) return null;
  if (others.length > 0) return <RowsSection {...props} />;
  return row.templates.length > 1 ? <ScreenshotsSection {...props} row={row} /> : null;
}

function ScreenshotsSection(props: TemplatesProps & { readonly row: Row }): ReactElement {
  const { row, excludedTemplateIds, onExcludedTemplateIds } = props;
  const ids = row.templates.map(({ id }) => id);
  // The exclusions that belong to other rows, which "All" and "None" must keep. With a and x
  // excluded and a and b in this row, it holds only x: "All" passes up {x}, "None" passes up {x,
  // a, b}. If nothing of this row is excluded, both sets have the same size, which is how isAll is
  // found.
  const others = without(excludedTemplateIds, ids);
  return (
    <SettingsSection
      title={t("Screenshots")}
      end={
        <AllOrNone
          isAll={others.size === excludedTemplateIds.size}
          onChange={(isAll) => onExcludedTemplateIds(isAll ? others : new Set([...others, ...ids]))}
        />
      }
    >
      <TemplateChips {...props} />
    </SettingsSection>
  );
}

function RowsSection(props: ShownRowsProps): ReactElement {
  const { candidateRows, selectedRowIds, onSelectedRowIds, excludedTemplateIds } = props;
  // The link says "None" only when every candidate is selected; a partial selection offers "All"
  // first. Either way the new set is built from these ids alone, so an id of a row that is no
  // longer a candidate drops out.
  const ids = candidateRows.map(({ id }) => id);
  return (
    <SettingsSection
      title={t("Rows")}
      end={
        <AllOrNone
          isAll={ids.every((id) => selectedRowIds.has(id))}
          onChange={(isAll) => onSelectedRowIds(new Set(isAll ? ids : []))}
        />
      }
    >
      {candidateRows.map((row) => {
        const count = row.templates.length;
        // Counted from the row's own screenshots, as the set of exclusions spans all rows. Five
        // screenshots with two excluded read "3/5".
        const included = row.templates.filter(({ id }) => !excludedTemplateIds.has(id)).length;
        // Unticking a row hides its chips but leaves its exclusions in place, so they are back
        // when the row is ticked again.
        const isSelected = selectedRowIds.has(row.id);
        return (
          <div key={row.id} className={styles.row}>
            <div className={styles.rowLine}>
              <Checkbox
                label={ScreenshotRow.displayLabel(row)}
                checked={isSelected}
                onChange={() => onSelectedRowIds(toggled(selectedRowIds, row.id))}
              />
              <span className={styles.count}>{`${included}/${count}`}</span>
            </div>
            {isSelected && count > 1 && (
              <div className={styles.indented}>
                <TemplateChips {...props} row={row} />
              </div>
            )}
          </div>
        );
      })}
    </SettingsSection>
  );
}

/** The row's screenshots by their numbers, each in or out. */
function TemplateChips(props: TemplatesProps & { readonly row: Row }): ReactElement {
  const { row, excludedTemplateIds, onExcludedTemplateIds } = props;
  return (
    // Numbered as the screenshots lie, from left to right in every language.
    <div dir="ltr" className={styles.chips}>
      {row.templates.map(({ id }, index) => {
        const isIncluded = !excludedTemplateIds.has(id);
        // The number is only the position, counted from one. Exclusions go by id, so a screenshot
        // that moves stays excluded under its new number.
        const number = index + 1;
        const help = isIncluded
          ? t("Exclude screenshot %lld", number)
          : t("Include screenshot %lld", number);
        return (
          <Tip key={id} label={help}>
            <button
              type="button"
              aria-label={t("Screenshot %lld of %lld", number, row.templates.length)}
              aria-pressed={isIncluded}
              className={styles.chip}
              onClick={() => onExcludedTemplateIds(toggled(excludedTemplateIds, id))}
            >
              {number}
            </button>
          </Tip>
        );
      })}
    </div>
  );
}

interface AllOrNoneProps {
  /**
   * Tells the present state, whereas onChange receives the wanted one: with isAll false the link
   * reads "All" and a click calls onChange(true).
   */
  readonly isAll: boolean;
  readonly onChange: (isAll: boolean) => void;
}

function AllOrNone({ isAll, onChange }: AllOrNoneProps): ReactElement {
  return (
    <button type="button" className={styles.link} onClick={() => onChange(!isAll)}>
      {isAll ? t("None") : t("All")}
    </button>
  );
}

/**
 * Returns a new set in both cases, since React would skip the update if it were handed the same
 * set again.
 */
function toggled(ids: Ids, id: string): Ids {
  return ids.has(id) ? without(ids, [id]) : new Set([...ids, id]);
}

/**
 * Ids that are not in the set are ignored, so the result is never larger than the input and has
 * the same size exactly when nothing was removed.
 */
function without(ids: Ids, removed: readonly string[]): Ids {
  return new Set([...ids].filter((id) => !removed.includes(id)));
}
