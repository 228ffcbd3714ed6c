import { createContext, useContext } from "react";
import type { Size } from "#domain/core/geometry.ts";
import type { FontSelection } from "#domain/fonts/CustomFont.ts";
import type { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import type { Dialogs } from "#page/ui/useDialogs.tsx";
import type { OpenProject } from "./openProject.ts";
import type { EditorStore } from "./store/EditorStore.ts";

/** What the open editor hands to every panel below it: the same record while the project is open. */
export interface EditorServices extends Dialogs<OpenProject> {
  readonly store: EditorStore;
  /** The project's own font faces; the same object until one comes or goes. */
  readonly fontRegistry: () => CustomFontRegistry;
  readonly subscribeFontRegistry: (listener: () => void) => () => void;
  /** Lets the user pick font files; the face to use next, or none when nothing was picked. */
  readonly importFonts: () => Promise<FontSelection | undefined>;
  /** The address of a file of the project. */
  readonly resourceUrl: (fileName: string) => string;
  /** The natural size of a picture of the project, once it is decoded. */
  readonly imageSize: (fileName: string) => Size | undefined;
  /** The natural size of SVG markup, once it is decoded. */
  readonly svgSize: (markup: string) => Size | undefined;
  /** Shows a file of the project in the file manager. */
  readonly revealResource: (fileName: string) => void;
}

export const EditorContext = createContext<EditorServices | undefined>(undefined);

export function useEditor(): EditorServices {
  const services = useContext(EditorContext);
  if (!services) throw new Error("useEditor outside an open project");
  return services;
}
