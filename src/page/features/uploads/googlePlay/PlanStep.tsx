/*
 * Shows the plan for review before an upload: the problems found, the totals and a card for each
 * row. Plans and counts come from the flow's store, while the document comes from the project's
 * own store. Two effects keep them in step: a change of the document reconciles the plans, and a
 * return to the window asks for the counts again. Just the folding of the cards is kept here.
 */
import { type ReactElement, useCallback, useEffect, useState } from "react";
import { useStore } from "zustand";
import { GPUploadCounts } from "#domain/googlePlay/GPUploadCounts.ts";
import { overflowUploadIssues } from "#render/templates/textOverflow.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import { UploadIssuesPanel } from "../UploadIssuesPanel.tsx";
import type { UploadProject } from "../UploadProject.ts";
import type { GooglePlayFlow } from "./createGooglePlayFlow.ts";
import { PlanCard } from "./PlanCard.tsx";
import styles from "./PlanStep.module.css";

interface PlanStepProps extends Pick<UploadProject, "store" | "loader"> {
  readonly flow: GooglePlayFlow;
}

/** Which rows go up, as what and in which languages. */
export function PlanStep({ flow, store, loader }: PlanStepProps): ReactElement {
  const { rowPlans, remoteCounts } = useStore(flow.store);
  const document = useStore(store, (state) => state.document);
  // Looked up again when the document or the loader changes, not when the plan is edited.
  const overflow = useAsync(() => overflowUploadIssues(document, loader), [document, loader]);
  // Holds the folded rows rather than the open ones, so a row that is added later starts open.
  const [collapsed, setCollapsed] = useState<ReadonlySet<string>>(new Set());
  const toggle = useCallback((id: string) => {
    setCollapsed((ids) => {
      const next = new Set(ids);
      // `delete` returns false when the id wasn't there, so one call both removes it and tells
      // whether it has to be added. The set is a copy because React skips an update that returns
      // the same object.
      if (!next.delete(id)) next.add(id);
      return next;
    });
  }, []);

  // A listing that was missing may have been added in the Play Console.
  useEffect(() => {
    window.addEventListener("focus", flow.reloadCounts);
    return () => window.removeEventListener("focus", flow.reloadCounts);
  }, [flow]);

  // An agent may edit the project meanwhile: the plan, and the question before the upload, keep up.
  useEffect(() => void flow.reconcilePlans(), [flow, document]);

  // While the overflow check runs, or if it fails, the panel still shows the flow's own issues.
  const warnings = overflow.state === "loaded" ? overflow.value : [];
  return (
    <div className={styles.step}>
      <UploadIssuesPanel
        issues={[...flow.validationIssues(), ...warnings]}
        onFix={flow.leaveOutUnlisted}
      />
      <p className={styles.counts}>{message(GPUploadCounts.listed(flow.plannedCounts()))}</p>
      {rowPlans.length === 0 && <p>{t("This project has no rows to upload.")}</p>}
      {rowPlans.map((plan) => (
        <PlanCard
          key={plan.id}
          plan={plan}
          remoteCounts={remoteCounts}
          expanded={!collapsed.has(plan.id)}
          onToggleExpanded={toggle}
          onEdit={flow.updatePlan}
        />
      ))}
    </div>
  );
}
