import type { StoreApi } from "zustand/vanilla";
import type { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import type { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import type { UploadedState } from "#page/features/uploads/UploadProject.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { UploadProject } from "#page/features/uploads/UploadProject.ts";

/** What one opening of the wizard is for. */
export interface AppStoreUploadSettings extends UploadProject {
  readonly store: Pick<StoreApi<EditedProject>, "getState" | "getInitialState" | "subscribe">;
  /** The app that the project was last uploaded to. */
  readonly savedAppId: string | undefined;
  /** The mode in which the wizard opened: the host refuses to write in another one. */
  readonly isDemoMode: boolean;
  readonly mode: ASCFlowMode;
  /** Told once of each wizard that uploaded something. */
  readonly recordReviewSuccess?: () => void;
}

/** What the flow reads and changes of the open project. */
interface EditedProject extends UploadedState {
  readonly addCreativeAssetRow: (type: ASCDisplayType) => void;
  readonly updateRow: (
    rowId: string,
    actionName: string,
    edit: (row: ScreenshotRow) => ScreenshotRow,
  ) => void;
  readonly focusRow: (rowId: string) => void;
  readonly flush: () => Promise<boolean>;
}
