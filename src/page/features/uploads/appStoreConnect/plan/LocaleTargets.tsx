/*
 * Draws the language list of one row: a switch for all languages, then for each project language a
 * checkbox, the store localizations that it may go to and a badge with what the store has there.
 * Nothing here holds state. A change is handed up as a function from plan to plan, and the new
 * plan comes back as a prop. The language lines are memoized, so an edit has to copy the target
 * that it changes and leave the identity of the others alone.
 */
import { memo, type ReactElement, useCallback } from "react";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { ASCDestinationChoices } from "#domain/appStoreConnect/uploadPlan/ASCDestinationChoices.ts";
import type { ASCDestinationPlan } from "#domain/appStoreConnect/uploadPlan/ASCDestinationPlan.ts";
import type { ASCRemoteCounts } from "#domain/appStoreConnect/uploadPlan/ASCRemoteCounts.ts";
import type { ASCLocaleTarget, ASCRowPlan } from "#domain/appStoreConnect/uploadPlan/ASCRowPlan.ts";
import type { StringMap } from "#domain/core/StringMap.ts";
import { type Wording, wording } from "#domain/core/Wording.ts";
import { StoreRemoteScreenshotStatus } from "#domain/store/StoreRemoteScreenshotStatus.ts";
import { StoreRowPlan } from "#domain/store/StoreRowPlan.ts";
import {
  RemoteScreenshotBadge,
  type RemoteScreenshotTooltips,
} from "#page/features/uploads/RemoteScreenshotBadge.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Checkbox } from "#page/ui/controls/Checkbox.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import { AppStoreUploadFlowState } from "../flow/AppStoreUploadFlowState.ts";
import { MissingLocale } from "./MissingLocale.tsx";
import styles from "./PlanDetails.module.css";

const TOOLTIPS: RemoteScreenshotTooltips = {
  present: wording("Screenshots already on App Store Connect."),
  presentLabel: (count) => wording("%lld on App Store", count),
  missingForThisType: wording("No screenshots for this display type."),
  empty: wording("No screenshots on App Store Connect yet."),
};

export interface LocaleTargetsProps {
  readonly flow: AppStoreUploadFlow;
  readonly destination: ASCDestinationPlan;
  readonly plan: ASCRowPlan;
  /**
   * Looked up by the id of a store localization, not by the project's language code.
   */
  readonly remoteCounts: ASCRemoteCounts;
  /** What went wrong, by `AppStoreUploadFlowState.localeErrorKey`. */
  readonly localeErrors: StringMap<Wording>;
  /**
   * Takes a function rather than a finished plan, so that an edit can start from the plan of that
   * moment and not from the one last rendered. It should keep its identity between renders, or the
   * memoized lines are all drawn again.
   */
  readonly onEdit: (edit: (plan: ASCRowPlan) => ASCRowPlan) => void;
}

/** The project's languages, each with the App Store's that it goes to. */
export function LocaleTargets(props: LocaleTargetsProps): ReactElement {
  const { flow, destination, plan, remoteCounts, localeErrors, onEdit } = props;
  const type = plan.selectedAssetType;
  const isTreatment = destination.parentKind === "treatmentLocalization";
  // Undefined with no type selected, for a treatment and for a creative asset. The badges are then
  // resolved without a key, whatever the counts hold.
  const countedKey =
    type && !isTreatment && !ASCDisplayType.isCreativeAsset(type)
      ? ASCDisplayType.appStoreConnectValue(type)
      : undefined;
  // Kept stable for the memoized lines. The call's result is dropped with `void`; what went wrong
  // comes back through `localeErrors`, under the same destination id and code.
  const create = useCallback(
    (code: string) => void flow.createLocales(destination.id, code),
    [flow, destination.id],
  );
  // Worked out once for the whole list, then searched by project code for each line. A language
  // without an entry gets `undefined`, and so no button to create it.
  const missing = ASCDestinationChoices.missingLocales(destination);
  return (
    <>
      <div className={styles.languagesHeading}>
        <h4 className={styles.heading}>{t("Languages")}</h4>
        <Switch
          label={t("Select All")}
          checked={StoreRowPlan.allToggleableLocalesEnabled(plan)}
          disabled={!StoreRowPlan.hasToggleableLocaleTargets(plan)}
          onChange={(isOn) => onEdit((now) => StoreRowPlan.settingAllLocaleTargets(now, isOn))}
        />
      </div>
      <ul className={styles.languages}>
        {plan.localeTargets.map((target) => {
          // The code is the key of the line, of its error and of its edits, so it has to be unique
          // among the targets of a row.
          const { appLocaleCode: code } = target;
          return (
            <LocaleLine
              key={code}
              target={target}
              isTreatment={isTreatment}
              countedKey={countedKey}
              remoteCounts={remoteCounts}
              missingCode={missing.find(({ projectCode }) => projectCode === code)?.storeCode}
              error={localeErrors[AppStoreUploadFlowState.localeErrorKey(destination.id, code)]}
              onCreate={create}
              onEdit={onEdit}
            />
          );
        })}
      </ul>
    </>
  );
}

interface LocaleLineProps {
  readonly target: ASCLocaleTarget;
  readonly isTreatment: boolean;
  /** What the store's screenshots are counted by; none where they aren't shown. */
  readonly countedKey: string | undefined;
  readonly remoteCounts: ASCRemoteCounts;
  /** The code by which the store could have the language, when it lacks it. */
  readonly missingCode: string | undefined;
  readonly error: Wording | undefined;
  readonly onCreate: (code: string) => void;
  readonly onEdit: LocaleTargetsProps["onEdit"];
}

/** One language. The others stay as they are when it changes. */
const LocaleLine = memo(function LocaleLine(props: LocaleLineProps): ReactElement {
  const { target, countedKey, remoteCounts, onEdit } = props;
  // Turning a language off disables its candidates, but the edit leaves the selected ids alone, so
  // the same ones are ticked when it is turned on again.
  const { appLocaleCode: code, candidates, isEnabled } = target;
  // Turns a change of this language into a change of the whole plan. `now` is the target found
  // when the edit runs, so a click doesn't write back older values of this render.
  const edit = (change: (now: ASCLocaleTarget) => ASCLocaleTarget) =>
    onEdit((now) => withTarget(now, code, change));
  return (
    <li className={styles.language}>
      <Checkbox
        label={target.appLocaleLabel}
        checked={isEnabled}
        disabled={!target.isToggleable}
        onChange={(checked) => edit((now) => ({ ...now, isEnabled: checked }))}
      />
      <div className={styles.candidates}>
        {candidates.map(({ id, attributes }) => (
          <div key={id} className={styles.candidate}>
            <Checkbox
              label={attributes.locale}
              checked={target.selectedASCLocalizationIds.has(id)}
              disabled={!isEnabled}
              onChange={(checked) => edit((now) => withCandidate(now, id, checked))}
            />
            <RemoteScreenshotBadge
              status={StoreRemoteScreenshotStatus.resolve(remoteCounts[id], countedKey)}
              tooltips={TOOLTIPS}
            />
          </div>
        ))}
        {candidates.length === 0 && (
          <MissingLocale
            isTreatment={props.isTreatment}
            storeCode={props.missingCode}
            error={props.error}
            onCreate={() => props.onCreate(code)}
          />
        )}
      </div>
    </li>
  );
});

/**
 * Gives a copy of the plan in which the target with this code is edited. The other targets are the
 * same objects as before, which is what lets `memo` skip their lines. A code that no target has
 * changes none of them.
 */
function withTarget(
  plan: ASCRowPlan,
  code: string,
  edit: (target: ASCLocaleTarget) => ASCLocaleTarget,
): ASCRowPlan {
  return {
    ...plan,
    localeTargets: plan.localeTargets.map((target) =>
      target.appLocaleCode === code ? edit(target) : target,
    ),
  };
}

/**
 * Ticks or unticks one store localization. From the ids a and b, unticking b leaves a; ticking a
 * once more changes nothing, as a set holds it once. The last one can be unticked too, which
 * leaves the language enabled with an empty selection.
 */
function withCandidate(target: ASCLocaleTarget, id: string, isSelected: boolean): ASCLocaleTarget {
  // A copy, because the old set belongs to the plan that is still on screen and would otherwise
  // change in place.
  const selected = new Set(target.selectedASCLocalizationIds);
  if (isSelected) selected.add(id);
  else selected.delete(id);
  return { ...target, selectedASCLocalizationIds: selected };
}
