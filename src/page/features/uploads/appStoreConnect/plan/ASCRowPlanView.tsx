/*
 * Lays out the upload plan: the issues first, then for each destination its heading, a button for
 * missing languages and its rows. All of it is drawn from the flow's store. Rows for header and
 * search pictures are set apart in a group of their own, where the destination has one, and the
 * rest follow below it.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ASCDestinationChoices } from "#domain/appStoreConnect/uploadPlan/ASCDestinationChoices.ts";
import type { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import type { ASCRowPlan } from "#domain/appStoreConnect/uploadPlan/ASCRowPlan.ts";
import { UploadIssuesPanel } from "#page/features/uploads/UploadIssuesPanel.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import { creativeRows } from "./creativeRows.ts";
import { DestinationHeading } from "./DestinationHeading.tsx";
import { HeaderAndSearch } from "./HeaderAndSearch.tsx";
import { PlanRow } from "./PlanRow.tsx";
import styles from "./ASCRowPlanView.module.css";

interface ASCRowPlanViewProps {
  readonly flow: AppStoreUploadFlow;
  /** Called when the project got a row that the user has yet to design. */
  readonly onRowAdded: () => void;
}

/** Which rows go up, as what, to which destinations and languages. */
export function ASCRowPlanView({ flow, onRowAdded }: ASCRowPlanViewProps): ReactElement {
  // Without a selector this renders again on any change of the store. `flow.issues()` below
  // depends on that: it is a plain call, and a narrower subscription could leave old issues on
  // screen.
  const { destinations, countsLoading } = useStore(flow.store);
  // `fixIssue` is handed over detached from the flow, so it must work without being called as a
  // method.
  return (
    <div className={styles.plan}>
      <UploadIssuesPanel issues={flow.issues()} onFix={flow.fixIssue} />
      {countsLoading && (
        <p role="status" className={styles.muted}>
          {t("Checking existing App Store screenshots…")}
        </p>
      )}
      {destinations.map((destination) => (
        <Destination
          key={destination.id}
          flow={flow}
          destination={destination}
          onRowAdded={onRowAdded}
        />
      ))}
    </div>
  );
}

interface DestinationProps extends ASCRowPlanViewProps {
  readonly destination: ASCDestinationPlan;
}

function Destination({ flow, destination, onRowAdded }: DestinationProps): ReactElement {
  const { remoteCounts, localeErrors } = useStore(flow.store);
  const missing = ASCDestinationChoices.missingLocales(destination).length;
  // A missing result and an empty list differ: the first means no group at all, the second a group
  // that says it has no rows yet.
  const creative = creativeRows(destination);
  // Used both inside the group and below it, so a row gets the same card in either place.
  const card = (plan: ASCRowPlan) => (
    <PlanRow
      key={plan.id}
      flow={flow}
      destination={destination}
      plan={plan}
      remoteCounts={remoteCounts}
      localeErrors={localeErrors}
    />
  );
  // The filter compares by identity, so `creativeRows` must return the very objects of `rowPlans`;
  // a copy would be drawn twice. With rows Phones and Header, of which only Header is creative,
  // Phones remains for the lower list. Without a group, the filter keeps all rows.
  return (
    <section className={styles.destination}>
      <DestinationHeading flow={flow} destination={destination} />
      {missing > 0 && (
        <Button className={styles.create} onClick={() => void flow.createLocales(destination.id)}>
          {missing === 1 ? t("Create 1 Missing Locale") : t("Create %lld Missing Locales", missing)}
        </Button>
      )}
      {creative && (
        <HeaderAndSearch flow={flow} isEmpty={creative.length === 0} onRowAdded={onRowAdded}>
          {creative.map(card)}
        </HeaderAndSearch>
      )}
      {destination.rowPlans.filter((plan) => !creative?.includes(plan)).map(card)}
    </section>
  );
}
