import type { EncodedImage } from "../EncodedImage.ts";
import { request } from "./declare.ts";

/** Exports, single pictures, and the settings of showcase sheets. */
export const exportServices = {
  /** The folder in which exports are made; "" when each export asks. */
  exportFolder: request<() => string>(0),
  /** Null when the user cancelled. */
  chooseExportFolder: request<() => string | null>(0),
  clearExportFolder: request<() => void>(0),

  /** A fresh folder for the export's files; null when the user cancelled. */
  beginExport: request<(rootFolderName: string) => ExportSession | null>(1),
  /** Writes the picture to every path, each relative to the export's folder. */
  writeExportFile:
    request<(exportId: string, relativePaths: readonly string[], image: EncodedImage) => void>(3),
  /** Removes an incomplete export; opens the folder of a complete one unless told otherwise. */
  finishExport: request<(exportId: string, completed: boolean, reveal?: boolean) => void>(3),

  /** Asks where to save a PNG; null when the user cancelled. */
  beginImageSave: request<(defaultName: string) => string | null>(1),
  /** Without a picture the save is given up. */
  finishImageSave: request<(saveId: string, image?: EncodedImage) => void>(2),

  loadShowcaseSettings: request<() => StoredShowcaseSettings>(0),
  /** A background of null removes the stored picture, an absent one leaves it. */
  saveShowcaseSettings: request<(config: string, background?: Uint8Array | null) => void>(2),
};

export interface ExportSession {
  readonly exportId: string;
  readonly folder: string;
}

export interface StoredShowcaseSettings {
  readonly config: string | null;
  /** A PNG. */
  readonly background: Uint8Array | null;
}
