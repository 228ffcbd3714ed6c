import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import type { ResourceLoader } from "../resources/ResourceLoader.ts";
import { collectTemplateResources } from "./collectTemplateResources.ts";

/** Loads what the first screenshot shows on the canvas, which a project's editor opens with. */
export function loadFirstScreenshot(data: ProjectData, loader: ResourceLoader): void {
  const [row] = data.rows;
  if (!row || row.isCollapsed || row.templates.length === 0) return;
  const state = ProjectData.resolvedLocaleState(data);
  const localeCode = state.activeLocaleCode;
  const shown = LocaleService.resolveRow(row, localeCode, state);
  const requests = collectTemplateResources({ row: shown, index: 0, localeCode }, 1);
  // 3D devices are drawn in the size that they will have on the canvas.
  void loader.onScreen.load({ ...requests, deviceModels: new Set() });
}
