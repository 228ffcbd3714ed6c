import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotTemplate } from "#domain/document/rows/ScreenshotTemplate.ts";
import type { Editing } from "./editing.ts";
import { createRepeatedMoves } from "./repeatedMoves.ts";
import { viewedLocaleCode } from "./shownShapes.ts";

/** Next to which screenshot a new one goes. */
export interface TemplatePlace {
  readonly templateId: string;
  readonly after: boolean;
}

/** Edits of a row's screenshots and of backgrounds. Without a template id a background is the row's. */
export function createTemplateActions(editing: Editing) {
  const { get, apply, applyEdit, unwritten } = editing;
  const moves = createRepeatedMoves(editing);

  function templateAt(rowId: string, templateId: string) {
    const row = ProjectData.row(get().document, rowId);
    const index = row?.templates.findIndex(({ id }) => id === templateId) ?? -1;
    return row && index >= 0 ? { row, index } : undefined;
  }

  function updateTemplate(
    rowId: string,
    templateId: string,
    edit: (template: ScreenshotTemplate) => ScreenshotTemplate,
    continuous = false,
  ): void {
    applyEdit(`${rowId}/template/${templateId}`, "Edit Template", continuous, (data) =>
      DocumentEditing.updateTemplate(data, rowId, templateId, edit),
    );
  }

  function setBackgroundSvg(rowId: string, templateId: string | undefined, svg: string): void {
    const localeCode = viewedLocaleCode(get().document);
    apply("Set Background SVG", (data) =>
      DocumentEditing.editBackgroundImage(data, rowId, templateId, (config) =>
        BackgroundImageConfig.withSource(config, { svgContent: svg }, localeCode),
      ),
    );
  }

  function removeBackgroundImage(rowId: string, templateId?: string): void {
    const localeCode = viewedLocaleCode(get().document);
    const { document } = get();
    const config = DocumentEditing.backgroundImageConfig(document, rowId, templateId);
    if (!config) return;
    const hasOwn = BackgroundImageConfig.hasLocaleImage(config, localeCode);
    apply(hasOwn ? "Use Base Background Image" : "Remove Background Image", (data) =>
      DocumentEditing.editBackgroundImage(data, rowId, templateId, (current) =>
        BackgroundImageConfig.withoutImage(current, localeCode),
      ),
    );
  }

  function resetBackgroundImageOverride(rowId: string, templateId?: string): void {
    const localeCode = viewedLocaleCode(get().document);
    if (localeCode === undefined) return;
    apply("Use Base Background Image", (data) =>
      DocumentEditing.editBackgroundImage(data, rowId, templateId, (config) =>
        BackgroundImageConfig.withoutLocaleImage(config, localeCode),
      ),
    );
  }

  function insertTemplate(rowId: string, place?: TemplatePlace): void {
    if (!place) {
      const count = ProjectData.row(get().document, rowId)?.templates.length ?? 0;
      apply("Add Template", (data) => DocumentEditing.insertTemplate(data, rowId, count));
      return;
    }
    const neighbour = templateAt(rowId, place.templateId);
    if (!neighbour) return;
    const index = neighbour.index + (place.after ? 1 : 0);
    apply(`Insert Screenshot ${place.after ? "After" : "Before"}`, (data) =>
      DocumentEditing.insertTemplate(data, rowId, index),
    );
  }

  function removeTemplate(rowId: string, templateId: string): void {
    const target = templateAt(rowId, templateId);
    if (!target) return;
    apply("Remove Template", (data) => DocumentEditing.removeTemplate(data, rowId, target.index));
  }

  function duplicateTemplate(rowId: string, templateId: string, toEnd = false): void {
    get().commitPendingEdits();
    const asked = templateAt(rowId, templateId);
    const plan = asked && DocumentEditing.planTemplateDuplicate(get().document, rowId, asked.index);
    if (!plan) return;
    void unwritten.copy([...(plan.background ? [plan.background] : []), ...plan.shapes.copies]);
    apply("Duplicate Screenshot", (data) =>
      DocumentEditing.duplicateTemplate(data, rowId, plan, toEnd),
    );
  }

  function moveTemplate(rowId: string, clickedId: string, toRight: boolean): void {
    const moved = moves.movedBy(clickedId, toRight);
    const target = templateAt(rowId, moved);
    if (!target) return;
    const to = target.index + (toRight ? 1 : -1);
    const displaced = target.row.templates[to]?.id;
    if (displaced === undefined) return;
    apply(`Move Screenshot ${toRight ? "Right" : "Left"}`, (data) =>
      DocumentEditing.moveTemplate(data, rowId, target.index, to),
    );
    moves.note(moved, displaced, toRight);
  }

  return {
    updateTemplate,
    setBackgroundSvg,
    removeBackgroundImage,
    resetBackgroundImageOverride,
    insertTemplate,
    removeTemplate,
    duplicateTemplate,
    moveTemplate,
  };
}
