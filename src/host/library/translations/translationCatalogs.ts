/**
 * A project's translations stand in its document and once more in a String Catalog beside it, which
 * other programs may write at any time. Neither side may undo what the other did. As long as the file
 * has words that the page is yet to take in, it stays as it is, and the page's changes are in the
 * document only.
 */
import { basename } from "node:path";
import { deepEqual } from "#domain/core/deepEqual.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import type { OutsideChanges } from "#shared/services/projectServices.ts";
import { asideName } from "#host/files/asideName.ts";
import { rewriteFile } from "#host/files/rewriteFile.ts";
import { stampOf } from "#host/files/stampOf.ts";
import { isHeldOpen, renameWithRetry } from "#host/files/writeFileAtomic.ts";
import { t } from "#host/hostLanguage.ts";
import { projectDataPath, translationCatalogPath } from "../dataFolder.ts";
import { readDocument } from "../documentFile.ts";
import { otherVersionNotice } from "../otherVersionNotice.ts";
import { serially } from "../writeChain.ts";
import { agreements, isUntouched, lastAgreement } from "./agreements.ts";
import { bringTogether, compared } from "./bringTogether.ts";
import { writeHistory } from "./historyFile.ts";
import { keepGivenWay } from "./keepGivenWay.ts";
import { PageTranslations } from "./PageTranslations.ts";
import { readCatalog } from "./readCatalog.ts";

/** What the catalog has for a project that isn't open; null when its document has it all. */
export async function readTranslationCatalog(
  root: string,
  projectId: string,
): Promise<string | null> {
  const path = translationCatalogPath(root, projectId);
  try {
    if (await isUntouched(path)) return null;
    const catalog = await readCatalog(path);
    if (!catalog || catalog === "unreadable") return null;
    const saved = await readDocument(projectDataPath(root, projectId));
    const { news } = compared(catalog, saved, await lastAgreement(root, projectId, saved));
    return TranslationCatalog.json(news);
  } catch (error) {
    console.error("Failed to read translations", error);
    return null;
  }
}

/** Brings the saved document of an open project together with what other programs wrote. */
export function takeTranslations(root: string, projectId: string): Promise<OutsideChanges> {
  const path = translationCatalogPath(root, projectId);
  return serially(async () => {
    if (!(await stampOf(path)) || (await isUntouched(path))) return {};
    const saved = await readDocument(projectDataPath(root, projectId));
    try {
      return await mirrorTranslations(root, projectId, saved, { isSaved: true });
    } catch (error) {
      if (isHeldOpen(error)) return { notice: unreadableNotice() };
      throw error;
    }
  });
}

/** The path of the catalog, which stands there for a translator even without any translation. */
export function provideTranslationCatalog(root: string, projectId: string): Promise<string> {
  const path = translationCatalogPath(root, projectId);
  return serially(async () => {
    if (!(await stampOf(path))) {
      const saved = await readDocument(projectDataPath(root, projectId));
      await mirrorTranslations(root, projectId, saved, { isWanted: true });
    }
    return path;
  });
}

interface MirrorOptions {
  /** A project without translations gets no catalog unless it is asked for. */
  readonly isWanted?: boolean;
  /** The document is the one that lies in the project, and has no new words. */
  readonly isSaved?: boolean;
}

/**
 * Inside a save's step, before the document is written: brings the document's texts into the catalog,
 * unless the page is yet to take something in.
 */
export async function mirrorTranslations(
  root: string,
  projectId: string,
  document: ProjectData,
  options: MirrorOptions = {},
): Promise<OutsideChanges> {
  const path = translationCatalogPath(root, projectId);
  const page = PageTranslations.of(document);
  // Most edits change no text, and in many languages a catalog takes long to read and write.
  if ((await isUntouched(path)) && deepEqual(page, agreements.get(path)?.page)) return {};
  const last = await lastAgreement(root, projectId, options.isSaved ? document : undefined);
  let agreement = last;
  let isWritten = false;
  let outside: OutsideChanges = {};
  let aside: string | undefined;

  await rewriteFile(path, async () => {
    isWritten = false;
    outside = {};
    const stamp = await stampOf(path);
    agreement = { ...last, page, stamp };
    let file = await readCatalog(path);
    if (file === "unreadable") {
      // It may be somebody's work: it stays until new words need its place.
      if (options.isSaved) {
        outside = { notice: unreadableNotice() };
        return undefined;
      }
      aside = asideName(path, "unreadable");
      await renameWithRetry(path, aside);
      file = undefined;
    }
    if (!file && !(options.isWanted ?? hasTranslations(document))) return undefined;

    const { history, news, givenWay, text, ...found } = bringTogether(file, stamp, document, last);
    agreement = found.agreement;
    if (history !== last.history) await writeHistory(root, projectId, history);
    if (news !== undefined) outside = { translations: news };
    if (givenWay.length > 0) {
      outside = { ...outside, notice: await keepGivenWay(path, givenWay, document) };
    }
    isWritten = text !== undefined;
    return text;
  });

  agreements.set(path, isWritten ? { ...agreement, stamp: await stampOf(path) } : agreement);
  return aside ? { ...outside, notice: otherVersionNotice(basename(aside)) } : outside;
}

function hasTranslations(document: ProjectData): boolean {
  return TranslationCatalog.hasTranslations(ProjectData.resolvedLocaleState(document));
}

function unreadableNotice(): string {
  return t(
    "“translations.xcstrings” can't be read, perhaps because two versions of it were merged with conflicts. The translations shown here may be old.",
  );
}
