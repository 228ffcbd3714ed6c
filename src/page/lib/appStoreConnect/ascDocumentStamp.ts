import type { ASCDocumentStamp } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncPlan.ts";
import { ReferenceDate } from "#domain/core/ReferenceDate.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";

/** Binds a plan to the content of a project, whenever that was saved. */
export function ascDocumentStamp(projectId: string, document: ProjectData): ASCDocumentStamp {
  return {
    projectId,
    modifiedAt: ReferenceDate.toDate(document.modifiedAt).getTime(),
    revision: DocumentEncoder.projectJson({ ...document, modifiedAt: 0 }),
  };
}
