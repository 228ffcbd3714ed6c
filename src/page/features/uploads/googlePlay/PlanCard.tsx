/*
 * Shows one planned row as a card that can be folded and switched on or off, with its details
 * inside. It keeps no state: folding goes to the parent by the plan's id, and changes go up as
 * functions from plan to plan.
 */
import { memo, type ReactElement } from "react";
import type { GPRowPlan } from "#domain/googlePlay/GPRowPlans.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";
import { StoreRowPlan } from "#domain/store/StoreRowPlan.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { RowPlanCard } from "../RowPlanCard.tsx";
import { PlanDetails } from "./PlanDetails.tsx";

/** The height in pixels, as `PlanDetails` shows it: two languages on a line. */
const HEIGHT_BEFORE_LANGUAGES = 152;
/**
 * One line holds two languages, so a target adds half of this: six targets make 152 + 6 / 2 × 24 =
 * 224 pixels.
 */
const LANGUAGE_HEIGHT = 24;

/**
 * `memo` compares these shallowly. The callbacks take an id so that all cards can share the same
 * two functions; a new function for each draw would draw the card again each time.
 */
interface PlanCardProps {
  readonly plan: GPRowPlan;
  readonly remoteCounts: GPScreenshotCounts;
  readonly expanded: boolean;
  readonly onToggleExpanded: (planId: string) => void;
  /**
   * The flow applies the edit to the plan it holds at that moment, so a change made since the last
   * draw isn't overwritten.
   */
  readonly onEdit: (planId: string, edit: (plan: GPRowPlan) => GPRowPlan) => void;
}

/** Drawn again only when its own row changes: a project may have hundreds of languages to show. */
export const PlanCard = memo(function PlanCard(props: PlanCardProps): ReactElement {
  const { plan, remoteCounts, onEdit } = props;
  const isForApple = plan.inferredStorePlatform === "apple";
  return (
    <RowPlanCard
      title={plan.rowLabel || t("Row")}
      sizeSummary={message(StoreRowPlan.sizeAndCountSummary(plan))}
      foreignPlatformHint={isForApple ? t("Looks like an iOS row") : undefined}
      isEnabled={plan.isEnabled}
      onEnabledChange={(isEnabled) => onEdit(plan.id, (now) => ({ ...now, isEnabled }))}
      expanded={props.expanded}
      onToggleExpanded={() => props.onToggleExpanded(plan.id)}
      contentHeight={HEIGHT_BEFORE_LANGUAGES + (plan.localeTargets.length / 2) * LANGUAGE_HEIGHT}
    >
      <PlanDetails
        plan={plan}
        remoteCounts={remoteCounts}
        onEdit={(edit) => onEdit(plan.id, edit)}
      />
    </RowPlanCard>
  );
});
