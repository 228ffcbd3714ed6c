/*
 * Plans destination by destination: the document's rows and resolved locale state go to
 * ASCRowPlans.build with the destination's version and localizations, and the result is added to a
 * copy of that destination.
 */
import type { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import { ASCRowPlans } from "#domain/appStoreConnect/uploadPlan/ASCRowPlans.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { FlowContext } from "./createFlowContext.ts";
import type { Destinations } from "./readDestinations.ts";

/** Plans each row for each destination. What the user chose before carries over. */
export function planRows(
  document: ProjectData,
  { destinations, page }: Destinations,
  { get, isDemoMode }: FlowContext,
): readonly ASCDestinationPlan[] {
  const localeState = ProjectData.resolvedLocaleState(document);
  const known = get().destinations;
  return destinations.map((destination) => {
    const { id, version, localizations } = destination;
    // Matched by id, so a destination that was not in the state before has no previous plans to
    // take choices from.
    const previous = known.find((other) => other.id === id)?.rowPlans;
    const options = { previous, isDemoMode, page };
    const rowPlans = ASCRowPlans.build(document.rows, localeState, version, localizations, options);
    return { ...destination, rowPlans };
  });
}
