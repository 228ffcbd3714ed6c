import type { EditorHost } from "#page/features/editor/store/EditorHost.ts";
import { wholePicture } from "#page/lib/imageFiles.ts";

/** Serves stores whose test looks at no file: nothing is kept, and no picture is known. */
export const noFiles: EditorHost = {
  projectId: "project",
  saveProject: () => Promise.resolve(),
  copyResources: () => Promise.resolve([]),
  copyFonts: () => Promise.resolve(),
  writeResource: () => Promise.resolve(),
  readPicture: wholePicture,
  imageSize: () => undefined,
  clipboard: { copied: undefined, textStyle: undefined },
  textHeight: () => 0,
};
