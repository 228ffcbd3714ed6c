/*
 * Works out what one screenshot needs, without loading or drawing anything. A fresh set of
 * requests is passed through the helpers, which add to it in place: first the background's
 * picture, then whatever each visible shape calls for. The background and the shapes are found
 * through the same `ScreenshotRow` calls that the drawing uses; if the two sides came to differ,
 * the drawing would look for things that nobody had requested.
 */
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import type { BackgroundImageSource } from "#domain/document/fills/BackgroundImageConfig.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { type DeviceView, modelRequestFor } from "../devices/modelRequestFor.ts";
import { emptyRequests } from "../resources/ResourceRequests.ts";
import type { ResourceRequests } from "../resources/ResourceRequests.ts";
import { textFonts } from "../text/textFonts.ts";
import type { TemplateRenderInput } from "./TemplateRenderInput.ts";

/** All that `drawTemplate` will look up when it is called with the same. */
export function collectTemplateResources(
  { row, index, localeCode }: TemplateRenderInput,
  scale: number,
  isExport = false,
): ResourceRequests {
  const requests = emptyRequests();
  const background = Fill.ofBackground(ScreenshotRow.backgroundFill(row, index).fill);
  // The language matters here, since a background may have a picture for each one. The fills of
  // shapes are looked up without it.
  addPicture(requests, Fill.picture(background, localeCode));
  for (const shape of ScreenshotRow.visibleShapes(row, index)) {
    addShape(requests, shape, { scale, isExport });
  }
  return requests;
}

function addShape(requests: ResourceRequests, shape: CanvasShapeModel, view: DeviceView): void {
  if (shape.type === "image" && shape.imageFileName) requests.images.add(shape.imageFileName);
  if (shape.type === "svg" && shape.svgContent) requests.svgs.add(shape.svgContent);
  if (shape.type === "text") addTextFonts(requests, shape);
  if (shape.type === "device") addDevice(requests, shape, view);
  // This is apart from the checks above because a shape can need a picture for its fill whatever
  // else its type asks for.
  if (CanvasShapeModel.typeSupportsFillImage(shape.type)) {
    addPicture(requests, Fill.picture(Fill.ofShape(shape)));
  }
}

function addDevice(requests: ResourceRequests, shape: CanvasShapeModel, view: DeviceView): void {
  if (shape.screenshotFileName) requests.images.add(shape.screenshotFileName);
  const frame = CanvasShapeModelDevice.resolvedDeviceFrame(shape);
  if (frame?.imageName) requests.deviceFrames.add(frame.imageName);
  // Scale and export mode have a say only in this request; the screenshot and the frame are asked
  // for regardless of them.
  const modelRequest = modelRequestFor(shape, view);
  if (modelRequest) requests.deviceModels.add(modelRequest);
}

function addPicture(
  requests: ResourceRequests,
  { fileName, svgContent }: BackgroundImageSource,
): void {
  // A file name wins over SVG content, and a source with neither adds nothing.
  if (fileName) requests.images.add(fileName);
  else if (svgContent) requests.svgs.add(svgContent);
}

/** Every font is asked for with all the characters that it will set. */
export function addTextFonts(requests: ResourceRequests, shape: CanvasShapeModel): void {
  for (const { font, text, fontName } of textFonts(shape)) {
    // Appended, as several texts may share a font: "Hi" and then "you" give "Hiyou". Overwriting
    // would lose the characters of the earlier text. Repeated characters are kept.
    requests.fonts.set(font, (requests.fonts.get(font) ?? "") + text);
    if (fontName) requests.fontNames.add(fontName);
  }
}
