/*
 * Shows the details of one row's plan: its source size, the image type it is uploaded as and a
 * list of languages with what Google Play already holds for each. The plan is never changed in
 * place; each control passes `onEdit` a function that makes a new plan from the current one. The
 * badges depend on both the store's counts and the chosen type, so choosing another type changes
 * them without asking the store again.
 */
import type { ReactElement } from "react";
import { Wording, wording } from "#domain/core/Wording.ts";
import { GP_IMAGE_TYPES, GPImageType } from "#domain/googlePlay/GPImageType.ts";
import type { GPLocaleTarget, GPRowPlan } from "#domain/googlePlay/GPRowPlans.ts";
import type { GPScreenshotCounts } from "#domain/googlePlay/GPScreenshotCounts.ts";
import { StoreRemoteScreenshotStatus } from "#domain/store/StoreRemoteScreenshotStatus.ts";
import { StoreRowPlan } from "#domain/store/StoreRowPlan.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Checkbox } from "#page/ui/controls/Checkbox.tsx";
import { Row } from "#page/ui/controls/layout.tsx";
import { Select } from "#page/ui/controls/Select.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { LinkButton } from "#page/ui/LinkButton.tsx";
import { RemoteScreenshotBadge, type RemoteScreenshotTooltips } from "../RemoteScreenshotBadge.tsx";
import styles from "./PlanDetails.module.css";

/**
 * `onEdit` is already bound to this row by the card, so the edits here need no plan id.
 */
interface PlanDetailsProps {
  readonly plan: GPRowPlan;
  readonly remoteCounts: GPScreenshotCounts;
  readonly onEdit: (edit: (plan: GPRowPlan) => GPRowPlan) => void;
}

/**
 * Shared by the two labelled rows, so that their contents begin at the same place.
 */
const LABEL_WIDTH = 92;

/** What a row goes up as, and in which languages. */
export function PlanDetails({ plan, remoteCounts, onEdit }: PlanDetailsProps): ReactElement {
  const { selectedAssetType, detectedAssetType } = plan;
  // Used by the menu and by the link that returns to the detected type. `detectedAssetType` is
  // left as it is, which is what lets the link offer the way back.
  const select = (type: GPImageType) => onEdit((now) => ({ ...now, selectedAssetType: type }));
  // The texts depend on the type and not on the language, so one set serves the whole list.
  const tooltips = tooltipsFor(selectedAssetType);
  return (
    <>
      <Row label={t("Source")} labelWidth={LABEL_WIDTH}>
        <span dir="ltr" className={styles.figures}>
          {StoreRowPlan.sizeLabel(plan.rowSize)}
        </span>
        {selectedAssetType === detectedAssetType ? (
          <span className={styles.detected}>{t("Auto-detected")}</span>
        ) : (
          <LinkButton onClick={() => select(detectedAssetType)}>
            {t("Use detected (%@)", t(GPImageType.label(detectedAssetType)))}
          </LinkButton>
        )}
      </Row>
      <Row label={t("Upload as")} labelWidth={LABEL_WIDTH}>
        <Select
          label={t("Upload as")}
          value={selectedAssetType}
          options={GP_IMAGE_TYPES.map((type) => ({
            value: type,
            label: t(GPImageType.label(type)),
          }))}
          onChange={select}
        />
        <code className={styles.code}>{selectedAssetType}</code>
      </Row>
      <p className={styles.muted}>{message(GPImageType.REQUIREMENTS)}</p>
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
          // Null means that the app has no listing in this language. A language the counts don't
          // mention gives undefined, which must not be read as null: it goes on to the badge
          // instead. For a target without a Play language the result doesn't matter, as `Language`
          // then leaves its children out.
          const counts = remoteCounts[target.playLanguageCode ?? ""];
          return (
            <Language
              key={target.appLocaleCode}
              target={target}
              onChange={(isEnabled) =>
                onEdit((now) => withLanguage(now, target.appLocaleCode, isEnabled))
              }
            >
              {counts === null ? (
                <span className={styles.muted}>{t("No store listing")}</span>
              ) : (
                <RemoteScreenshotBadge
                  status={StoreRemoteScreenshotStatus.resolve(counts, selectedAssetType)}
                  tooltips={tooltips}
                />
              )}
            </Language>
          );
        })}
      </ul>
    </>
  );
}

/**
 * `children` is what the store holds for the language: the badge, or the note that there is no
 * listing.
 */
interface LanguageProps {
  readonly target: GPLocaleTarget;
  readonly onChange: (isEnabled: boolean) => void;
  readonly children: ReactElement;
}

function Language({ target, onChange, children }: LanguageProps): ReactElement {
  const { appLocaleLabel, playLanguageCode, isEnabled } = target;
  // The app's language has no counterpart on Google Play, so there is nothing to switch on: the
  // line has no checkbox and drops its children.
  if (playLanguageCode === undefined) {
    return (
      <li className={styles.language}>
        <span className={styles.unlisted}>{appLocaleLabel}</span>
        <span className={styles.muted}>{t("Not on Play")}</span>
      </li>
    );
  }
  // The checkbox stays usable even where the listing is missing, so the user can leave that
  // language out by hand.
  return (
    <li className={styles.language}>
      <Checkbox label={appLocaleLabel} checked={isEnabled} onChange={onChange} />
      <span className={styles.held}>
        {children}
        <code className={styles.code}>{playLanguageCode}</code>
      </span>
    </li>
  );
}

/**
 * Returns a copy in which one target is replaced; the others remain the same objects. Targets are
 * matched by the app's own code because the Play code may be undefined. With de-DE and false,
 * de-DE is switched off and en-US keeps its value; a code that isn't in the plan changes no
 * target.
 */
function withLanguage(plan: GPRowPlan, localeCode: string, isEnabled: boolean): GPRowPlan {
  return {
    ...plan,
    localeTargets: plan.localeTargets.map((target) =>
      target.appLocaleCode === localeCode ? { ...target, isEnabled } : target,
    ),
  };
}

function tooltipsFor(type: GPImageType): RemoteScreenshotTooltips {
  const label = Wording.of(GPImageType.label(type));
  return {
    present: wording("Screenshots Google Play already has for %@.", label),
    // A function, unlike the texts around it, because the count differs from one language to the
    // next.
    presentLabel: (count) => wording("%lld on Google Play", count),
    missingForThisType: wording(
      "This language has screenshots on Google Play, but none for %@.",
      label,
    ),
    empty: wording("This language has no screenshots on Google Play yet."),
  };
}
