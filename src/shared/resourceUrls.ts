/**
 * Addresses of the files that the host serves to its own page, below the page's own origin: no
 * other page may read them.
 */

export const PROJECT_SCHEME = "zt-project";
export const TEMPLATE_SCHEME = "zt-template";
export const MODEL_SCHEME = "zt-model";

/** A file in the project's "resources" folder. */
export function projectResourceUrl(projectId: string, fileName: string): string {
  return `/${PROJECT_SCHEME}/${projectId}/${encodeURIComponent(fileName)}`;
}

export function templatePreviewUrl(templateId: string): string {
  return `/${TEMPLATE_SCHEME}/preview/${encodeURIComponent(templateId)}`;
}

/** A 3D device model. */
export function deviceModelUrl(resourceName: string): string {
  return `/${MODEL_SCHEME}/model/${encodeURIComponent(resourceName)}.glb`;
}
