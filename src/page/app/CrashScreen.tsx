import type { ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import styles from "./CrashScreen.module.css";

/**
 * All that is left when a screen has failed. The open project saves itself without it. The window
 * lets no page of an installed application reload, so the application starts anew.
 */
export function CrashScreen(): ReactElement {
  return (
    <main className={styles.screen}>
      <p>{t("Something went wrong here. Reload to go on.")}</p>
      <Button look="primary" autoFocus onClick={() => void host.restartApp()}>
        {t("Reload")}
      </Button>
    </main>
  );
}
