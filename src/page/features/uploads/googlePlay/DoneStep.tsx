/*
 * Ends the Google Play wizard with the outcome of the upload. It reads only the summary from the
 * flow's store; the counts, the outcome and the Play Console link depend on it, and without one
 * the heading stands alone.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { GPUploadCounts } from "#domain/googlePlay/GPUploadCounts.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { ExternalLink } from "#page/ui/ExternalLink.tsx";
import type { GooglePlayFlow } from "./createGooglePlayFlow.ts";
import { PLAY_CONSOLE_URL } from "./googlePlayLinks.ts";
import styles from "./DoneStep.module.css";

export function DoneStep({ flow }: { readonly flow: GooglePlayFlow }): ReactElement {
  // Selecting the summary alone spares this screen a render when other flow state changes. Its
  // sentForReview picks the wording: true adds a second note about changes going live after
  // approval, false says that the upload stays a draft.
  const summary = useStore(flow.store, (state) => state.summary);
  return (
    <div className={styles.notice}>
      <span className={styles.success}>
        <Icon name="check" size={32} />
      </span>
      <h3 className={styles.heading}>{t("Upload complete")}</h3>
      {summary && (
        <>
          <p>{message(GPUploadCounts.text(summary.counts))}</p>
          <p className={styles.muted}>
            {summary.sentForReview
              ? t("Sent to Google Play. Review and publish from the Play Console.")
              : t(
                  "Saved as a draft — not sent for review. Send for review from the Play Console when ready.",
                )}
          </p>
          {summary.sentForReview && (
            <p className={styles.muted}>
              {t(
                "Without Managed publishing, sending to review can make the changes go live after approval.",
              )}
            </p>
          )}
          <ExternalLink href={PLAY_CONSOLE_URL}>{t("Open Play Console")}</ExternalLink>
        </>
      )}
    </div>
  );
}
