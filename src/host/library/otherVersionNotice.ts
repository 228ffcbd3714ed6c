import { t } from "../hostLanguage.ts";

/** Tells the user where the work of another program was kept. */
export function otherVersionNotice(fileName: string): string {
  return t(
    "Another program changed this project while you worked on it. Its version was kept in the project's folder as “%@”.",
    fileName,
  );
}
