/*
 * Draws one row of a destination as a foldable card with its listing problems, display type and
 * languages. Edits from these parts go through one callback to the flow's `updateRow` and come
 * back as a new plan in the props. The card is memoized with a comparison of its own, so a further
 * destination field that its content comes to read has to be added there as well.
 */
import { memo, type ReactElement, useCallback, useState } from "react";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import type { ASCRowPlan } from "#domain/appStoreConnect/uploadPlan/ASCRowPlan.ts";
import { StoreRowPlan } from "#domain/store/StoreRowPlan.ts";
import { RowPlanCard } from "#page/features/uploads/RowPlanCard.tsx";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { DisplayTypeChoice } from "./DisplayTypeChoice.tsx";
import { ListingIssues } from "./ListingIssues.tsx";
import { LocaleTargets, type LocaleTargetsProps } from "./LocaleTargets.tsx";

/** The height in pixels, as the card shows it: two languages on a line. */
const HEIGHT_BEFORE_LANGUAGES = 130;
/**
 * Five languages count as two and a half lines: 130 + 5 / 2 * 24 = 190 pixels.
 */
const LANGUAGE_HEIGHT = 24;

type PlanRowProps = Omit<LocaleTargetsProps, "onEdit">;

/** What an upload to one destination does with one row. */
export const PlanRow = memo(function PlanRow(props: PlanRowProps): ReactElement {
  const { flow, destination, plan } = props;
  // The plan gives only the first state. A row that is turned on or off later stays folded or open
  // as it was.
  const [isExpanded, setIsExpanded] = useState(plan.isEnabled);
  // Depends on the ids and not on the objects, so it stays the same function while the plan
  // changes. The memoized language lines rely on that.
  const edit = useCallback(
    (change: (now: ASCRowPlan) => ASCRowPlan) => flow.updateRow(destination.id, plan.id, change),
    [flow, destination.id, plan.id],
  );
  return (
    <RowPlanCard
      title={plan.rowLabel || t("Row")}
      sizeSummary={sizeSummary(plan)}
      foreignPlatformHint={
        plan.inferredStorePlatform === "android" ? t("Looks like an Android row") : undefined
      }
      isEnabled={plan.isEnabled}
      onEnabledChange={(isEnabled) => edit((now) => ({ ...now, isEnabled }))}
      expanded={isExpanded}
      onToggleExpanded={() => setIsExpanded(!isExpanded)}
      contentHeight={HEIGHT_BEFORE_LANGUAGES + (plan.localeTargets.length / 2) * LANGUAGE_HEIGHT}
    >
      <ListingIssues flow={flow} destinationId={destination.id} rowId={plan.id} />
      <DisplayTypeChoice version={destination.version} plan={plan} onEdit={edit} />
      <LocaleTargets {...props} onEdit={edit} />
    </RowPlanCard>
  );
}, showsTheSame);

/** A card shows nothing of the destination's other rows: hundreds of languages stay as they are. */
function showsTheSame(before: PlanRowProps, now: PlanRowProps): boolean {
  // Compared by identity, so a plan that was changed in place would not be drawn again. The
  // listing issues do depend on the other rows, but they read the store themselves and aren't held
  // back by this.
  return (
    before.flow === now.flow &&
    before.plan === now.plan &&
    before.remoteCounts === now.remoteCounts &&
    before.localeErrors === now.localeErrors &&
    before.destination.version === now.destination.version &&
    before.destination.localizations === now.destination.localizations
  );
}

/**
 * A creative asset is counted in images, with the singular for exactly one template. A row with
 * another type, or with none selected, gets the shared summary.
 */
function sizeSummary(plan: ASCRowPlan): string {
  const { selectedAssetType, templateCount, rowSize } = plan;
  if (!selectedAssetType || !ASCDisplayType.isCreativeAsset(selectedAssetType)) {
    return message(StoreRowPlan.sizeAndCountSummary(plan));
  }
  const noun = templateCount === 1 ? t("Image") : t("Images");
  return `${StoreRowPlan.sizeLabel(rowSize)} · ${templateCount} ${noun}`;
}
