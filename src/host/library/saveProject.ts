import { mkdir } from "node:fs/promises";
import { isJsonRecord, type JsonValue } from "#domain/core/json.ts";
import { ReferenceDate } from "#domain/core/ReferenceDate.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";
import { projectDataPath, projectResourcesDirectory } from "./dataFolder.ts";
import { rewriteIndex } from "./projectIndexFile.ts";
import { mirrorTranslations } from "./translationCatalogs.ts";
import { serially } from "./writeChain.ts";

/**
 * Stores the document's text exactly as it is, once it proves to be a document, and stamps the
 * project in the index. A save never creates the index or an entry.
 */
export async function saveProject(
  root: string,
  projectId: string,
  projectJson: string,
): Promise<void> {
  const stored = JSON.parse(projectJson) as JsonValue;
  if (!isJsonRecord(stored) || !Array.isArray(stored["r"])) {
    throw new Error("Refusing to save a project without rows");
  }
  const document = ProjectData.decode(stored);
  await serially(async () => {
    await mkdir(projectResourcesDirectory(root, projectId), { recursive: true });
    // The catalog comes first: when the project opens, its translations win over the document's,
    // and those of an older save must not. The document is stored even if the catalog fails.
    const [mirrored] = await Promise.allSettled([mirrorTranslations(root, projectId, document)]);
    await writeFileAtomic(projectDataPath(root, projectId), projectJson);
    if (mirrored.status === "rejected") throw mirrored.reason;
    await rewriteIndex(root, (index) =>
      ProjectIndex.stampingModified(index, projectId, ReferenceDate.now()),
    );
  });
}
