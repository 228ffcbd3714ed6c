import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { StagedImport } from "#domain/canvas/edits/screenshotImport.ts";
import { failureText } from "#domain/core/failureText.ts";
import type { Point, Size } from "#domain/core/geometry.ts";
import { mapFew } from "#domain/core/mapFew.ts";
import { newId, withSameIds } from "#domain/core/newId.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import type { LocaleDefinition } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { pngData, wholePicture } from "#page/lib/imageFiles.ts";
import { NO_SHAPES } from "./EditorData.ts";
import type { Editing } from "./editing.ts";
import type { Landing } from "./Landing.ts";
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
export function createPictureActions({ get, set, host, bring, addStep }: Editing) {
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
        return [await wholePicture(file)];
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
   * Writes the pictures, then lands the edit that places them. Both follow from what the project holds
   * by then: it may have changed while they were read and written. False when nothing came of it.
   */
  async function persistImages(
    { documents, land }: Landing,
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
    const written = new Set<string>();
    const missing = () =>
      documents()
        .flatMap((document) =>
          stageAlike(document).fileNames.map((name, index) => ({ name, index })),
        )
        .find(({ name }) => !written.has(name));
    // One after another, so that one picture's bytes at most are in memory.
    for (let next = missing(); next; next = missing()) {
      try {
        await host.writeResource(next.name, await pngData(measured[next.index]!.file));
      } catch (error) {
        fail(actionName, failureText(error), error);
        return false;
      }
      written.add(next.name);
    }
    land(actionName, (document) => stageAlike(document).data);
    return true;
  }

  function persistImage(
    landing: Landing,
    actionName: string,
    file: Blob,
    edit: (document: ProjectData, size: Size) => { data: ProjectData; fileName: string },
  ): Promise<boolean> {
    const stage: Stage = (document, [size]) => {
      if (!size) return { data: document, fileNames: [] };
      const { data, fileName } = edit(document, size);
      return { data, fileNames: [fileName] };
    };
    return persistImages(landing, actionName, [{ file }], stage);
  }

  function addImageShape(rowId: string, center: Point, file: Blob): Promise<void> {
    const localeCode = viewedLocaleCode(get().document);
    const id = newId();
    return bring(async (landing) => {
      const isThere = await persistImage(landing, "Add Image", file, (data, size) =>
        DocumentEditing.addImageShape(data, rowId, center, size, localeCode, id),
      );
      return isThere ? { rowId, shapeIds: new Set([id]) } : undefined;
    }, rowId);
  }

  function replaceImage(
    actionName: string,
    file: Blob,
    edit: Parameters<typeof persistImage>[3],
  ): Promise<void> {
    return addStep((landing) => persistImage(landing, actionName, file, edit));
  }

  function bringIntoRow(
    rowId: string,
    persist: (landing: Landing) => Promise<boolean>,
  ): Promise<void> {
    return bring(
      async (landing) => ((await persist(landing)) ? { rowId, shapeIds: NO_SHAPES } : undefined),
      rowId,
    );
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
    return bringIntoRow(rowId, (landing) =>
      persistImages(
        landing,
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
    return bringIntoRow(rowId, (landing) =>
      persistImages(
        landing,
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
