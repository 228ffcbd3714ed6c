/*
 * Lists the custom product pages with their versions and lets the user tick the one that receives
 * the screenshots. Pages and destinations come from the flow's store and are matched here by page
 * id. A tick goes back through the flow as a version id, and the checkboxes read their state from
 * the store again.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ASCAppStoreVersionAttributes } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { ASCCustomProductPageVersion } from "#domain/appStoreConnect/records/ASCCustomProductPage.ts";
import { ASCCustomProductPageDestination } from "#domain/appStoreConnect/uploadPlan/ASCCustomProductPageDestination.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Checkbox } from "#page/ui/controls/Checkbox.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import styles from "./pickers.module.css";

/** Which version of which custom product page gets the screenshots. */
export function ASCCustomPageSelection({
  flow,
}: {
  readonly flow: AppStoreUploadFlow;
}): ReactElement {
  const { pages, pageDestinations } = useStore(flow.store);
  // `some` is false for an empty list, so the notice below also shows when there are no
  // destinations at all.
  const hasEditable = pageDestinations.some(({ version }) =>
    ASCCustomProductPageVersion.isEditable(version),
  );
  return (
    <div className={styles.panel}>
      <h3 className={styles.heading}>{t("Custom Product Pages")}</h3>
      <p className={styles.muted}>
        {t(
          "Create the page or an editable page version in App Store Connect first. Uploading does not submit the page for review.",
        )}
      </p>
      {pages.map(({ id, attributes }) => (
        <section key={id} aria-label={attributes.name} className={styles.group}>
          <h4 className={styles.subheading}>{attributes.name}</h4>
          <PageVersions
            flow={flow}
            destinations={pageDestinations.filter(({ page }) => page.id === id)}
          />
        </section>
      ))}
      {!hasEditable && (
        <p className={styles.notice}>
          {t("Choose an editable Custom Product Page version in App Store Connect.")}
        </p>
      )}
      <Button onClick={() => void flow.loadPages()}>{t("Refresh App Store data")}</Button>
    </div>
  );
}

interface PageVersionsProps {
  readonly flow: AppStoreUploadFlow;
  /**
   * The destinations of one page only; empty for a page that has no version yet.
   */
  readonly destinations: readonly ASCCustomProductPageDestination[];
}

function PageVersions({ flow, destinations }: PageVersionsProps): ReactElement {
  // Holds the id of a page version, as the comparison below shows, not that of a page. There is
  // one such id for the whole list, so ticking a version under one page unticks that of another.
  const selected = useStore(flow.store, (state) => state.selectedPageId);
  if (destinations.length === 0) {
    return (
      <p className={styles.muted}>
        {t(
          "No page versions found. Edit this page in App Store Connect to create a version, then refresh.",
        )}
      </p>
    );
  }
  return (
    <>
      {destinations.map((destination) => {
        const { id, attributes } = destination.version;
        // Gives a record with the attributes of an app version, which lets the state be worded by
        // the function that serves app versions. The id and the version number still come from the
        // page version itself.
        const planned = ASCCustomProductPageDestination.planningVersion(destination);
        // The checkboxes act as one exclusive choice that can also be cleared: unticking sends
        // undefined. A version that isn't editable stays visible with its state, but can't be
        // ticked.
        return (
          <div key={id} className={styles.version}>
            <Checkbox
              label={t("Version %@", attributes.version ?? "")}
              checked={id === selected}
              disabled={!ASCCustomProductPageVersion.isEditable(destination.version)}
              onChange={(checked) => flow.selectPage(checked ? id : undefined)}
            />
            <span className={styles.muted}>
              {message(ASCAppStoreVersionAttributes.displayState(planned.attributes))}
            </span>
          </div>
        );
      })}
    </>
  );
}
