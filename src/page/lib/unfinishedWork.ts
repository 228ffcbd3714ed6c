/** What the user does with the open project beside editing it, and would lose by leaving it. */
import { useEffect } from "react";
import type { UnfinishedWork } from "#shared/CloseAnswer.ts";
import { t } from "./interfaceLanguage.ts";

/** The question before the project is left in spite of it. */
export interface LeaveQuestion extends UnfinishedWork {
  readonly confirmLabel: string;
}

const questions = new Set<LeaveQuestion>();

/** Undefined when the project can be left. */
export function unfinishedWork(): LeaveQuestion | undefined {
  return [...questions].at(-1);
}

/** For as long as it is given one, and shown. */
export function useUnfinishedWork(question: LeaveQuestion | undefined): void {
  useEffect(() => {
    if (!question) return undefined;
    questions.add(question);
    return () => void questions.delete(question);
  }, [question]);
}

/** Of what would end with the screen that shows its progress. */
export function stillRunning(title: string): LeaveQuestion {
  return {
    title,
    message: t("This is still running. If you leave now, it will stop."),
    confirmLabel: t("Stop"),
  };
}
