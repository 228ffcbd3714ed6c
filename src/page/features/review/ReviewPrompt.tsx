import { type ReactElement, useState } from "react";
import { useStore } from "zustand";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import { reviewPrompt } from "./reviewPrompts.ts";
import styles from "./ReviewPrompt.module.css";

export function ReviewPrompt(): ReactElement | null {
  const { presented } = useStore(reviewPrompt);
  return presented ? <Prompt onClose={() => reviewPrompt.setState({ presented: false })} /> : null;
}

function Prompt({ onClose }: { readonly onClose: () => void }): ReactElement {
  const [isOpening, setIsOpening] = useState(false);
  const [hasFailed, setHasFailed] = useState(false);
  const openStore = async () => {
    setIsOpening(true);
    setHasFailed(false);
    try {
      await host.openStoreReview();
      onClose();
    } catch (error) {
      console.error("Couldn't open the Microsoft Store", error);
      setHasFailed(true);
      setIsOpening(false);
    }
  };
  return (
    <Modal label={t("Rate Zentarro")} onDismiss={onClose} className={styles.prompt}>
      <span className={styles.star}>
        <Icon name="star" size={28} />
      </span>
      <h2 className={styles.title}>{t("Rate Zentarro")}</h2>
      <p>
        {t("Share your experience with Zentarro by leaving a rating or review in Microsoft Store.")}
      </p>
      {hasFailed && (
        <p role="alert" className={styles.failure}>
          {t("Microsoft Store couldn't be opened. Please try again later.")}
        </p>
      )}
      <div className={styles.buttons}>
        <Button size="large" onClick={onClose}>
          {t("Not Now")}
        </Button>
        <Button size="large" look="primary" disabled={isOpening} onClick={() => void openStore()}>
          {isOpening ? t("Opening…") : t("Open Microsoft Store")}
        </Button>
      </div>
    </Modal>
  );
}
