import type { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import { storeMap } from "#domain/store/storeMap.ts";
import { unwrapped } from "#page/lib/appStoreConnect/unwrapped.ts";
import type { FlowContext } from "./createFlowContext.ts";

export type RemoteCounts = ReturnType<typeof createRemoteCounts>;

/** Reads how many screenshots the destinations have, beside whatever else the flow does. */
export function createRemoteCounts({ get, set }: Pick<FlowContext, "get" | "set">) {
  let generation = 0;
  let loading: Promise<unknown> = Promise.resolve();

  /** Answers that are still to come are dropped. */
  function cancel(): void {
    generation += 1;
    set({ countsLoading: false });
  }

  async function read(destinations: readonly ASCDestinationPlan[]): Promise<void> {
    const started = generation;
    const isCurrent = () => started === generation;
    const parents = new Map(
      destinations.flatMap(({ parentKind: kind, localizations }) =>
        localizations.map(({ id }) => [id, { kind, id }] as const),
      ),
    );
    await storeMap([...parents.values()], async (parent) => {
      if (!isCurrent()) return;
      try {
        const counts = await unwrapped(host.appStoreConnect.screenshotCounts(parent));
        if (isCurrent()) set({ remoteCounts: { ...get().remoteCounts, [parent.id]: counts } });
      } catch {
        // The checks do without the counts of this localization.
      }
    });
    if (isCurrent()) set({ countsLoading: false });
  }

  return {
    cancel,
    /** The screenshots of a treatment are never counted. */
    reload(): void {
      cancel();
      const { destinations, surface } = get();
      const countsLoading = surface !== "experiment";
      set({ remoteCounts: {}, countsLoading });
      loading = countsLoading ? read(destinations) : Promise.resolve();
    },
    /** Resolves once the last load has ended. */
    settled: () => loading,
  };
}
