/** What a check before an upload found. The texts are English. */
export interface UploadIssue {
  /** An error blocks the upload. */
  readonly severity: "error" | "warning";
  /** Where it applies: the row's name, after that of its destination. */
  readonly scope?: string;
  readonly message: string;
  /** What to do about it. */
  readonly hint?: string;
}

export const UploadIssue = { hasErrors, scoped };

function hasErrors(issues: readonly UploadIssue[]): boolean {
  return issues.some(({ severity }) => severity === "error");
}

/** The issue, told apart from the same one of another destination. */
function scoped<I extends UploadIssue>(issue: I, destination: string): I {
  const scope = issue.scope === undefined ? destination : `${destination} · ${issue.scope}`;
  return { ...issue, scope };
}
