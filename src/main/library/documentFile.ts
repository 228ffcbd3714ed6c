import { readFile } from "node:fs/promises";
import type { JsonValue } from "../../domain/core/json.ts";
import { ProjectData } from "../../domain/document/ProjectData.ts";

export async function readDocument(file: string): Promise<ProjectData> {
  return ProjectData.decode(await readRawDocument(file));
}

/** As it is stored, with the keys of newer builds: their references to files count too. */
export async function readRawDocument(file: string): Promise<JsonValue> {
  return JSON.parse(await readFile(file, "utf8")) as JsonValue;
}
