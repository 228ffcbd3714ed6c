import { createStore } from "zustand/vanilla";
import type { ASCScreenshotSyncService } from "#domain/appStoreConnect/screenshotSync/createASCScreenshotSyncService.ts";
import { failureWording, WordedError } from "#domain/core/WordedError.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { UploadProgress } from "#domain/store/UploadProgress.ts";
import {
  appStoreMetadataApi,
  type AppStoreMetadataApi,
} from "#page/lib/appStoreConnect/appStoreMetadataApi.ts";
import { appStoreScreenshotSync } from "#page/lib/appStoreConnect/appStoreScreenshotSync.ts";
import {
  createStoreRenderCache,
  type StoreRenderCache,
} from "#page/lib/stores/createStoreRenderCache.ts";
import type { AppStoreUploadSettings } from "./AppStoreUploadSettings.ts";
import { AppStoreUploadFlowState } from "./AppStoreUploadFlowState.ts";

const STOPPED = wording(
  "Sync stopped. Changes already made in App Store Connect were not reverted. Refresh the review before trying again.",
);

/**
 * How long a cancelled action is waited for. The store may take longer to answer what was asked of
 * it; the action settles that unseen.
 */
const PATIENCE_MS = 2000;

/** What the parts of a flow share. */
export interface FlowContext extends AppStoreUploadSettings {
  readonly get: () => AppStoreUploadFlowState;
  /** Does nothing once the flow is closed. */
  readonly set: (patch: Partial<AppStoreUploadFlowState>) => void;
  /**
   * Runs an action, unless another runs. An action that was cancelled ends by throwing at its next
   * look at the signal, before it changes the state.
   */
  readonly run: (action: (signal: AbortSignal) => Promise<void>) => Promise<void>;
  /** Takes the progress of the action with this signal. */
  readonly showProgress: (signal: AbortSignal) => (progress: UploadProgress) => void;
  /** Whether the action with this signal is the one that runs. */
  readonly isCurrent: (signal: AbortSignal) => boolean;
  /** The project as the user left it, with what is being typed. */
  readonly data: () => ProjectData;
  /** Fails when the host works in another mode than the flow. */
  readonly ensureMode: (failure?: Wording) => Promise<void>;
  readonly api: AppStoreMetadataApi;
  readonly sync: ASCScreenshotSyncService;
  readonly cache: StoreRenderCache;
}

export function createFlowContext(settings: AppStoreUploadSettings) {
  const { store: editor, isDemoMode, loader, project } = settings;
  const store = createStore(() => AppStoreUploadFlowState.initial(project.name));
  const cache = createStoreRenderCache(loader);
  let current: AbortController | undefined;
  let isClosed = false;

  const set = (patch: Partial<AppStoreUploadFlowState>) => {
    if (!isClosed) store.setState(patch);
  };

  async function run(action: (signal: AbortSignal) => Promise<void>): Promise<void> {
    if (store.getState().busy || isClosed) return;
    const controller = new AbortController();
    const { signal } = controller;
    current = controller;
    const release = cache.beginUse();
    set({ busy: true, error: undefined });
    try {
      await Promise.race([action(signal), overdue(signal)]);
    } catch (error) {
      const reason = signal.aborted ? STOPPED : Wording.sentence(failureWording(error));
      if (current === controller) set({ error: reason });
    } finally {
      if (current === controller) {
        current = undefined;
        set({ busy: false, isCancelling: false, progress: undefined });
      }
      void release();
    }
  }

  const context: FlowContext = {
    ...settings,
    get: store.getState,
    set,
    run,
    showProgress: (signal) => (progress) => {
      if (current?.signal === signal) set({ progress });
    },
    isCurrent: (signal) => current?.signal === signal,
    data: () => editor.getState().commitPendingEdits(),
    ensureMode: async (failure = wording("Demo mode changed. Close and reopen this wizard.")) => {
      const status = await host.appStoreConnect.status();
      if (status.isDemoMode !== isDemoMode) throw new WordedError(failure);
    },
    api: appStoreMetadataApi(isDemoMode),
    sync: appStoreScreenshotSync(isDemoMode),
    cache,
  };
  return {
    context,
    flowStore: store,
    cancel: () => {
      if (!current) return;
      set({ isCancelling: true });
      current.abort();
    },
    open: () => {
      isClosed = false;
    },
    /** Ends the running action; its late answers change nothing. */
    close: () => {
      current?.abort();
      current = undefined;
      set({ busy: false, isCancelling: false, progress: undefined });
      isClosed = true;
    },
  };
}

/** Fails some time after the abort. */
function overdue(signal: AbortSignal): Promise<never> {
  return new Promise((_, reject) => {
    const wait = () => setTimeout(() => reject(signal.reason), PATIENCE_MS);
    signal.addEventListener("abort", wait, { once: true });
  });
}
