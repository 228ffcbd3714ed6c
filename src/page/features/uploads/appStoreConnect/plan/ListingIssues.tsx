/*
 * Shows the listing problems of one row of a destination, with the flow's fix action attached. The
 * flow works them out from the live plan in its store, which is looked up by the two ids. The
 * panel gets an empty list as long as the counts, the destination or the row are absent.
 */
import { type ReactElement, useMemo } from "react";
import { useStore } from "zustand";
import { UploadIssuesPanel } from "#page/features/uploads/UploadIssuesPanel.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";

interface ListingIssuesProps {
  readonly flow: AppStoreUploadFlow;
  readonly destinationId: string;
  readonly rowId: string;
}

/** How the languages of the store would differ. That depends on the destination's other rows, too. */
export function ListingIssues({
  flow,
  destinationId,
  rowId,
}: ListingIssuesProps): ReactElement | null {
  const destination = useStore(flow.store, ({ destinations }) =>
    destinations.find(({ id }) => id === destinationId),
  );
  // False while the counts load, so that counts from before a reload don't lead to issues.
  const counts = useStore(flow.store, (state) => !state.countsLoading && state.remoteCounts);
  const issues = useMemo(() => {
    const plan = destination?.rowPlans.find(({ id }) => id === rowId);
    return counts && destination && plan ? flow.listingIssues(destination, plan) : [];
  }, [flow, destination, rowId, counts]);
  return <UploadIssuesPanel issues={issues} onFix={flow.fixIssue} />;
}
