/*
 * Turns addresses of three schemes into paths of files on disk. Each resolver gets an address as a
 * list of parts and answers a path, or undefined for an address whose shape it doesn't accept.
 */
import path from "node:path";
import { MODEL_SCHEME, PROJECT_SCHEME, TEMPLATE_SCHEME } from "#shared/resourceUrls.ts";
import {
  dataDirectory,
  isPlainFileName,
  normalizeProjectId,
  projectResourcesDirectory,
} from "./library/dataFolder.ts";
import { templateDirectory, templatesDirectory } from "./library/templates.ts";
import type { DesktopShell } from "./shell/DesktopShell.ts";

/**
 * Serves the page the files that it loads by address: pictures and fonts of projects, previews of
 * templates, 3D device models.
 */
export function handleProjectScheme(shell: DesktopShell): void {
  const { resources } = shell.build;

  // Exactly two parts are accepted, the project's id and a plain file name; the path is built from
  // the normalized id.
  shell.serveFiles(PROJECT_SCHEME, ([id, name, ...more]) => {
    const projectId = normalizeProjectId(id);
    if (!projectId || !isPlainFileName(name) || more.length > 0) return undefined;
    const root = dataDirectory(shell.userFolder);
    return path.join(projectResourcesDirectory(root, projectId), name);
  });

  // The first part is skipped, and the second names the template.
  shell.serveFiles(TEMPLATE_SCHEME, ([, id, ...more]) => {
    const folder = more.length === 0 && templateDirectory(id, templatesDirectory(resources));
    return folder ? path.join(folder, "preview.png") : undefined;
  });

  shell.serveFiles(MODEL_SCHEME, ([, name, ...more]) =>
    isPlainFileName(name) && more.length === 0
      ? path.join(resources, "device-models", name)
      : undefined,
  );
}
