import { Wording } from "../core/Wording.ts";

/** What a check before an upload found. */
export interface UploadIssue {
  /** An error blocks the upload. */
  readonly severity: "error" | "warning";
  /** Where it applies: the row's name, after that of its destination. */
  readonly scope?: Wording;
  readonly message: Wording;
  /** What to do about it. */
  readonly hint?: Wording;
}

export const UploadIssue = { hasErrors, scoped, inEnglish };

function hasErrors(issues: readonly UploadIssue[]): boolean {
  return issues.some(({ severity }) => severity === "error");
}

/** The issue, told apart from the same one of another destination. */
function scoped<I extends UploadIssue>(issue: I, destination: Wording): I {
  const scope = issue.scope === undefined ? destination : Wording.path(destination, issue.scope);
  return { ...issue, scope };
}

function inEnglish<I extends UploadIssue>({ scope, message, hint, ...others }: I) {
  return {
    ...others,
    scope: scope && Wording.english(scope),
    message: Wording.english(message),
    hint: hint && Wording.english(hint),
  };
}
