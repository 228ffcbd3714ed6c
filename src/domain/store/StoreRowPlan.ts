import type { Size } from "../core/geometry.ts";
import { type Wording, wording } from "../core/Wording.ts";
import { ScreenshotSize } from "../document/rows/ScreenshotSize.ts";
import type { StorePlatform } from "./StorePlatform.ts";

/** What an upload does with one row of the project: each store has its own asset types. */
export interface StoreRowPlan<
  Asset extends string = string,
  Target extends StoreLocaleTarget = StoreLocaleTarget,
> {
  /** The row's id. */
  readonly id: string;
  /** May be empty. */
  readonly rowLabel: string;
  /** The size of each screenshot, in pixels. */
  readonly rowSize: Size;
  /** How many screenshots the row has. */
  readonly templateCount: number;
  readonly isEnabled: boolean;
  /** What the row's size suggests. */
  readonly detectedAssetType?: Asset;
  /** What the row is uploaded as. */
  readonly selectedAssetType?: Asset;
  readonly inferredStorePlatform?: StorePlatform;
  /** One for each language of the project, in its order. */
  readonly localeTargets: readonly Target[];
}

export interface StoreLocaleTarget {
  readonly appLocaleCode: string;
  readonly appLocaleLabel: string;
  readonly isEnabled: boolean;
  /** False where the store has nothing that could receive the language. */
  readonly isToggleable: boolean;
}

export const StoreRowPlan = {
  displayLabel: ({ rowLabel }: StoreRowPlan): string => rowLabel || "Row",
  sizeLabel: (size: Size): string => ScreenshotSize.label(size),
  sizeAndCountSummary,
  hasToggleableLocaleTargets,
  allToggleableLocalesEnabled,
  settingAllLocaleTargets,
  selectionOverride,
  reconciling,
  reconcileEmptied,
};

/** "1290×2796 · 3 screenshots" */
function sizeAndCountSummary({ rowSize, templateCount }: StoreRowPlan): Wording {
  const size = ScreenshotSize.label(rowSize);
  return templateCount === 1
    ? wording("%@ · 1 screenshot", size)
    : wording("%@ · %lld screenshots", size, templateCount);
}

function hasToggleableLocaleTargets({ localeTargets }: StoreRowPlan): boolean {
  return localeTargets.some((target) => target.isToggleable);
}

function allToggleableLocalesEnabled(plan: StoreRowPlan): boolean {
  return (
    hasToggleableLocaleTargets(plan) &&
    plan.localeTargets.every((target) => target.isEnabled || !target.isToggleable)
  );
}

function settingAllLocaleTargets<P extends StoreRowPlan>(plan: P, isEnabled: boolean): P {
  return {
    ...plan,
    localeTargets: plan.localeTargets.map((target) =>
      target.isToggleable ? { ...target, isEnabled } : target,
    ),
  };
}

/** The user's pick; none while the selection follows the row's size. */
function selectionOverride<Asset extends string>({
  selectedAssetType,
  detectedAssetType,
}: Pick<StoreRowPlan<Asset>, "selectedAssetType" | "detectedAssetType">): Asset | undefined {
  return selectedAssetType === detectedAssetType ? undefined : selectedAssetType;
}

/**
 * The plans made anew from the project as it is now, limited to what the user reviewed: rows and
 * languages that came later stay out.
 */
function reconciling<P extends StoreRowPlan>(
  reviewed: readonly StoreRowPlan[],
  rebuilt: readonly P[],
): P[] {
  return rebuilt.flatMap((plan) => {
    const known = reviewed.find(({ id }) => id === plan.id);
    if (!known) return [];
    const codes = new Set(known.localeTargets.map(({ appLocaleCode }) => appLocaleCode));
    const localeTargets = plan.localeTargets.map((target) =>
      codes.has(target.appLocaleCode) ? target : { ...target, isEnabled: false },
    );
    return [{ ...plan, localeTargets }];
  });
}

/** Whether nothing is left to upload of plans that had something. */
function reconcileEmptied(
  reviewed: readonly StoreRowPlan[],
  reconciled: readonly StoreRowPlan[],
): boolean {
  return reviewed.some(hasWork) && !reconciled.some(hasWork);
}

function hasWork({ isEnabled, localeTargets }: StoreRowPlan): boolean {
  return isEnabled && localeTargets.some((target) => target.isEnabled);
}
