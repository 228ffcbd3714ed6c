/*
 * Offers the display types a row can be uploaded as and explains what the chosen one asks for. The
 * options depend on the platform of the version and are grouped by family. The choice isn't kept
 * here: it goes to the parent as an edit of the row plan and comes back in `plan`.
 */
import type { ReactElement } from "react";
import {
  type ASCAppStoreVersion,
  ASCAppStoreVersionAttributes,
} from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import type { ASCRowPlan } from "#domain/appStoreConnect/uploadPlan/ASCRowPlan.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Select } from "#page/ui/controls/Select.tsx";
import styles from "./PlanDetails.module.css";

/**
 * Taken from what `family` returns, so a family added there without a title in `FAMILIES` fails to
 * compile.
 */
type Family = ReturnType<typeof ASCDisplayType.family>;

/** The families in the order of the list. */
const FAMILIES: Readonly<Record<Family, string>> = {
  iphone: "iPhone",
  ipad: "iPad",
  mac: "Mac",
  watch: "Apple Watch",
  creative: "Header & Search",
  other: "Other",
};

/** Stands for no type in the list. */
const NONE = "";

interface DisplayTypeChoiceProps {
  readonly version: ASCAppStoreVersion;
  readonly plan: ASCRowPlan;
  /**
   * Receives a function from the old plan to the new one, so the edit can be applied to the plan
   * as it is at that time and leaves its other fields alone.
   */
  readonly onEdit: (edit: (plan: ASCRowPlan) => ASCRowPlan) => void;
}

/** What a row is uploaded as, and what the store asks of that. */
export function DisplayTypeChoice({ version, plan, onEdit }: DisplayTypeChoiceProps): ReactElement {
  const type = plan.selectedAssetType;
  const caveat = type && ASCDisplayType.uploadCaveat(type);
  return (
    <div className={styles.group}>
      <Select<ASCDisplayType | typeof NONE>
        label={t("Upload as")}
        value={type ?? NONE}
        options={[
          {
            title: t("Display Type"),
            options: [{ value: NONE, label: t("Choose display type") }],
          },
          ...familySections(version),
        ]}
        onChange={(value) => {
          const chosen = value || undefined;
          // Both fields change together, and choosing no type clears both. The list itself shows
          // only `selectedAssetType`.
          onEdit((now) => ({ ...now, selectedAssetType: chosen, selectionOverride: chosen }));
        }}
      />
      {type && (
        <p className={styles.muted}>{message(ASCDisplayType.acceptedSizeDescription(type))}</p>
      )}
      {caveat !== undefined && <p className={styles.muted}>{message(caveat)}</p>}
      {type && ASCDisplayType.isCreativeAsset(type) && (
        <p className={styles.muted}>
          {t("Review compares screenshots. Header and search images upload directly.")}
        </p>
      )}
    </div>
  );
}

function familySections({ attributes }: ASCAppStoreVersion) {
  const platform = ASCAppStoreVersionAttributes.ascPlatform(attributes);
  const types = ASCDisplayType.userSelectableCases(platform);
  // `Object.keys` returns these names in the order they were written, so `FAMILIES` sets the order
  // of the sections. Families without a selectable type are dropped: if a platform offers only
  // `mac` and `creative` types, two sections remain.
  return (Object.keys(FAMILIES) as Family[])
    .map((family) => ({
      title: t(FAMILIES[family]),
      options: types
        .filter((type) => ASCDisplayType.family(type) === family)
        .map((type) => ({ value: type, label: t(ASCDisplayType.label(type)) })),
    }))
    .filter(({ options }) => options.length > 0);
}
