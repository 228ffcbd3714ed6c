/*
 * Renders the head of an inspector panel: a button with the row's name, the title of what is
 * selected, the size of the row's screenshots, and slots for a chip and actions. It holds no state
 * of its own. Clicking the row's name calls selectRow with the row's id, while all else comes from
 * the props.
 */
import type { ReactElement, ReactNode } from "react";
import type { ScreenshotRow as Row } from "#domain/document/rows/ScreenshotRow.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ScreenshotSize } from "#domain/document/rows/ScreenshotSize.ts";
import { withKeys } from "#page/lib/commandKeys.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { classes } from "#page/ui/classes.ts";
import { Icon, type IconName } from "#page/ui/Icon.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { useEditor } from "../EditorContext.ts";
import styles from "./Inspector.module.css";

/**
 * Callers supply the icon and title of the selection; the row's name and size are worked out here
 * from the row.
 */
interface BreadcrumbProps {
  readonly row: Row;
  readonly icon: IconName;
  readonly title: string;
  /**
   * Shown between the size and the actions; nothing takes its place when it is left out.
   */
  readonly chip?: ReactNode;
  /** What can be done to the selection. */
  readonly children: ReactNode;
}

/** Says what is selected; its row's name leads back to the row. */
export function Breadcrumb(props: BreadcrumbProps): ReactElement {
  // A row without a label still gets a button: displayLabel supplies the text and the dimmed style
  // marks it as not the user's own.
  const { row } = props;
  const { store } = useEditor();
  return (
    <header className={styles.head}>
      <div className={styles.line}>
        <Tip label={withKeys(t("Show row settings"), "deselect")}>
          <button
            type="button"
            className={classes(styles.rowLink, !row.label && styles.dimmed)}
            onClick={() => store.getState().selectRow(row.id)}
          >
            {ScreenshotRow.displayLabel(row)}
          </button>
        </Tip>
        <Icon name="chevronRight" size={12} />
        <h2 className={styles.title}>
          <Icon name={props.icon} />
          {props.title}
        </h2>
      </div>
      <div className={styles.details}>
        <span className={styles.size}>
          <bdi dir="ltr">
            {ScreenshotSize.label({ width: row.templateWidth, height: row.templateHeight })}
          </bdi>
        </span>
        {props.chip}
        <span className={styles.actions}>{props.children}</span>
      </div>
    </header>
  );
}
