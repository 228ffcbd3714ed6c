/*
 * Shows the title of a destination and, when it applies, a hint on how rows named after its page
 * are switched on. The page name comes from the plan or, for an experiment, from the treatment
 * being filled. The hint needs at least one enabled row whose label contains that name.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import type { AppStoreUploadFlowState } from "../flow/AppStoreUploadFlowState.ts";
import styles from "./DestinationHeading.module.css";

interface DestinationHeadingProps {
  readonly flow: AppStoreUploadFlow;
  readonly destination: ASCDestinationPlan;
}

export function DestinationHeading({ flow, destination }: DestinationHeadingProps): ReactElement {
  // The selector returns a plain string, so store changes that leave the name as it is cause no
  // render here.
  const pageName = useStore(flow.store, (state) => pageNameOf(destination, state));
  // Case is ignored: the name "Trips" matches a row labelled "My trips". The check on `pageName`
  // matters because any label includes the empty string. It also makes the `pageName!` below hold,
  // since the hint can't show without a name.
  const hasOwnRow = destination.rowPlans.some(
    ({ isEnabled, rowLabel }) =>
      isEnabled && pageName && rowLabel.toLowerCase().includes(pageName.toLowerCase()),
  );
  return (
    <header>
      <h3 className={styles.title}>{message(ASCDestinationPlan.title(destination))}</h3>
      {hasOwnRow && (
        <p className={styles.hint}>
          {t(
            "Where rows share a size, the one named for “%@” starts switched on, and rows named for other pages start off.",
            pageName!,
          )}
        </p>
      )}
    </header>
  );
}

/** None for an app version, which shows the app's own page. */
function pageNameOf(
  { customProductPageName }: ASCDestinationPlan,
  { surface, experiment }: AppStoreUploadFlowState,
): string | undefined {
  if (surface !== "experiment") return customProductPageName;
  return (
    ASCExperimentDestination.selectedTreatment(experiment)?.attributes.name ??
    experiment.newTreatmentName.trim()
  );
}
