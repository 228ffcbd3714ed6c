/*
 * Opens a modal that reads the given folder and shows, in turn, a loading line, the reason for a
 * failure or the import plan. The reading happens here and its result is handed down, so the plan
 * can be recalculated for a changed project without touching the folder again.
 */
import type { ReactElement } from "react";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import { Modal } from "#page/ui/Modal.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import type { Folder } from "./FolderItem.ts";
import { ImportPlan } from "./ImportPlan.tsx";
import styles from "./import.module.css";
import { Notice } from "./Notice.tsx";
import { readLocaleFolder } from "./readLocaleFolder.ts";

interface LocaleFolderImportDialogProps {
  readonly store: EditorStore;
  readonly rowId: string;
  readonly folder: Folder;
  readonly onClose: () => void;
}

/** Brings a folder's screenshots, laid out by language, into the devices of a row. */
export function LocaleFolderImportDialog(props: LocaleFolderImportDialogProps): ReactElement {
  const { store, rowId, folder, onClose } = props;
  // Runs again only for another store or folder. The language codes are those of the moment when
  // reading starts; languages added later are matched by the plan, which follows the document
  // itself.
  const reading = useAsync(() => {
    const { locales } = ProjectData.resolvedLocaleState(store.getState().document);
    return readLocaleFolder(
      folder,
      locales.map(({ code }) => code),
    );
  }, [store, folder]);
  const title = t("Import Localized Screenshots");
  return (
    <Modal label={title} className={styles.dialog} onDismiss={onClose}>
      <header>
        <h2 className={styles.title}>{title}</h2>
        <p className={styles.folderName}>{folder.name}</p>
      </header>
      {reading.state === "loading" && <p role="status">{t("Reading the folder…")}</p>}
      {reading.state === "failed" && (
        <Notice message={`Couldn't read the folder: ${reading.message}`} onClose={onClose} />
      )}
      {reading.state === "loaded" && (
        <ImportPlan store={store} rowId={rowId} contents={reading.value} onClose={onClose} />
      )}
    </Modal>
  );
}
