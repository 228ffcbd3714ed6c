/**
 * The data folder: "projects.json" and, for every project, a folder "projects/<ID>" with its
 * document, its translations, its resources and the order of its fonts. What is
 * remembered of the translations stands apart.
 */
import { basename, join } from "node:path";

/** Where the projects lie: worked out at each use, never kept. */
export function dataDirectory(userFolder: string): string {
  return process.env["ZENTARRO_DATA_DIR"] || join(userFolder, "data");
}

export function projectIndexPath(root: string): string {
  return join(root, "projects.json");
}

export function projectDirectory(root: string, projectId: string): string {
  return join(root, "projects", projectId);
}

export function projectDataPath(root: string, projectId: string): string {
  return join(projectDirectory(root, projectId), "project.json");
}

export function translationCatalogPath(root: string, projectId: string): string {
  return join(projectDirectory(root, projectId), "translations.xcstrings");
}

/** It lies beside the projects, so that it goes along with none that is copied or shared. */
export function translationMemoryPath(root: string, projectId: string): string {
  return join(root, "translation-history", `${projectId}.json`);
}

export function projectResourcesDirectory(root: string, projectId: string): string {
  return join(projectDirectory(root, projectId), "resources");
}

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/** The gate for every id from outside: upper case as folders are named, or nothing. */
export function normalizeProjectId(value: unknown): string | undefined {
  return typeof value === "string" && UUID.test(value) ? value.toUpperCase() : undefined;
}

/** The gate for every file name from outside: no folder part, not hidden. */
export function isPlainFileName(value: unknown): value is string {
  return (
    typeof value === "string" && value !== "" && !value.startsWith(".") && basename(value) === value
  );
}
