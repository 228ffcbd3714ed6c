/*
 * Asks for a last yes before the upload writes to the store, and starts the write that fits the
 * question. The kind decides everything: title, button, paragraphs and the call on the flow. The
 * paragraphs are worked out from the flow's store on each render, so they describe the present
 * choice.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import { ASCScreenshotSelectionTotals } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSelectionTotals.ts";
import { ASCPlannedUpload } from "#domain/appStoreConnect/uploadPlan/ASCPlannedUpload.ts";
import { ASCRowPlans } from "#domain/appStoreConnect/uploadPlan/ASCRowPlans.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import { reviewedParagraphs, uploadParagraphs } from "./confirmationTexts.ts";

/** What is about to be written: what was reviewed, what differs, or everything. */
export type Confirmation = "reviewed" | "upload" | "replaceAll";

/**
 * Keyed by kind like the labels below, so a new kind fails to compile until it has both.
 */
const TITLES: Readonly<Record<Confirmation, string>> = {
  reviewed: "Apply reviewed screenshot changes?",
  upload: "Upload to App Store Connect",
  replaceAll: "Replace existing screenshots?",
};

const CONFIRM_LABELS: Readonly<Record<Confirmation, string>> = {
  reviewed: "Apply Selected Changes",
  upload: "Upload",
  replaceAll: "Replace All Screenshots",
};

interface UploadConfirmationProps {
  readonly flow: AppStoreUploadFlow;
  readonly kind: Confirmation;
  readonly onClose: () => void;
}

export function UploadConfirmation({ flow, kind, onClose }: UploadConfirmationProps): ReactElement {
  const { destinations, plan, selectedSets, surface, experiment } = useStore(flow.store);
  // Taken from the destinations and not from the reviewed sets, so it is needed for each kind.
  const planned = ASCPlannedUpload.of(ASCRowPlans.targets(destinations));
  // A review counts only the sets that are still selected, and no plan counts as no sets. The
  // other two kinds have no selection to go by and describe the planned upload as a whole, naming
  // the experiment only when that is the surface.
  const paragraphs =
    kind === "reviewed"
      ? reviewedParagraphs(
          ASCScreenshotSelectionTotals.make(
            plan?.sets.filter(({ id }) => selectedSets.has(id)) ?? [],
          ),
          planned,
        )
      : uploadParagraphs(planned, {
          replacesAll: kind === "replaceAll",
          experimentTitle:
            surface === "experiment" ? ASCExperimentDestination.title(experiment) : undefined,
        });
  // Wrapped in functions, so that picking one starts nothing; the write begins in `onConfirm`.
  // "upload" and "replaceAll" take the same path and differ only in the mode given to `direct`.
  const write = {
    reviewed: () => flow.apply(),
    upload: () => flow.direct("reconcile"),
    replaceAll: () => flow.direct("replaceAll"),
  }[kind];
  return (
    <ConfirmDialog
      title={t(TITLES[kind])}
      message={paragraphs.join("\n\n")}
      confirmLabel={t(CONFIRM_LABELS[kind])}
      onConfirm={() => void write()}
      onClose={onClose}
    />
  );
}
