import { existsSync } from "node:fs";

/**
 * Whether Linux runs this as a program for Windows. There, folders can't be linked, a named pipe may
 * have two owners, and the window's browser is that of Linux, which doesn't know the paths.
 */
export const isWine =
  process.platform === "win32" && existsSync("C:\\windows\\system32\\winepath.exe");
