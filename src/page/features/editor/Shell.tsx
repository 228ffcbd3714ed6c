import type { PointerEvent, ReactElement, ReactNode } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { classes } from "#page/ui/classes.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import styles from "./Shell.module.css";

interface ShellProps {
  readonly title: string;
  readonly onBack: () => void;
  readonly actions?: ReactNode;
  readonly banner?: ReactNode;
  readonly footer?: ReactNode;
  readonly aside?: ReactNode;
  readonly onPress?: (event: PointerEvent<HTMLElement>) => void;
  readonly children?: ReactNode;
}

/** The frame of the project screen: header, banners, the scrolling main area, footer and sidebar. */
export function Shell(props: ShellProps): ReactElement {
  return (
    <div className={styles.shell}>
      <header className={styles.header}>
        <Button
          look="ghost"
          size="large"
          aria-label={t("Back to Projects")}
          className={styles.back}
          onClick={props.onBack}
        >
          <Icon name="chevronLeft" />
          {t("Projects")}
        </Button>
        <h1 className={styles.title}>{props.title}</h1>
        {props.actions}
      </header>
      {props.banner}
      <div className={styles.body}>
        <div className={styles.column}>
          <main tabIndex={-1} className={styles.main} onPointerDown={props.onPress}>
            {props.children}
          </main>
          {props.footer}
        </div>
        {props.aside}
      </div>
    </div>
  );
}

interface ErrorBannerProps {
  /** Shown as it is. */
  readonly message: string;
  readonly onDismiss: () => void;
}

export function ErrorBanner({ message, onDismiss }: ErrorBannerProps): ReactElement {
  return (
    <div role="alert" className={styles.error}>
      <span className={styles.message}>{message}</span>
      <button type="button" className={styles.link} onClick={onDismiss}>
        {t("Dismiss")}
      </button>
    </div>
  );
}

interface StatusBannerProps {
  readonly message: string;
  readonly isFailure?: boolean;
  readonly onDismiss: () => void;
}

export function StatusBanner({ message, isFailure, onDismiss }: StatusBannerProps): ReactElement {
  return (
    <div role="status" className={classes(styles.status, isFailure && styles.failed)}>
      <span className={styles.message}>{message}</span>
      <IconButton label={t("Dismiss")} icon="close" onClick={onDismiss} />
    </div>
  );
}
