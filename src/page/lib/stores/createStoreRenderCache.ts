import { textOnce } from "#domain/core/jsonText.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import { documentFonts, forDocument } from "#render/screenshotFiles/forDocument.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { unwrapped } from "../appStoreConnect/unwrapped.ts";
import { drawScreenshot, type ScreenshotLoader } from "./drawScreenshot.ts";

/** One screenshot of a row in one language. */
export interface StoreRender {
  readonly data: ProjectData;
  /** One of the document's rows, as it is there: not resolved for the language. */
  readonly row: ScreenshotRow;
  readonly localeCode: string;
  readonly index: number;
  /** What failures call the language; its code unless told. */
  readonly localeLabel?: string;
  /** The cache's own loader unless told. */
  readonly resourceLoader?: ScreenshotLoader;
}

/**
 * Draws the screenshots that go to the stores, each once for as long as nothing changes that shows in
 * it. The pictures wait as files on the host's side; the page holds only their handles.
 */
export interface StoreRenderCache {
  /**
   * Keeps every file of the cache on disk until the answer is called. An upload uses the cache from
   * before its first render until after its last call to the store.
   */
  beginUse(): () => Promise<void>;
  /** The same promise for as long as the same picture would be drawn. */
  entry(render: StoreRender): Promise<StagedScreenshotFile>;
  /** Puts a picture among the files of another session, which outlive those of the cache. */
  copy(sessionId: string, file: StagedScreenshotFile): Promise<StagedScreenshotFile>;
  /** Forgets every picture. The files go once nobody uses the cache. */
  clear(): Promise<void>;
}

type Job = Promise<StagedScreenshotFile>;

/** What shows in a screenshot, beside its language and its place in the row. */
interface Signature {
  readonly row: string;
  readonly languages: string;
  readonly fonts: string;
}

/** Without a loader, each render brings its own. */
export function createStoreRenderCache(loader?: ScreenshotLoader): StoreRenderCache {
  const entries = new Map<string, { readonly signature: Signature; readonly job: Job }>();
  /** The files of one session on the host's side: all go with it. */
  let session: Promise<string> | undefined;
  /** All jobs that haven't ended yet. */
  const jobs = new Set<Job>();
  let users = 0;
  // What is no longer needed, but may still be read by an upload.
  let retiredSessions: Promise<string>[] = [];
  let obsoleteFiles: Job[] = [];

  async function discardUnneeded(): Promise<void> {
    if (users > 0) return;
    const [files, sessions] = [obsoleteFiles, retiredSessions];
    [obsoleteFiles, retiredSessions] = [[], []];
    const store = host.appStoreConnect;
    // What can't be deleted now goes with the next start of the application.
    await Promise.allSettled(files.map(async (job) => store.discardScreenshotFile(await job)));
    await Promise.allSettled(sessions.map(async (id) => store.discardScreenshotSession(await id)));
  }

  function currentSession(): Promise<string> {
    if (session) return session;
    const begun = host.appStoreConnect.beginScreenshotSession();
    session = begun;
    begun.catch(() => {
      if (session === begun) session = undefined;
    });
    return begun;
  }

  async function stage(drawing: Promise<EncodedImage>): Job {
    const [sessionId, image] = await Promise.all([currentSession(), drawing]);
    return await unwrapped(host.appStoreConnect.storeScreenshot(sessionId, image));
  }

  return {
    beginUse() {
      let isReleased = false;
      users += 1;
      return async () => {
        if (isReleased) return;
        isReleased = true;
        users -= 1;
        await discardUnneeded();
      };
    },

    entry({ data, row, localeCode, index, localeLabel = localeCode, resourceLoader = loader }) {
      if (!resourceLoader) throw new Error("A store render needs the project's resource loader.");
      const localeState = ProjectData.resolvedLocaleState(data);
      const signature: Signature = {
        row: DocumentEncoder.rowJson(row),
        languages: languagesText(localeState),
        fonts: JSON.stringify([...resourceLoader.filesFor(documentFonts(data))]),
      };
      const key = `${row.id}|${localeCode}|${index}`;
      const known = entries.get(key);
      if (known && isSame(known.signature, signature)) return known.job;
      if (known) {
        obsoleteFiles.push(known.job);
        void discardUnneeded();
      }

      const screenshot = { row, localeState, localeCode, localeLabel, index };
      const job = stage(drawScreenshot(screenshot, forDocument(resourceLoader, data)));
      entries.set(key, { signature, job });
      jobs.add(job);
      job
        .catch(() => {
          if (entries.get(key)?.job === job) entries.delete(key);
        })
        .finally(() => jobs.delete(job));
      return job;
    },

    copy: (sessionId, file) => unwrapped(host.appStoreConnect.cloneScreenshot(sessionId, file)),

    async clear() {
      const given = session;
      session = undefined;
      entries.clear();
      await Promise.allSettled(jobs);
      if (given) retiredSessions.push(given);
      await discardUnneeded();
    },
  };
}

function isSame(a: Signature, b: Signature): boolean {
  return a.row === b.row && a.languages === b.languages && a.fonts === b.fonts;
}

const languagesText = textOnce(DocumentEncoder.localeStateJson);
