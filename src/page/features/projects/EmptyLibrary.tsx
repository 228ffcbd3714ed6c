/*
 * Fills the library view while there are no projects, offering to create one and telling how to
 * bring existing ones over. The advice depends on the platform: the browser gets a button for
 * importing a backup, a desktop other than a Mac gets the folder to copy from and the one to copy
 * into, and a Mac gets neither. Coming back to the window calls libraryChanged.
 */
import { type ReactElement, useEffect } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isWeb } from "#page/lib/isWeb.ts";
import { libraryChanged } from "#page/lib/libraryVersion.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { ImportBackupButton } from "../web/ImportBackupButton.tsx";
import styles from "./EmptyLibrary.module.css";

interface EmptyLibraryProps {
  readonly dataDirectory: string;
  readonly onNewProject: () => void;
}

/** Where a Mac keeps the projects that a new user may want to bring along. */
const MAC_LIBRARY = "~/Library/Application Support/Zentarro/data";

export function EmptyLibrary({ dataDirectory, onNewProject }: EmptyLibraryProps): ReactElement {
  // The user may have copied projects into the folder meanwhile.
  useEffect(() => {
    // The same function reference is used to add and to remove the listener, which is what lets
    // the cleanup find it. The empty dependency list keeps one listener for as long as the view is
    // mounted.
    window.addEventListener("focus", libraryChanged);
    return () => window.removeEventListener("focus", libraryChanged);
  }, []);
  return (
    <main tabIndex={-1} className={styles.empty}>
      <span className={styles.picture}>
        <Icon name="template" size={36} />
      </span>
      <h1 className={styles.heading}>{t("No Projects")}</h1>
      <p>{t("Create your first project to start designing screenshots.")}</p>
      <Button look="primary" size="large" onClick={onNewProject}>
        {t("Create Project")}
      </Button>
      {isWeb() && (
        <>
          <p className={styles.hint}>
            {t(
              "Projects are kept in this browser. To bring some over from the desktop app, create a backup there (Settings ▸ General) and import it here.",
            )}
          </p>
          <ImportBackupButton saveOpenProject={async () => true} />
        </>
      )}
      {!isWeb() && host.platform !== "darwin" && (
        <p className={styles.hint}>
          {t("To bring projects over from a Mac, copy the contents of ")}
          <code dir="ltr" className={styles.source}>
            {MAC_LIBRARY}
          </code>{" "}
          {t("into this folder:")}
          <code dir="ltr" className={styles.folder}>
            {dataDirectory}
          </code>
        </p>
      )}
    </main>
  );
}
