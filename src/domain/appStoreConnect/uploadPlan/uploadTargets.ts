/*
 * Flattens the destination plans into a list of upload targets, one for each row that has
 * something to send to a destination. Rows that aren't ready are left out silently, and the order
 * of destinations and of rows within them is kept.
 */
import { StoreRowPlan } from "#domain/store/StoreRowPlan.ts";
import { ASCDestinationPlan } from "./ASCDestinationPlan.ts";
import { ASCLocaleTarget } from "./ASCRowPlan.ts";
import type { ASCRowPlan } from "./ASCRowPlan.ts";
import type { ASCTargetLocalization, ASCUploadTarget } from "../ASCUploadTarget.ts";

/** What the destinations receive from the rows that are on. */
export function uploadTargets(
  destinations: readonly ASCDestinationPlan[],
): readonly ASCUploadTarget[] {
  return destinations.flatMap((destination) =>
    destination.rowPlans.flatMap((plan) => targetOf(destination, plan) ?? []),
  );
}

function targetOf(destination: ASCDestinationPlan, plan: ASCRowPlan): ASCUploadTarget | undefined {
  const localizations = localizationsOf(plan);
  // A row needs all three: to be on, to have a display type, and to have at least one localization
  // selected on an enabled locale.
  if (!plan.isEnabled || !plan.selectedAssetType || localizations.length === 0) return undefined;
  return {
    versionId: destination.version.id,
    versionLabel: ASCDestinationPlan.title(destination),
    parentKind: destination.parentKind,
    rowId: plan.id,
    rowLabel: StoreRowPlan.displayLabel(plan),
    rowSize: plan.rowSize,
    templateCount: plan.templateCount,
    displayType: plan.selectedAssetType,
    localizations,
  };
}

function localizationsOf({ localeTargets }: ASCRowPlan): readonly ASCTargetLocalization[] {
  return localeTargets
    .filter((target) => target.isEnabled)
    .flatMap((target) =>
      ASCLocaleTarget.selectedCandidates(target).map(({ id, attributes }) => ({
        id,
        label: attributes.locale,
        localeCode: target.appLocaleCode,
      })),
    );
}
