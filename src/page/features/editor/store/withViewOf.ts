import type { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";

/**
 * Another step's document as the user looks at this one: in the same language, with the same rows
 * collapsed. A language that one of the two lacks is shown or left as that step did.
 */
export function withViewOf(shown: ProjectData, document: ProjectData): ProjectData {
  const collapsed = new Map(shown.rows.map(({ id, isCollapsed }) => [id, isCollapsed]));
  const rows = document.rows.map((row) => {
    const isCollapsed = collapsed.get(row.id) ?? row.isCollapsed;
    return isCollapsed === row.isCollapsed ? row : { ...row, isCollapsed };
  });
  const isAlike = rows.every((row, index) => row === document.rows[index]);
  const alike = isAlike ? document : { ...document, rows };
  const language = ({ localeState }: ProjectData) => localeState?.activeLocaleCode;
  const [viewed, stepped] = [language(shown), language(document)];
  if (viewed === undefined || stepped === undefined) return alike;
  return LocaleEditing.hasLocale(shown, stepped) ? LocaleEditing.setActive(alike, viewed) : alike;
}
