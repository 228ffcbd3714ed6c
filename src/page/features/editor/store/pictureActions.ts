import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { ShapeFactories } from "#domain/canvas/ShapeFactories.ts";
import type { Point, Size } from "#domain/core/geometry.ts";
import { newId } from "#domain/core/newId.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { type LocaleDefinition, LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { createPictureBringing, type PictureFile, type Shown } from "./bringPictures.ts";
import type { PicturePlace } from "./comingPictures.ts";
import { NO_SHAPES } from "./EditorData.ts";
import type { Editing } from "./editing.ts";
import { newShapePlace, type ShapePlace } from "./newShapePlace.ts";
import { pointOn } from "./pointOn.ts";

/** The pictures that an import puts into the row for one language. */
export interface LocalePictures {
  readonly localeCode: string;
  readonly pictures: readonly (PictureFile & { readonly size: Size })[];
}

/** The places into which the user brings pictures. */
export function createPictureActions(editing: Editing) {
  const { get } = editing;
  const bringPictures = createPictureBringing(editing);

  /** The viewed language at the moment of the call, as edits take it later: none while it is the base. */
  function viewedLanguage(): (document: ProjectData) => { localeCode?: string } | undefined {
    const code = ProjectData.resolvedLocaleState(get().document).activeLocaleCode;
    return (document) => {
      if (!LocaleEditing.hasLocale(document, code)) return undefined;
      const state = ProjectData.resolvedLocaleState(document);
      return LocaleState.isBaseLocale(state, code) ? {} : { localeCode: code };
    };
  }

  /** Without `make`, a device comes with a device's screenshot. */
  function addImageShape(
    rowId: string,
    center: Point,
    file: Blob,
    make?: typeof ShapeFactories.imageShape,
  ): Promise<void> {
    const language = viewedLanguage();
    const id = newId();
    const point = pointOn(get().document, rowId, center);
    return bringPictures({
      actionName: "Add Image",
      // The later one lies on top.
      place: `${rowId}/new`,
      files: [{ file }],
      stage(document, [size]) {
        const [viewed, place] = [language(document), point(document)];
        if (!viewed || !place || !size) return undefined;
        const { localeCode } = viewed;
        const { addImageShape: add } = DocumentEditing;
        const added = add(document, rowId, place, size, localeCode, id, make);
        return { data: added.data, fileNames: [added.fileName], replaced: [{}] };
      },
      selection: { rowId, shapeIds: new Set([id]) },
    });
  }

  /** What the user picks for a new image. */
  function insertImage(file: Blob, place?: ShapePlace): void {
    const at = newShapePlace(get(), place);
    if (!at) return;
    const { row, center } = at;
    if (!place?.center) {
      const side = ScreenshotRow.svgMaxDimension(row);
      const [x, y] = [center.x - side / 2, center.y - side / 2];
      get().rowViewport(row.id)?.reveal({ x, y, width: side, height: side });
    }
    void addImageShape(row.id, center, file, ShapeFactories.insertedImage);
  }

  /** `edit` finds none when the place is gone. */
  function replacePicture(
    actionName: string,
    place: PicturePlace,
    shown: Shown,
    file: Blob,
    edit: (document: ProjectData, size: Size) => PlacedPicture | undefined,
  ): Promise<void> {
    return bringPictures({
      actionName,
      place,
      files: [{ file }],
      shown,
      stage(document, [size]) {
        const placed = size && edit(document, size);
        if (!placed) return undefined;
        const { data, fileName } = placed;
        return { data, fileNames: [fileName], replaced: [shown(document) ?? {}] };
      },
    });
  }

  function setShapeImage(rowId: string, shapeId: string, file: Blob): Promise<void> {
    const language = viewedLanguage();
    const shown = (document: ProjectData) => {
      const shape = shapeIn(document, rowId, shapeId);
      const viewed = language(document);
      return shape && viewed
        ? { fileName: DocumentEditing.shownPicture(document, shape, viewed.localeCode) }
        : undefined;
    };
    const place = `${rowId}/${shapeId}`;
    return replacePicture("Assign Screenshot", place, shown, file, (document, size) => {
      const viewed = language(document);
      if (!viewed) return undefined;
      const { localeCode } = viewed;
      const fileName = DocumentEditing.screenshotImageFileName(shapeId, localeCode);
      const { setShapeImage: set } = DocumentEditing;
      return { data: set(document, rowId, shapeId, fileName, size, localeCode), fileName };
    });
  }

  function setShapeFillImage(rowId: string, shapeId: string, file: Blob): Promise<void> {
    const shown = (document: ProjectData) => {
      const config = shapeIn(document, rowId, shapeId)?.fillImageConfig;
      return config && BackgroundImageConfig.source(config);
    };
    const place = `${rowId}/${shapeId}`;
    return replacePicture("Set Fill Image", place, shown, file, (document) => {
      const fileName = DocumentEditing.fillImageFileName(newId());
      return { data: DocumentEditing.setFillImage(document, rowId, shapeId, fileName), fileName };
    });
  }

  /** Without a template the picture goes into the row's own background. */
  function setBackgroundImage(
    rowId: string,
    templateId: string | undefined,
    file: Blob,
  ): Promise<void> {
    const language = viewedLanguage();
    const shown = (document: ProjectData) => {
      const config = DocumentEditing.backgroundImageConfig(document, rowId, templateId);
      const viewed = language(document);
      return config && viewed && BackgroundImageConfig.source(config, viewed.localeCode);
    };
    const place = `${rowId}/${templateId ?? "background"}`;
    return replacePicture("Set Background Image", place, shown, file, (document) => {
      const viewed = language(document);
      if (!viewed) return undefined;
      const fileName = DocumentEditing.backgroundImageFileName();
      const data = DocumentEditing.editBackgroundImage(document, rowId, templateId, (config) =>
        BackgroundImageConfig.withSource(config, { fileName }, viewed.localeCode),
      );
      return { data, fileName };
    });
  }

  function importScreenshots(
    rowId: string,
    files: readonly Blob[],
    firstId?: string,
  ): Promise<void> {
    const language = viewedLanguage();
    return bringPictures({
      actionName: "Import Screenshots",
      place: rowId,
      files: files.map((file) => ({ file })),
      stage(document, sizes) {
        const viewed = language(document);
        // Without the device in which they were to begin, they would replace what others show.
        const isGone = firstId !== undefined && !shapeIn(document, rowId, firstId);
        if (!viewed || isGone) return undefined;
        return DocumentEditing.stageImport(document, rowId, sizes, viewed.localeCode, firstId);
      },
      selection: { rowId, shapeIds: NO_SHAPES },
    });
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
    return bringPictures({
      actionName: "Import Localized Screenshots",
      place: rowId,
      files: batches.flatMap(({ pictures }) => pictures),
      stage: (document) => DocumentEditing.importLocalized(document, rowId, sizes, adding),
      selection: { rowId, shapeIds: NO_SHAPES },
    });
  }

  return {
    addImageShape,
    insertImage,
    setShapeImage,
    setShapeFillImage,
    setBackgroundImage,
    importScreenshots,
    importLocalizedScreenshots,
  };
}

interface PlacedPicture {
  readonly data: ProjectData;
  readonly fileName: string;
}

function shapeIn(
  document: ProjectData,
  rowId: string,
  shapeId: string,
): CanvasShapeModel | undefined {
  return ProjectData.row(document, rowId)?.shapes.find(({ id }) => id === shapeId);
}
