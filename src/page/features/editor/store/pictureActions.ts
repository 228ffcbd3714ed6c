import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { StagedImport } from "#domain/canvas/edits/screenshotImport.ts";
import { failureText } from "#domain/core/failureText.ts";
import type { Point, Size } from "#domain/core/geometry.ts";
import { newId } from "#domain/core/newId.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import type { LocaleDefinition } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { imagePixelSize, pngFromImageFile } from "#page/lib/imageFiles.ts";
import type { Editing } from "./editing.ts";
import { viewedLocaleCode } from "./shownShapes.ts";

/** A picked or dropped picture; measured when its size isn't known. */
export interface PictureFile {
  readonly file: Blob;
  readonly size?: Size | undefined;
}

/** The pictures that an import puts into the row for one language. */
export interface LocalePictures {
  readonly localeCode: string;
  readonly pictures: readonly (PictureFile & { readonly size: Size })[];
}

type Stage = (document: ProjectData, sizes: readonly Size[]) => StagedImport;

const UNREADABLE = "the file isn't a picture that can be read";

/** Brings pictures into the project: the files are written first, then one undo step names them. */
export function createPictureActions({ get, set, host, withFiles, applyNow }: Editing) {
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

  async function measure(actionName: string, pictures: readonly PictureFile[]) {
    const measured: { file: Blob; size: Size }[] = [];
    for (const { file, size } of pictures) {
      const known = size ?? (await imagePixelSize(file));
      if (known) measured.push({ file, size: known });
    }
    const unread = pictures.length - measured.length;
    if (unread > 0 && pictures.length === 1) {
      fail(actionName, UNREADABLE, new Error(UNREADABLE));
    } else if (unread > 0) {
      tell(`${unread} of ${pictures.length} pictures couldn't be read and were left out.`);
    }
    return measured;
  }

  async function persistImages(
    actionName: string,
    pictures: readonly PictureFile[],
    stage: Stage,
    afterStep?: () => void,
  ): Promise<void> {
    // Measured in its turn too: who closes the project waits for it, and the last choice stays last.
    await withFiles(async () => {
      forgetFailure();
      const measured = await measure(actionName, pictures);
      const { document } = get();
      const sizes = measured.map(({ size }) => size);
      const staged = stage(document, sizes);
      if (staged.data === document) return;
      try {
        // One after another, so that one picture's bytes at most are in memory.
        for (const [index, fileName] of staged.fileNames.entries()) {
          const picture = measured[index];
          if (!picture) continue;
          const { data } = await pngFromImageFile(picture.file);
          await host.writeResource(fileName, data);
        }
      } catch (error) {
        fail(actionName, failureText(error), error);
        return;
      }
      applyNow(actionName, () => staged.data);
      afterStep?.();
    });
  }

  function persistImage(
    actionName: string,
    file: Blob,
    edit: (document: ProjectData, size: Size) => { data: ProjectData; fileName: string },
    afterStep?: () => void,
  ): Promise<void> {
    const stage: Stage = (document, [size]) => {
      if (!size) return { data: document, fileNames: [] };
      const { data, fileName } = edit(document, size);
      return { data, fileNames: [fileName] };
    };
    return persistImages(actionName, [{ file }], stage, afterStep);
  }

  function addImageShape(rowId: string, center: Point, file: Blob): Promise<void> {
    const localeCode = viewedLocaleCode(get().document);
    const id = newId();
    return persistImage(
      "Add Image",
      file,
      (data, size) => DocumentEditing.addImageShape(data, rowId, center, size, localeCode, id),
      () => get().selectShape(rowId, id),
    );
  }

  function setShapeImage(rowId: string, shapeId: string, file: Blob): Promise<void> {
    const localeCode = viewedLocaleCode(get().document);
    const fileName = DocumentEditing.screenshotImageFileName(shapeId, localeCode);
    return persistImage("Assign Screenshot", file, (data, size) => ({
      data: DocumentEditing.setShapeImage(data, rowId, shapeId, fileName, size, localeCode),
      fileName,
    }));
  }

  function setShapeFillImage(rowId: string, shapeId: string, file: Blob): Promise<void> {
    const fileName = DocumentEditing.fillImageFileName(newId());
    return persistImage("Set Fill Image", file, (data) => ({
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
    return persistImage("Set Background Image", file, (data) => ({
      data: DocumentEditing.editBackgroundImage(data, rowId, templateId, (config) =>
        BackgroundImageConfig.withSource(config, { fileName }, localeCode),
      ),
      fileName,
    }));
  }

  function importScreenshots(rowId: string, files: readonly Blob[]): Promise<void> {
    const localeCode = viewedLocaleCode(get().document);
    return persistImages(
      "Import Screenshots",
      files.map((file) => ({ file })),
      (data, sizes) => DocumentEditing.stageImport(data, rowId, sizes, localeCode),
      () => get().selectRow(rowId),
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
    return persistImages(
      "Import Localized Screenshots",
      batches.flatMap(({ pictures }) => pictures),
      (data) => DocumentEditing.importLocalized(data, rowId, sizes, adding),
      () => get().selectRow(rowId),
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
