import type { CopiedShapes } from "#domain/canvas/CopiedShapes.ts";
import type { FileCopy } from "#domain/canvas/FileCopy.ts";
import type { Size } from "#domain/core/geometry.ts";
import type { LoadedImage } from "#render/resources/LoadedImage.ts";
import type { MeasureTextHeight } from "#domain/text/MeasureTextHeight.ts";
import type { CopiedTextStyle } from "#domain/text/TextProperties.ts";
import type { EditorData } from "./EditorData.ts";

/** A whole picture that the user brings. */
export interface NewPicture {
  /** What the browser itself can read. */
  readonly file: Blob;
  readonly size: Size;
  /** Its pixels, as large as the canvas shows any. */
  readonly image?: LoadedImage | undefined;
}

/** A file among the project's resources, or among those of another project. */
export interface ResourceFile {
  readonly fileName: string;
  readonly projectId?: string | undefined;
}

/** What an editor store is given in place of file access, for one project. */
export interface EditorHost {
  readonly projectId: string;
  /** Gets the text of a document, the state of which it is, and whether it has edits that no save had. */
  readonly saveProject: (
    projectJson: string,
    state: EditorData,
    isEdited: boolean,
  ) => Promise<void>;
  /** The names written; a copy that fails is left out. The files may lie in another project. */
  readonly copyResources: (
    copies: readonly FileCopy[],
    sourceProjectId?: string,
  ) => Promise<readonly string[]>;
  /** Brings the fonts of another project that go by these names. */
  readonly copyFonts: (sourceProjectId: string, names: readonly string[]) => Promise<void>;
  readonly writeResource: (fileName: string, png: Uint8Array) => Promise<void>;
  /**
   * Decodes a picture, for the canvas too when it is the only one. Fails, with the reason, for a file
   * that isn't a whole picture.
   */
  readonly readPicture: (file: Blob, isAlone: boolean) => Promise<NewPicture>;
  /** Has what is drawn under a name come from there, until its file is written. */
  readonly showUnwritten?: (
    fileName: string,
    source: NewPicture | ResourceFile | undefined,
  ) => void;
  readonly listResources?: () => Promise<readonly string[]>;
  /** Deletes candidates that nothing names; the names removed. */
  readonly pruneImages?: (
    candidates: readonly string[],
    retained: readonly string[],
  ) => Promise<readonly string[]>;
  /** Reading the retained names walks through every undo step; they can be read once. */
  readonly pruneFonts?: (
    used: Iterable<string>,
    retained: Iterable<string>,
    force: boolean,
  ) => Promise<void>;
  /** The size of a picture once it is decoded. */
  readonly imageSize: (fileName: string) => Size | undefined;
  readonly clipboard: ShapeClipboard;
  /** The press that is going on: a drag may still be under way, though it pauses. */
  readonly heldPress?: () => number | undefined;
  /** Whether the user is in a field whose keys would go elsewhere without it. */
  readonly isInField?: () => boolean;
  /** Ends once the user neither types nor holds a press, at once when he does neither. */
  readonly idleHands?: () => Promise<void>;
  readonly textHeight: MeasureTextHeight;
}

export interface CopiedFromProject extends CopiedShapes {
  /** The project whose files their pictures are. */
  readonly projectId: string;
}

/** Copied shapes and a copied text style. Their pictures and fonts are kept for as long. */
export interface ShapeClipboard {
  copied: CopiedFromProject | undefined;
  /** With the project that has its font. */
  textStyle: (CopiedTextStyle & { readonly projectId: string }) | undefined;
}

/** One for the whole run, so that shapes pass from project to project. */
export const appClipboard: ShapeClipboard = { copied: undefined, textStyle: undefined };
