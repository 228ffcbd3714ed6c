import { type ReactElement, useEffect, useState } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import { settingsClosings } from "../uploads/settingsClosings.ts";
import { panes } from "./panes.ts";
import styles from "./SettingsDialog.module.css";

interface SettingsDialogProps {
  /** Saves the open project; false when that failed. */
  readonly saveOpenProject: () => Promise<boolean>;
  readonly onClose: () => void;
}

/** The application's settings. Each change takes effect at once; there is nothing to confirm. */
export function SettingsDialog({ saveOpenProject, onClose }: SettingsDialogProps): ReactElement {
  const [shown] = useState(panes);
  const [selected, setSelected] = useState(shown[0]);
  const { label, Content } = selected;
  useEffect(() => () => settingsClosings.setState((count) => count + 1), []);
  return (
    <Modal label={t("Settings")} onDismiss={onClose} className={styles.dialog}>
      <nav aria-label={t("Settings sections")} className={styles.sidebar}>
        {shown.map((pane) => (
          <button
            key={pane.id}
            type="button"
            aria-current={pane === selected ? "page" : undefined}
            className={styles.entry}
            onClick={() => setSelected(pane)}
          >
            <Icon name={pane.icon} />
            {pane.label}
          </button>
        ))}
      </nav>
      <section className={styles.main}>
        <header className={styles.header}>
          <h2 className={styles.title}>{label}</h2>
          <IconButton label={t("Close")} icon="close" onClick={onClose} />
        </header>
        <div key={selected.id} className={styles.pane}>
          <Content saveOpenProject={saveOpenProject} />
        </div>
      </section>
    </Modal>
  );
}
