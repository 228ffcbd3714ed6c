import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DeviceChoice } from "../devices/DeviceMenu.tsx";
import { useEditor } from "./EditorContext.ts";

/** Puts a picked device into a shape; a generic one takes the proportions of the shape's picture. */
export function useDevicePick(): (
  shape: CanvasShapeModel,
  choice: DeviceChoice,
) => CanvasShapeModel {
  const { imageSize } = useEditor();
  return (shape, choice) => {
    if ("frame" in choice) return CanvasShapeModelDevice.selectingRealFrame(shape, choice.frame);
    const fileName = CanvasShapeModel.displayImageFileName(shape);
    const picture = fileName === undefined ? undefined : imageSize(fileName);
    return CanvasShapeModelDevice.selectingAbstractDevice(shape, choice.category, picture);
  };
}
