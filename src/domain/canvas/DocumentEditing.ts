/**
 * The edits of a document's shapes, pictures and screenshots. Each is a pure function of the document
 * that shares what it didn't touch.
 *
 * An edit that finds nothing to do gives back the very same document, which tells that it was
 * refused. One that applies a caller's change gives a new document even when that changed nothing:
 * compare by content before recording it.
 */
import { insertDuplicates, planDuplicates } from "./edits/duplicates.ts";
import { clearLocaleOverrideField, resetLocaleOverrides } from "./edits/overrideEdits.ts";
import {
  clearShapeImage,
  fillImageFileName,
  keepNewerPictures,
  pointShape,
  screenshotImageFileName,
  setFillImage,
  setShapeImage,
  shownPicture,
} from "./edits/pictureEdits.ts";
import {
  addImageShape,
  importCapacity,
  importLocalized,
  screenshotsReplaced,
  stageImport,
} from "./edits/screenshotImport.ts";
import {
  addShape,
  commitText,
  deleteShapes,
  moveShapes,
  reorderShapes,
  replaceSvg,
  setLocked,
  showShapeTypes,
  updateShape,
  updateShapes,
} from "./edits/shapeEdits.ts";
import {
  backgroundImageConfig,
  backgroundImageFileName,
  duplicateTemplate,
  editBackgroundImage,
  insertTemplate,
  moveTemplate,
  planTemplateDuplicate,
  removeTemplate,
  updateTemplate,
} from "./edits/templateEdits.ts";

export const DocumentEditing = {
  addShape,
  showShapeTypes,
  deleteShapes,
  updateShape,
  updateShapes,
  commitText,
  moveShapes,
  replaceSvg,
  reorderShapes,
  setLocked,

  resetLocaleOverrides,
  clearLocaleOverrideField,

  screenshotImageFileName,
  fillImageFileName,
  shownPicture,
  pointShape,
  keepNewerPictures,
  setShapeImage,
  clearShapeImage,
  setFillImage,

  importCapacity,
  addImageShape,
  stageImport,
  importLocalized,
  screenshotsReplaced,

  planDuplicates,
  insertDuplicates,

  insertTemplate,
  updateTemplate,
  editBackgroundImage,
  backgroundImageConfig,
  backgroundImageFileName,
  removeTemplate,
  moveTemplate,
  planTemplateDuplicate,
  duplicateTemplate,
};
