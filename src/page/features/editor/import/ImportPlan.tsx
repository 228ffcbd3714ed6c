/*
 * Shows what importing a read folder would do to a row, and starts that import. The outer
 * component follows the store's document and looks the row up in it, and the inner one works out a
 * plan from document, row, folder contents and the languages switched on. The parts below only
 * display that plan: the screenshots for each language, the languages that could be added, and
 * what is skipped or replaced. Confirming turns the same plan into pictures, hands them to the
 * store and closes.
 */
import { type ReactElement, useMemo, useState } from "react";
import { useStore } from "zustand";
import { counted } from "#domain/core/counted.ts";
import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { arrange, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import styles from "./import.module.css";
import { Notice } from "./Notice.tsx";
import { type PlannedImport, planImport, plannedPictures } from "./planImport.ts";
import type { LocaleFolderContents } from "./readLocaleFolder.ts";

interface ImportPlanProps {
  readonly store: EditorStore;
  readonly rowId: string;
  readonly contents: LocaleFolderContents;
  readonly onClose: () => void;
}

/** What the folder's pictures would become in the row. It follows the project while it is open. */
export function ImportPlan(props: ImportPlanProps): ReactElement {
  // Subscribing to the document is what keeps the plan current: a language added elsewhere shows
  // up here without the folder being read again.
  const document = useStore(props.store, (state) => state.document);
  // The row is looked up on each render, since it can be deleted while the dialog is open. The
  // notice then takes the plan's place.
  const row = ProjectData.row(document, props.rowId);
  return row ? (
    <RowImportPlan {...props} document={document} row={row} />
  ) : (
    <Notice message={t("This row is no longer in the project.")} onClose={props.onClose} />
  );
}

interface RowImportPlanProps extends ImportPlanProps {
  readonly document: ProjectData;
  readonly row: ScreenshotRow;
}

function RowImportPlan(props: RowImportPlanProps): ReactElement {
  const { store, document, row, contents, onClose } = props;
  // Codes of the languages switched on. A code may stay here after its language has joined the
  // project; the plan then no longer lists it among those to add.
  const [wanted, setWanted] = useState<ReadonlySet<string>>(new Set());
  // Planned again only when one of these four changes identity, so the set of wanted codes must be
  // replaced, not changed in place.
  const plan = useMemo(
    () => planImport(document, row, contents, wanted),
    [document, row, contents, wanted],
  );
  // A switched-on language is enough by itself: with only a "ja" folder in an English project
  // there are no batches, but turning Japanese on puts one entry into adding.
  const canImport = plan.batches.length > 0 || plan.adding.length > 0;
  // Takes the code out first and appends it again if it is wanted, so the result is a new set in
  // both cases and the plan is worked out anew.
  const want = (code: string, isWanted: boolean) => {
    const others = [...wanted].filter((other) => other !== code);
    setWanted(new Set(isWanted ? [...others, code] : others));
  };
  // The pictures and the languages to add go to the store in one call, so that a single undo takes
  // both back.
  const importPictures = () => {
    const pictures = plannedPictures(document, row, contents, plan);
    // The import isn't awaited: the dialog closes at once, and the store finishes the work by
    // itself.
    void store.getState().importLocalizedScreenshots(row.id, pictures, plan.adding);
    onClose();
  };
  return (
    <>
      <div className={styles.plan}>
        <Batches document={document} row={row} plan={plan} />
        {plan.addable.length > 0 && (
          <section className={styles.addable}>
            <h3 className={styles.heading}>{t("Languages not in this project")}</h3>
            {plan.addable.map(({ locale: { code, label }, folders }) => (
              <Switch
                key={code}
                spread
                label={t("Add %@ (%@)", label, folders.join(", "))}
                checked={wanted.has(code)}
                onChange={(isWanted) => want(code, isWanted)}
              />
            ))}
          </section>
        )}
        <LeftOut row={row} plan={plan} />
      </div>
      <footer className={styles.buttons}>
        <Button autoFocus={!canImport} onClick={onClose}>
          {t("Cancel")}
        </Button>
        <Button look="primary" autoFocus={canImport} disabled={!canImport} onClick={importPictures}>
          {t("Import")}
        </Button>
      </footer>
    </>
  );
}

interface PlanPartProps {
  readonly row: ScreenshotRow;
  readonly plan: PlannedImport;
}

/** How many screenshots each of the project's languages gets. */
function Batches({
  document,
  row,
  plan,
}: PlanPartProps & { readonly document: ProjectData }): ReactElement {
  // No batches can mean two things: nothing in the folder fits, or its languages just aren't in
  // the project yet. The text has to tell which.
  if (plan.batches.length === 0) {
    // Pictures of another size tell that some of the folder's languages are in the project.
    const hasOwnLanguages = plan.skippedForSize.length > 0;
    // With a "ja" folder alone, the second text points to the switches below. If there is also an
    // "en" picture of 30×90 for a 30×60 row, English is already in the project and size is the
    // obstacle, so the first text with the row's size appears.
    return (
      <p className={styles.notice}>
        {plan.addable.length === 0 || hasOwnLanguages
          ? t(
              "No screenshots in this folder match this row's languages and its %@ size. Name subfolders by language — for example en-US and de-DE — or add the language code to each file name.",
              sizeLabel(row),
            )
          : t(
              "None of this folder's languages are in the project yet. Turn on the ones to add below, and their screenshots import with them.",
            )}
      </p>
    );
  }
  const localeState = ProjectData.resolvedLocaleState(document);
  return (
    <ul className={styles.batches}>
      {plan.batches.map(({ localeCode, files: { length: count } }) => (
        <li key={localeCode} className={styles.batch}>
          <span>{LocaleState.languageLabel(localeState, localeCode)}</span>
          <span className={styles.count}>
            {count === 1 ? t("1 screenshot") : t("%lld screenshots", count)}
          </span>
        </li>
      ))}
    </ul>
  );
}

/** What the import passes over, and what it replaces. */
function LeftOut({ row, plan }: PlanPartProps): ReactElement {
  const { ignored, skippedForSize, replaced } = plan;
  // Keeps what follows the last slash, "2.png" for "en-US/2.png". Without a slash lastIndexOf
  // gives -1, so the slice starts at 0 and keeps the whole name.
  const fileNames = skippedForSize.map((path) => path.slice(path.lastIndexOf("/") + 1));
  return (
    <div className={styles.leftOut}>
      {ignored.length > 0 && <p>{t("Skipped folders: %@", ignored.join(", "))}</p>}
      {skippedForSize.length > 0 && (
        <Tip label={fileNames.join(", ")}>
          <p>
            {arrange(`${counted(skippedForSize.length, "image")} skipped: not ${sizeLabel(row)}.`)}
          </p>
        </Tip>
      )}
      {replaced > 0 && (
        <p className={styles.replaced}>
          {arrange(`Replaces ${counted(replaced, "screenshot")} already in this row.`)}
        </p>
      )}
    </div>
  );
}

/**
 * Rounded for display only; the plan itself compares against the row's unrounded size.
 */
function sizeLabel({ templateWidth, templateHeight }: ScreenshotRow): string {
  return `${Math.round(templateWidth)}×${Math.round(templateHeight)}`;
}
