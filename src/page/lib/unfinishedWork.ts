/** What the user does with the open project beside editing it, and would lose by leaving it. */
import { useEffect } from "react";
import type { CloseAnswer, UnfinishedWork } from "#shared/CloseAnswer.ts";
import { t } from "./interfaceLanguage.ts";

/** The question before the project is left in spite of it. */
export interface LeaveQuestion extends UnfinishedWork {
  readonly confirmLabel: string;
}

const questions = new Set<LeaveQuestion>();
/** The questions about what goes on when the project is left, and ends with the window. */
const closeQuestions = new Set<UnfinishedWork>();

/** Undefined when the project can be left. */
export function unfinishedWork(): LeaveQuestion | undefined {
  return [...questions].at(-1);
}

/** What the page says when its window is to close, and nothing is unsaved. */
export function closeAnswer(): CloseAnswer {
  return unfinishedWork() ?? [...closeQuestions].at(-1) ?? true;
}

/** Asks before the window closes, for as long as the work goes on. */
export async function holdingWindow<Result>(
  question: UnfinishedWork,
  work: () => Promise<Result>,
): Promise<Result> {
  closeQuestions.add(question);
  try {
    return await work();
  } finally {
    closeQuestions.delete(question);
  }
}

/** Asks the question for as long as it is given one, and shown. */
export function useUnfinishedWork(question: LeaveQuestion | undefined): void {
  useEffect(() => {
    if (!question) return undefined;
    questions.add(question);
    return () => void questions.delete(question);
  }, [question]);
}

/** The question about what would end with the screen that shows its progress. */
export function stillRunning(title: string): LeaveQuestion {
  return {
    title,
    message: t("This is still running. If you leave now, it will stop."),
    confirmLabel: t("Stop"),
  };
}
