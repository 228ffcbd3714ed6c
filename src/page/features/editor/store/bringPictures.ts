import type { StagedImport } from "#domain/canvas/edits/screenshotImport.ts";
import { deepEqual } from "#domain/core/deepEqual.ts";
import { failureText } from "#domain/core/failureText.ts";
import type { Size } from "#domain/core/geometry.ts";
import { mapFew } from "#domain/core/mapFew.ts";
import { ImageResources, type PictureSource } from "#domain/document/ImageResources.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { PicturePlace } from "./comingPictures.ts";
import { type EditorSelection, NO_SHAPES } from "./EditorData.ts";
import type { NewPicture } from "./EditorHost.ts";
import type { Editing } from "./editing.ts";

export interface PictureFile {
  readonly file: Blob;
  /**
   * Names one that can't be left out: those after it would take the places of others. Nothing is
   * imported without it.
   */
  readonly path?: string;
}

/** The document with the pictures, or none when there is no place for them any more. */
type Stage = (document: ProjectData, sizes: readonly Size[]) => StagedImport | undefined;

/** What is shown in a place that holds one picture; none when the place is gone. */
export type Shown = (document: ProjectData) => PictureSource | undefined;

interface Bringing {
  readonly actionName: string;
  readonly place: PicturePlace;
  readonly files: readonly PictureFile[];
  /** The pictures are given up when the user removes or exchanges this meanwhile. */
  readonly shown?: Shown;
  readonly stage: Stage;
  /** What is selected then. */
  readonly selection?: EditorSelection;
}

/** Each takes some 15 MB meanwhile. */
const DECODED_AT_ONCE = 4;

/**
 * How pictures come into the project: they are decoded first, then one undo step places them in the document
 * as it is by then, and their files follow. What can't be read is told.
 */
export function createPictureBringing(editing: Editing) {
  const { get, set, host, select, bring, land, keepTyped, unwritten } = editing;
  let told: string | undefined;

  function tell(editError: string): void {
    told = editError;
    set({ editError });
  }

  function fail(actionName: string, reason: string, error: unknown): void {
    console.error(`${actionName} failed`, error);
    tell(`Couldn't use the image: ${reason}`);
  }

  /** The next picture is another matter. */
  function forgetFailure(): void {
    if (told !== undefined && get().editError === told) get().dismissEditError();
    told = undefined;
  }

  /** The whole pictures among the files; none when one is needed that isn't whole. */
  async function read(
    actionName: string,
    files: readonly PictureFile[],
  ): Promise<readonly NewPicture[] | undefined> {
    const failures: { readonly path: string | undefined; readonly error: unknown }[] = [];
    const pictures = await mapFew(files, DECODED_AT_ONCE, async ({ file, path }) => {
      try {
        return [await host.readPicture(file, files.length === 1)];
      } catch (error) {
        failures.push({ path, error });
        return [];
      }
    });
    const whole = pictures.flat();
    const [failure] = failures;
    if (!failure) return whole;
    const { path, error } = failure;
    if (path !== undefined || files.length === 1) {
      fail(actionName, (path === undefined ? "" : `${path}: `) + failureText(error), error);
      return undefined;
    }
    tell(`${failures.length} of ${files.length} pictures couldn't be read and were left out.`);
    return whole.length === 0 ? undefined : whole;
  }

  function bringPictures(bringing: Bringing): Promise<void> {
    const { actionName, place, files, shown, stage, selection } = bringing;
    forgetFailure();
    const isFree = () => !get().textEdit && !host.isInField?.();
    // No shape seems to be meant that isn't, and a press on any is a choice.
    if (selection && isFree()) select({ rowId: selection.rowId, shapeIds: NO_SHAPES });
    // What was done before is a step by now: an undo gives up the pictures first.
    keepTyped();
    const asked = get();
    return bring(place, read(actionName, files), (pictures) => {
      if (shown && hasChanged(shown, asked.document, get().document)) return;
      const document = keepTyped();
      const sizes = pictures.map(({ size }) => size);
      const staged = stage(document, sizes);
      if (!staged || staged.data === document) return;
      const { data, fileNames, replaced } = staged;
      unwritten.write(
        fileNames.map((fileName, index) => ({
          fileName,
          picture: pictures[index]!,
          before: replaced[index] ?? {},
        })),
      );
      land(actionName, () => data);
      // Who has selected something since, or types, goes on with that.
      if (selection && isFree() && get().selection === asked.selection) select(selection);
    });
  }

  return bringPictures;
}

/** Whether the user has removed or exchanged what was shown. A picture that is new to him came by itself. */
function hasChanged(shown: Shown, before: ProjectData, now: ProjectData): boolean {
  const source = shown(now);
  if (deepEqual(source, shown(before))) return false;
  return !source?.fileName || ImageResources.referenced(before).has(source.fileName);
}
