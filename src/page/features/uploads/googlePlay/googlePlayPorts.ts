/*
 * Binds the Google Play flow's callbacks to one open project, the host and the shared render
 * cache. Each read of rows or locales commits pending edits first and so sees the project as it is
 * at that moment. An upload instead takes one snapshot and uses it for both the rows and the
 * rendering. Demo mode and the saved package name stay as they were when the ports were made.
 */
import { ProjectData } from "#domain/document/ProjectData.ts";
import { fromGooglePlay } from "#page/lib/googlePlay/fromGooglePlay.ts";
import { googlePlayRenderer } from "#page/lib/googlePlay/googlePlayRenderer.ts";
import { uploadToGooglePlay } from "#page/lib/googlePlay/uploadToGooglePlay.ts";
import type { StoreRenderCache } from "#page/lib/stores/createStoreRenderCache.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { recordReviewSuccess } from "#page/features/review/reviewPrompts.ts";
import type { UploadProject } from "../UploadProject.ts";
import type { GooglePlayFlowPorts } from "./createGooglePlayFlow.ts";
import { googlePlayRecents } from "./googlePlayRecents.ts";

interface WizardContext extends UploadProject {
  readonly isDemoMode: boolean;
  readonly savedPackageName: string | undefined;
  readonly cache: StoreRenderCache;
}

/** Binds the flow to the open project, the host and the store. */
export function googlePlayPorts(context: WizardContext): GooglePlayFlowPorts {
  const { project, store, loader, isDemoMode, savedPackageName, cache } = context;
  /** As the user left it, with what is being typed. */
  const document = () => store.getState().commitPendingEdits();
  // Reads the setting at each call, so a change made after the ports were built still counts.
  const suffix = () => appSettings.getState().exportCustomSuffix;
  return {
    isDemoMode: () => isDemoMode,
    rows: () => document().rows,
    localeState: () => ProjectData.resolvedLocaleState(document()),
    savedPackageName: () => savedPackageName,
    rememberPackageName: (name) => {
      // Not awaited: the caller neither waits for this write nor learns that it failed.
      host.setProjectGooglePlayPackage(project.id, name).catch((error: unknown) => {
        console.error("The package name couldn't be kept with the project", error);
      });
    },
    rememberRecentPackage: googlePlayRecents.remember,
    verifyPackage: async (name) => {
      await fromGooglePlay(host.googlePlay.verifyPackage(name));
      // The plan comes next, and is made only once.
      await store.getState().settled();
    },
    screenshotCounts: (name, languages) =>
      fromGooglePlay(host.googlePlay.screenshotCounts(name, languages)),
    async upload(packageName, targets, sendForReview, onProgress, signal) {
      // An agent may edit the project meanwhile: what belongs together goes up together.
      const uploaded = document();
      // Taken before rendering starts and given up in the finally block, whether the upload
      // returns or throws.
      const release = cache.beginUse();
      try {
        const sentForReview = await uploadToGooglePlay({
          packageName,
          targets,
          sendForReview,
          rows: uploaded.rows,
          demo: isDemoMode,
          render: googlePlayRenderer(() => uploaded, loader, suffix, cache),
          onProgress,
          signal,
        });
        // Skipped when the upload throws. Clearing is requested while this use is still held, and
        // the result doesn't wait for it.
        void cache.clear();
        return sentForReview;
      } finally {
        void release();
      }
    },
    notify: host.notify,
    recordReviewSuccess,
  };
}
