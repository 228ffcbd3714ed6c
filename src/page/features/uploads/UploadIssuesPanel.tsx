/*
 * Lists upload issues with errors ahead of the rest, and offers a fix where an issue carries one
 * and the caller can apply it. The list starts cut to COLLAPSED_ISSUES, and a link switches
 * between the short and the full list. The panel only hands a fix back through onFix; the issues
 * themselves change when the caller passes new ones.
 */
import { type ReactElement, useState } from "react";
import type { UploadIssue } from "#domain/store/UploadIssue.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { classes } from "#page/ui/classes.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { LinkButton } from "#page/ui/LinkButton.tsx";
import styles from "./UploadIssuesPanel.module.css";

/** A longer list would push the plan off the screen. */
const COLLAPSED_ISSUES = 2;

/**
 * Fix is whatever the caller needs to carry out a repair; the panel passes it on without looking
 * inside.
 */
interface UploadIssuesPanelProps<Fix> {
  readonly issues: readonly (UploadIssue & { readonly fix?: Fix })[];
  /** Without it no issue offers its fix. */
  readonly onFix?: (fix: Fix) => void;
}

/** What the checks before an upload found, errors first. */
export function UploadIssuesPanel<Fix = never>({
  issues,
  onFix,
}: UploadIssuesPanelProps<Fix>): ReactElement | null {
  // This hook has to stay above the early return, since React needs the same hooks on each render.
  const [isExpanded, setIsExpanded] = useState(false);
  if (issues.length === 0) return null;
  const errors = issues.filter(({ severity }) => severity === "error");
  // Within both groups the given order is kept. Warning A, error B, warning C becomes B, A, C:
  // collapsed, it shows B and A, and the link says "Show 1 more".
  const ordered = [...errors, ...issues.filter(({ severity }) => severity !== "error")];
  const shown = isExpanded ? ordered : ordered.slice(0, COLLAPSED_ISSUES);
  return (
    <section
      aria-label={t("Preflight")}
      className={classes(styles.panel, errors.length > 0 && styles.blocking)}
    >
      <ul className={styles.issues}>
        {shown.map((issue) => {
          const { severity, hint, fix } = issue;
          const scope = issue.scope && message(issue.scope);
          const text = message(issue.message);
          return (
            <li key={[severity, scope, text].join("|")} className={styles.issue}>
              <span className={styles[severity]}>
                <Icon name="warning" />
              </span>
              <div className={styles.texts}>
                <p>
                  {scope && <strong>{scope}: </strong>}
                  {text}
                </p>
                {hint !== undefined && <p className={styles.hint}>{message(hint)}</p>}
              </div>
              {fix !== undefined && onFix && (
                <LinkButton onClick={() => onFix(fix)}>{t("Fix")}</LinkButton>
              )}
            </li>
          );
        })}
      </ul>
      {ordered.length > COLLAPSED_ISSUES && (
        <LinkButton className={styles.more} onClick={() => setIsExpanded(!isExpanded)}>
          {isExpanded ? t("Show less") : t("Show %lld more", ordered.length - COLLAPSED_ISSUES)}
        </LinkButton>
      )}
    </section>
  );
}
