/*
 * Lays out the screen around a project and draws the two kinds of notice. The shell puts what its
 * caller passes into fixed places, and marks the header, the banner's place and the main area with
 * the props that region() returns. One ref to the main element is shared between the markup and
 * useSteadyPlace. The banners hold no state: pressing Dismiss only calls the caller, who has to
 * stop rendering them.
 */
import {
  type KeyboardEvent,
  type PointerEvent,
  type ReactElement,
  type ReactNode,
  useRef,
} from "react";
import { arrange, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { classes } from "#page/ui/classes.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import styles from "./Shell.module.css";
import { region } from "./useRegionKeys.ts";
import { useSteadyPlace } from "./useSteadyPlace.ts";

interface ShellProps {
  readonly title: string;
  readonly onBack: () => void;
  readonly actions?: ReactNode;
  /**
   * Its wrapper is drawn even without a banner, so the region stays in the document.
   */
  readonly banner?: ReactNode;
  readonly footer?: ReactNode;
  readonly aside?: ReactNode;
  /**
   * Called for a press anywhere in the main area, on its children too, as the event bubbles up to
   * it.
   */
  readonly onPress?: (event: PointerEvent<HTMLElement>) => void;
  readonly children?: ReactNode;
}

/** The frame of the project screen: header, banners, the scrolling main area, footer and sidebar. */
export function Shell(props: ShellProps): ReactElement {
  const main = useRef<HTMLElement>(null);
  useSteadyPlace(main);
  return (
    <div className={styles.shell}>
      <header {...region("toolbar")} className={styles.header}>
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
      <div {...region("languages")} className={styles.banner}>
        {props.banner}
      </div>
      <div className={styles.body}>
        <div className={styles.column}>
          <main
            ref={main}
            tabIndex={-1}
            {...region("canvas")}
            className={styles.main}
            onPointerDown={props.onPress}
            onKeyDown={keepFromScrolling}
          >
            {props.children}
          </main>
          {props.footer}
        </div>
        {props.aside}
      </div>
    </div>
  );
}

/** Who presses the blank to move the view, as in other editors, shouldn't be thrown a page ahead. */
function keepFromScrolling(event: KeyboardEvent): void {
  // Keys pressed in a field or button inside the main area bubble up here as well; there the
  // target differs from the current target, and the blank still types or presses.
  if (event.key === " " && event.target === event.currentTarget) event.preventDefault();
}

interface ErrorBannerProps {
  /** Shown as it is. */
  readonly message: string;
  readonly onDismiss: () => void;
}

/**
 * The alert role lets screen readers announce the message when the banner appears.
 */
export function ErrorBanner({ message, onDismiss }: ErrorBannerProps): ReactElement {
  return (
    <div role="alert" className={styles.error}>
      <span className={styles.message}>{arrange(message)}</span>
      <button type="button" className={styles.link} onClick={onDismiss}>
        {t("Dismiss")}
      </button>
    </div>
  );
}

interface StatusBannerProps {
  readonly message: string;
  /**
   * Changes only the style; left out, it counts as no failure.
   */
  readonly isFailure?: boolean;
  readonly onDismiss: () => void;
}

export function StatusBanner({ message, isFailure, onDismiss }: StatusBannerProps): ReactElement {
  return (
    <div className={classes(styles.status, isFailure && styles.failed)}>
      <span className={styles.message}>{message}</span>
      <IconButton label={t("Dismiss")} icon="close" onClick={onDismiss} />
    </div>
  );
}
