/** Whether the file system failed with this code ("ENOENT"). */
export function hasCode(error: unknown, code: string): error is Error {
  return error instanceof Error && "code" in error && error.code === code;
}
