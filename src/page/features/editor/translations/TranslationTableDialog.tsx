import { type ReactElement, useMemo } from "react";
import { useStore } from "zustand";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import { TranslationTable } from "./TranslationTable.tsx";
import styles from "./translations.module.css";
import { useOverflowingCells } from "./useOverflowingCells.ts";

interface TranslationTableDialogProps {
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  readonly onClose: () => void;
}

/** All texts of the project in all its languages, side by side. */
export function TranslationTableDialog(props: TranslationTableDialogProps): ReactElement {
  const { store, loader, onClose } = props;
  const document = useStore(store, (state) => state.document);
  const lines = useMemo(() => LocaleEditing.translationMatrix(document), [document]);
  const overflowing = useOverflowingCells(document, loader);
  const localeState = ProjectData.resolvedLocaleState(document);
  return (
    <Modal label={t("Edit Translations")} className={styles.dialog} onDismiss={onClose}>
      <header className={styles.header}>
        <h2 className={styles.title}>{t("Edit Translations")}</h2>
        <p className={styles.muted}>
          {t(
            "Edit the base language and each translated language side by side. Leave a cell empty to use the base language text.",
          )}
        </p>
      </header>
      {lines.length === 0 ? (
        <p className={styles.notice}>{t("No text shapes in this project.")}</p>
      ) : localeState.locales.length < 2 ? (
        <p className={styles.notice}>{t("Add another language to edit translations here.")}</p>
      ) : (
        <TranslationTable
          store={store}
          lines={lines}
          localeState={localeState}
          overflowing={overflowing}
        />
      )}
      <footer className={styles.footer}>
        <Button look="primary" onClick={onClose}>
          {t("Done")}
        </Button>
      </footer>
    </Modal>
  );
}
