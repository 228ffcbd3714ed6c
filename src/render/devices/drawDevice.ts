/**
 * Draws a device shape into its own box: as a picture of its 3D model, as a frame picture over the
 * screenshot, or drawn in code where the frame has neither or they aren't loaded.
 */
import type { Size } from "#domain/core/geometry.ts";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import type { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { drawPicture } from "../paint/drawPicture.ts";
import { transformScale } from "../paint/modelSpace.ts";
import { inset } from "../paint/rects.ts";
import type { RenderResources } from "../RenderResources.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";
import { drawScreenContent } from "./body.ts";
import { drawAlike } from "./drawAlike.ts";
import { drawProgrammatic } from "./drawProgrammatic.ts";
import { type DeviceView, modelRequestFor } from "./modelRequestFor.ts";
import { clipToShape } from "./primitives.ts";

type DeviceResources = Pick<RenderResources, "image" | "deviceFrame" | "deviceModel">;

/**
 * Paints from 0, 0 to the shape's width and height, so the caller has to move the context to the
 * shape first. Resources are looked up synchronously, and a missing one only changes what is
 * drawn. The default view takes its scale from the context's transform at the time of the call.
 */
export function drawDevice(
  context: DrawingContext,
  shape: CanvasShapeModel,
  resources: DeviceResources,
  defaultBodyColor: CodableColor = CanvasShapeModel.defaultDeviceBodyColor,
  view: DeviceView = { scale: transformScale(context), isExport: false },
): void {
  const size = { width: shape.width, height: shape.height };
  if (size.width <= 0 || size.height <= 0) return;
  const frame = CanvasShapeModelDevice.resolvedDeviceFrame(shape);
  const screenshot = shape.screenshotFileName
    ? resources.image(shape.screenshotFileName)
    : undefined;
  const bodyColor = CanvasShapeModelDevice.resolvedDeviceBodyColor(shape, defaultBodyColor);
  // Without a request the model lookup is skipped, and without a snapshot the drawing falls
  // through to the branches below.
  const modelRequest = modelRequestFor(shape, view);
  const snapshot = modelRequest && resources.deviceModel(modelRequest);

  context.save();
  if (snapshot) {
    drawPicture(context, snapshot, { x: 0, y: 0, ...size });
  } else if (frame?.imageName) {
    // A frame that names a picture stays in this branch even if the picture is missing; then the
    // screen is drawn alone.
    drawImageFrame(context, frame, size, screenshot, resources.deviceFrame(frame.imageName));
  } else {
    const isInvisible = shape.deviceCategory === "invisible";
    // The frame's fallback comes before the shape's own category. The invisible fields stay
    // neutral for other categories, and the camera can be hidden only where no catalog frame
    // applies.
    drawProgrammatic(context, {
      category: frame?.fallbackCategory ?? shape.deviceCategory ?? "iphone",
      bodyColor,
      size,
      screenshot,
      invisibleCornerRadius: isInvisible ? shape.borderRadius : 0,
      invisibleOutlineWidth: isInvisible ? Math.max(0, shape.outlineWidth ?? 0) : 0,
      invisibleOutlineColor: (isInvisible && shape.outlineColorData) || CodableColor.black,
      hideCameraCutout: !frame && shape.hideCameraCutout === true,
    });
  }
  context.restore();
}

/** The screenshot, and over it the frame's picture with its see-through screen. */
function drawImageFrame(
  context: DrawingContext,
  frame: DeviceFrame,
  size: Size,
  screenshot: LoadedImage | undefined,
  art: LoadedImage | undefined,
): void {
  // One pixel of the surface tucks the screenshot's edge under the frame's rim.
  const bleed = 1 / transformScale(context);
  // A negative inset grows the rectangle. At a scale of 2 the bleed is 0.5 units on each side,
  // which is one pixel.
  const screen = inset(DeviceFrameImageSpec.screenRect(frame.spec, size), -bleed);
  context.save();
  clipToShape(
    context,
    screen,
    DeviceFrameImageSpec.clipCornerRadii(frame.spec, size.height, bleed),
  );
  drawScreenContent(context, screenshot, screen);
  // Lifts the clip, which would otherwise cut the frame's picture down to the screen.
  context.restore();

  if (!art) return;
  const { width, height } = size;
  // The screenshot is drawn outside this callback, so the look needs only the frame and the size.
  // Whatever else the callback comes to depend on must join the look, or an outdated picture would
  // be shown.
  drawAlike(context, [frame.id, width, height], { x: 0, y: 0, ...size }, (target) => {
    if (frame.landscapeRotationDegrees === undefined) {
      drawPicture(target, art.source, { x: 0, y: 0, ...size });
      return;
    }
    target.save();
    target.translate(width / 2, height / 2);
    target.rotate((frame.landscapeRotationDegrees * Math.PI) / 180);
    // After the turn the upright picture covers the box.
    const turned = { width: height, height: width };
    // The origin is now the centre of the box. For a box of 276 by 135 the picture is placed at
    // -67.5, -138 with 135 by 276, and a turn by 270 degrees lays it exactly over the box.
    drawPicture(target, art.source, { x: -height / 2, y: -width / 2, ...turned });
    target.restore();
  });
}
