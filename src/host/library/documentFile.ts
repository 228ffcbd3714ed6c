/*
 * Parses a file as JSON and decodes the document from it; a failure of either step rejects.
 */
import { ProjectData } from "#domain/document/ProjectData.ts";
import { readJson } from "../files/readJson.ts";

export async function readDocument(file: string): Promise<ProjectData> {
  return ProjectData.decode(await readJson(file));
}
