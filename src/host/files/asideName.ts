import { join, parse } from "node:path";

/** Where a version of the file can be kept beside it: "projects.damaged 2026-12-24T08-15-00.000Z.json". */
export function asideName(path: string, kind: string): string {
  const { dir, name, ext } = parse(path);
  const time = new Date().toISOString().replaceAll(":", "-");
  return join(dir, `${name}.${kind} ${time}${ext}`);
}
