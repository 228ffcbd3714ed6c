import type { StoreApi } from "zustand/vanilla";
import type { CodableColor, ProjectData } from "../../../../domain/document/records.ts";

/** The state and actions of one open project. */
export interface EditorState {
  /** Replaced as a whole, never changed in place. */
  readonly document: ProjectData;
  readonly addPaletteColor: (color: CodableColor) => void;
  readonly removePaletteColor: (color: CodableColor) => void;
}

export type EditorStore = StoreApi<EditorState>;
