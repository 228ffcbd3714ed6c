import { isJsonRecord, type JsonValue } from "#domain/core/json.ts";
import { ReferenceDate } from "#domain/core/ReferenceDate.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import type { PageCatalog, SavedCatalog } from "#shared/services/projectServices.ts";
import { stampOf } from "../files/stampOf.ts";
import { projectIndexPath } from "./dataFolder.ts";
import { otherVersionNotice } from "./otherVersionNotice.ts";
import { isProjectReplaced, replaceProjectText } from "./projectDocument.ts";
import { makeResourcesFolder, projectIsGone } from "./projectFolder.ts";
import { isProjectGone } from "./projectPresence.ts";
import { rewriteIndex } from "./projectIndexFile.ts";
import { keepReplaced, saveTranslations } from "./translations/translationCatalogs.ts";
import { serially } from "./writeChain.ts";

/**
 * Stores the document's text exactly as it is, once it proves to be a document, and stamps the
 * project in the index. A save never creates the index or an entry, and fails for a project that another
 * program has taken away: it would go where no list shows it. Without an edit it writes nothing over what
 * another program has written. The answer has what other programs did meanwhile.
 */
export async function saveProject(
  root: string,
  projectId: string,
  projectJson: string,
  catalog: PageCatalog = {},
  isEdited = true,
): Promise<SavedCatalog> {
  const stored = JSON.parse(projectJson) as JsonValue;
  if (!isJsonRecord(stored) || !Array.isArray(stored["r"])) {
    throw new Error("Refusing to save a project without rows");
  }
  const document = ProjectData.decode(stored);
  return serially(async () => {
    if (await isProjectGone(root, projectId)) throw projectIsGone();
    if (!isEdited && (await isProjectReplaced(root, projectId))) {
      return saveTranslations(root, projectId, document, { version: catalog.version });
    }
    await makeResourcesFolder(root, projectId);
    // Words that made way are kept before the document that lacks them. It is stored even if that fails,
    // or the catalog does.
    const [replaced] = await Promise.allSettled([keepReplaced(root, projectId, document, catalog)]);
    const kept = await replaceProjectText(root, projectId, projectJson);
    if (replaced.status === "rejected") throw replaced.reason;
    const translations = await saveTranslations(root, projectId, document, catalog);
    const answer = { ...replaced.value, ...translations };
    // A missing index is built by its next reader.
    if (await stampOf(projectIndexPath(root))) {
      await rewriteIndex(root, (index) =>
        ProjectIndex.stampingModified(index, projectId, ReferenceDate.now()),
      );
    }
    if (kept.length === 0) return answer;
    const notices = [...kept.map(otherVersionNotice), answer.notice ?? ""];
    return { ...answer, notice: notices.join(" ").trim() };
  });
}
