import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { StagedImport } from "#domain/canvas/edits/screenshotImport.ts";
import { failureText } from "#domain/core/failureText.ts";
import type { Point, Size } from "#domain/core/geometry.ts";
import { mapFew } from "#domain/core/mapFew.ts";
import { newId, withSameIds } from "#domain/core/newId.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import type { LocaleDefinition } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { decodedSize, pngData } from "#page/lib/imageFiles.ts";
import { NO_SHAPES } from "./EditorData.ts";
import type { Editing } from "./editing.ts";
import { viewedLocaleCode } from "./shownShapes.ts";

/** The pictures that an import puts into the row for one language. */
export interface LocalePictures {
  readonly localeCode: string;
  readonly pictures: readonly (PictureFile & { readonly size: Size })[];
}

interface PictureFile {
  readonly file: Blob;
  /**
   * Names one that can't be left out: those after it would take the places of others. Nothing is
   * imported without it.
   */
  readonly path?: string;
}

type Stage = (document: ProjectData, sizes: readonly Size[]) => StagedImport;

/** Each takes some 15 MB meanwhile. */
const DECODED_AT_ONCE = 4;

/** Brings pictures into the project: the files are written first, then one undo step names them. */
export function createPictureActions({ get, set, host, bring, addStep, land }: Editing) {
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

  /** The whole pictures among the files, with their sizes; none when one is needed that isn't whole. */
  async function measure(actionName: string, files: readonly PictureFile[]) {
    const failures: { readonly path: string | undefined; readonly error: unknown }[] = [];
    const measured = await mapFew(files, DECODED_AT_ONCE, async ({ file, path }) => {
      try {
        return [{ file, size: await decodedSize(file) }];
      } catch (error) {
        failures.push({ path, error });
        return [];
      }
    });
    const [failure] = failures;
    if (!failure) return measured.flat();
    const { path, error } = failure;
    if (path !== undefined || files.length === 1) {
      fail(actionName, (path === undefined ? "" : `${path}: `) + failureText(error), error);
      return [];
    }
    tell(`${failures.length} of ${files.length} pictures couldn't be read and were left out.`);
    return measured.flat();
  }

  /**
   * Writes the pictures, then lands the edit that places them. Both follow from what the document holds
   * by then: it may have changed while they were read and written. False when nothing came of it.
   */
  async function persistImages(
    actionName: string,
    files: readonly PictureFile[],
    stage: Stage,
  ): Promise<boolean> {
    forgetFailure();
    // Measured in its turn too: who closes the project waits for it, and the last choice stays last.
    const measured = await measure(actionName, files);
    if (measured.length === 0 && files.length > 0) return false;
    const sizes = measured.map(({ size }) => size);
    const stageAlike = withSameIds((document: ProjectData) => stage(document, sizes));
    const written: string[] = [];
    for (;;) {
      const { document } = get();
      const { data, fileNames } = stageAlike(document);
      if (data === document) return false;
      const index = fileNames.findIndex((name, picture) => written[picture] !== name);
      const picture = measured[index];
      if (!picture) break;
      // One after another, so that one picture's bytes at most are in memory.
      try {
        await host.writeResource(fileNames[index]!, await pngData(picture.file));
      } catch (error) {
        fail(actionName, failureText(error), error);
        return false;
      }
      written[index] = fileNames[index]!;
    }
    land(actionName, (document) => stageAlike(document).data);
    return true;
  }

  function persistImage(
    actionName: string,
    file: Blob,
    edit: (document: ProjectData, size: Size) => { data: ProjectData; fileName: string },
  ): Promise<boolean> {
    const stage: Stage = (document, [size]) => {
      if (!size) return { data: document, fileNames: [] };
      const { data, fileName } = edit(document, size);
      return { data, fileNames: [fileName] };
    };
    return persistImages(actionName, [{ file }], stage);
  }

  function addImageShape(rowId: string, center: Point, file: Blob): Promise<void> {
    const localeCode = viewedLocaleCode(get().document);
    const id = newId();
    return bring(async () => {
      const isThere = await persistImage("Add Image", file, (data, size) =>
        DocumentEditing.addImageShape(data, rowId, center, size, localeCode, id),
      );
      return isThere ? { rowId, shapeIds: new Set([id]) } : undefined;
    });
  }

  function replaceImage(...picture: Parameters<typeof persistImage>): Promise<void> {
    return addStep(() => persistImage(...picture));
  }

  function bringIntoRow(rowId: string, persist: () => Promise<boolean>): Promise<void> {
    return bring(async () => ((await persist()) ? { rowId, shapeIds: NO_SHAPES } : undefined));
  }

  function setShapeImage(rowId: string, shapeId: string, file: Blob): Promise<void> {
    const localeCode = viewedLocaleCode(get().document);
    const fileName = DocumentEditing.screenshotImageFileName(shapeId, localeCode);
    return replaceImage("Assign Screenshot", file, (data, size) => ({
      data: DocumentEditing.setShapeImage(data, rowId, shapeId, fileName, size, localeCode),
      fileName,
    }));
  }

  function setShapeFillImage(rowId: string, shapeId: string, file: Blob): Promise<void> {
    const fileName = DocumentEditing.fillImageFileName(newId());
    return replaceImage("Set Fill Image", file, (data) => ({
      data: DocumentEditing.setFillImage(data, rowId, shapeId, fileName),
      fileName,
    }));
  }

  /** Without a template the picture goes into the row's own background. */
  function setBackgroundImage(
    rowId: string,
    templateId: string | undefined,
    file: Blob,
  ): Promise<void> {
    const localeCode = viewedLocaleCode(get().document);
    const fileName = DocumentEditing.backgroundImageFileName();
    return replaceImage("Set Background Image", file, (data) => ({
      data: DocumentEditing.editBackgroundImage(data, rowId, templateId, (config) =>
        BackgroundImageConfig.withSource(config, { fileName }, localeCode),
      ),
      fileName,
    }));
  }

  function importScreenshots(rowId: string, files: readonly Blob[]): Promise<void> {
    const localeCode = viewedLocaleCode(get().document);
    return bringIntoRow(rowId, () =>
      persistImages(
        "Import Screenshots",
        files.map((file) => ({ file })),
        (data, sizes) => DocumentEditing.stageImport(data, rowId, sizes, localeCode),
      ),
    );
  }

  function importLocalizedScreenshots(
    rowId: string,
    batches: readonly LocalePictures[],
    adding: readonly LocaleDefinition[],
  ): Promise<void> {
    const sizes = batches.map(({ localeCode, pictures }) => ({
      localeCode,
      sizes: pictures.map(({ size }) => size),
    }));
    return bringIntoRow(rowId, () =>
      persistImages(
        "Import Localized Screenshots",
        batches.flatMap(({ pictures }) => pictures),
        (data) => DocumentEditing.importLocalized(data, rowId, sizes, adding),
      ),
    );
  }

  return {
    addImageShape,
    setShapeImage,
    setShapeFillImage,
    setBackgroundImage,
    importScreenshots,
    importLocalizedScreenshots,
  };
}
