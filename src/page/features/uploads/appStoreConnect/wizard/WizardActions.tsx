/*
 * Draws the buttons in the wizard's footer: one that stops or closes, and those that lead on from
 * the current step. Each reads the flow's store, so a button is enabled or not by the same state
 * that the step shows. Most go straight to the flow, but those that write screenshots only report
 * a kind through `onConfirm`, and the write waits for the answer to that question.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ASCMetadataEditing } from "#domain/appStoreConnect/metadata/ASCMetadataEditing.ts";
import type { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import { ASCPlannedUpload } from "#domain/appStoreConnect/uploadPlan/ASCPlannedUpload.ts";
import { ASCRowPlans } from "#domain/appStoreConnect/uploadPlan/ASCRowPlans.ts";
import { UploadIssue } from "#domain/store/UploadIssue.ts";
import { inSense, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import type { Confirmation } from "./UploadConfirmation.tsx";

interface WizardActionsProps {
  readonly flow: AppStoreUploadFlow;
  readonly mode: ASCFlowMode;
  /** Asks first when texts would be lost. */
  readonly onClose: () => void;
  /**
   * Only opens the question; nothing is written by this call.
   */
  readonly onConfirm: (kind: Confirmation) => void;
}

/** What stops or leaves the wizard, and what leads it on. */
export function WizardActions(props: WizardActionsProps): ReactElement {
  const { flow, onClose } = props;
  const { step, busy, progress, isCancelling } = useStore(flow.store);
  // The word alone doesn't tell what a click does: work with progress is cancelled, and otherwise
  // the wizard is closed, even when the button says "Cancel".
  const label = step === "done" && !busy ? t("Close") : t("Cancel");
  // Disabled once cancelling has begun, so that it can't be asked for twice.
  return (
    <>
      <Button disabled={isCancelling} onClick={busy && progress ? flow.cancel : onClose}>
        {isCancelling ? t("Cancelling…") : label}
      </Button>
      <StepActions {...props} />
    </>
  );
}

function StepActions(props: WizardActionsProps): ReactElement | null {
  const { flow, mode, onConfirm } = props;
  const { step, surface, busy, appId, selectedSets, destinations } = useStore(flow.store);
  // Covers each step, so a new one without a case fails to compile, as the function would then end
  // without a value.
  switch (step) {
    case "pickingApp":
      return (
        <Button look="primary" disabled={appId === "" || busy} onClick={() => void flow.versions()}>
          {inSense("Next", "step")}
        </Button>
      );
    case "pickingVersion":
      // Only the version surface goes on to the listing texts. Custom pages and experiments skip
      // them and go to the plan.
      return (
        <Button
          look="primary"
          disabled={busy || !flow.canAdvance()}
          onClick={() => void (surface === "version" ? flow.metadata() : flow.configure())}
        >
          {inSense("Next", "step")}
        </Button>
      );
    case "editingMetadata":
      return <SaveButton flow={flow} mode={mode} />;
    case "configuringPlan":
      return <PlanActions {...props} />;
    case "reviewingChanges": {
      // Header and search assets aren't part of the selected sets, so they are counted apart. With
      // no set selected the button still works if there is at least one such placement.
      const planned = ASCPlannedUpload.of(ASCRowPlans.targets(destinations));
      return (
        <>
          <Button disabled={busy} onClick={() => void flow.review()}>
            {t("Refresh Changes")}
          </Button>
          <Button
            look="primary"
            disabled={busy || (selectedSets.size === 0 && planned.creativePlacements === 0)}
            onClick={() => onConfirm("reviewed")}
          >
            {t("Sync Selected Sets")}
          </Button>
        </>
      );
    }
    case "done":
      // Nothing leads on from here, and the Close button is enough.
      return null;
  }
}

/**
 * Also the way on when nothing was edited: the click calls `saveMetadata` in both cases, and only
 * the label changes.
 */
function SaveButton({ flow, mode }: Pick<WizardActionsProps, "flow" | "mode">): ReactElement {
  const { metadata, busy } = useStore(flow.store);
  const hasChanges = metadata !== undefined && ASCMetadataEditing.hasChanges(metadata);
  // Texts have to be loaded and within their limits. In screenshots mode unchanged texts may pass,
  // as the plan is still to come; in metadata mode saving is the whole purpose, so without edits
  // the button stays disabled.
  const maySave =
    metadata !== undefined &&
    ASCMetadataEditing.tooLong(metadata) === undefined &&
    (mode === "screenshots" || hasChanges);
  // Used only when there are changes. Without them the button reads "Continue" in both modes.
  const label = mode === "metadata" ? t("Save") : t("Save & Continue");
  return (
    <Button look="primary" disabled={busy || !maySave} onClick={() => void flow.saveMetadata()}>
      {hasChanges ? label : t("Continue")}
    </Button>
  );
}

function PlanActions({ flow, onConfirm }: WizardActionsProps): ReactElement {
  const { busy, destinations } = useStore(flow.store);
  // Errors among the issues block reviewing and uploading alike, but not Refresh, which builds the
  // plan anew and may clear them.
  const isBlocked = busy || UploadIssue.hasErrors(flow.issues());
  // Replacing everything makes sense only for screenshots, so the menu is left out when none are
  // planned, as with header and search assets alone.
  const { screenshots } = ASCPlannedUpload.of(ASCRowPlans.targets(destinations));
  return (
    <>
      <Button disabled={busy} onClick={() => void flow.configure()}>
        {t("Refresh")}
      </Button>
      {flow.canReview() && (
        <Button disabled={isBlocked} onClick={() => void flow.review()}>
          {t("Review Changes")}
        </Button>
      )}
      {screenshots > 0 && (
        <Menu
          label={t("App Store upload options")}
          placement="above"
          align="end"
          disabled={isBlocked}
          trigger={
            <Button disabled={isBlocked}>
              {t("Upload Options")}
              <Icon name="chevronDown" size={12} />
            </Button>
          }
        >
          <MenuSection>
            <TextMenuItem onClick={() => onConfirm("replaceAll")}>
              {t("Replace All Screenshots")}
            </TextMenuItem>
          </MenuSection>
        </Menu>
      )}
      <Button look="primary" disabled={isBlocked} onClick={() => onConfirm("upload")}>
        {t("Upload")}
      </Button>
    </>
  );
}
