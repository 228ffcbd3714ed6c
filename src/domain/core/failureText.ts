/** What to show of a failure: its message where it has one. */
export function failureText(error: unknown): string {
  return (error instanceof Error && error.message) || String(error);
}
