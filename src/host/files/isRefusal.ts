/** Whether the system refused to read or write: that says nothing of what the file holds. */
export function isRefusal(error: unknown): boolean {
  return error instanceof Error && "code" in error;
}
