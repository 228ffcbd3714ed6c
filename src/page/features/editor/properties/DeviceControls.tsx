/** Which device a shape shows, and how it is dressed. */
import type { ReactElement } from "react";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DeviceChoice } from "#page/features/devices/DeviceMenu.tsx";
import { DevicePicker } from "#page/features/devices/DevicePicker.tsx";
import { FrameColorPicker } from "#page/features/devices/FrameColorPicker.tsx";
import { OrientationPicker } from "#page/features/devices/OrientationPicker.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Section, Separator } from "#page/ui/controls/layout.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { useDevicePick } from "../useDevicePick.ts";
import { ColorWell } from "./ColorWell.tsx";
import { ReplaceImageButton } from "./ImageControls.tsx";
import type { ShapeUpdate } from "./ShapeUpdate.ts";

function usePick(update: ShapeUpdate): (choice: DeviceChoice) => void {
  const pick = useDevicePick();
  return (choice) => update((shape) => pick(shape, choice));
}

interface DeviceSectionProps {
  readonly row: ScreenshotRow;
  readonly shape: CanvasShapeModel;
  readonly update: ShapeUpdate;
}

export function DeviceSection({ row, shape, update }: DeviceSectionProps): ReactElement {
  const frame = CanvasShapeModelDevice.resolvedDeviceFrame(shape);
  const turned = frame && DeviceFrameCatalog.toggledOrientation(frame.id);
  const pick = usePick(update);
  return (
    <>
      <Section>
        <ShapeDevicePicker shape={shape} frame={frame} onPick={pick} />
        {frame && (
          <FrameColorPicker frame={frame} onPick={(colored) => pick({ frame: colored })}>
            {(_, picker) => (
              <>
                <Separator />
                {picker}
              </>
            )}
          </FrameColorPicker>
        )}
        {CanvasShapeModelDevice.supportsBodyColor(shape) && (
          <>
            <Separator />
            <BodyColor row={row} shape={shape} update={update} />
          </>
        )}
        {frame && turned && (
          <>
            <Separator />
            <OrientationPicker
              landscape={frame.isLandscape}
              onChange={(landscape) => {
                if (landscape !== frame.isLandscape) pick({ frame: turned });
              }}
            />
          </>
        )}
        {shape.screenshotFileName && (
          <>
            <Separator />
            <ReplaceImageButton rowId={row.id} shapeId={shape.id} title={t("Replace Image")} />
          </>
        )}
      </Section>
      {CanvasShapeModelDevice.supportsCameraCutoutToggle(shape) && (
        <Section>
          <Switch
            label={t("Camera")}
            title={t("Show camera cutout on the abstract Android frame")}
            checked={shape.hideCameraCutout !== true}
            onChange={(isShown) => update((device) => ({ ...device, hideCameraCutout: !isShown }))}
          />
        </Section>
      )}
    </>
  );
}

interface ShapeDevicePickerProps {
  readonly shape: CanvasShapeModel;
  readonly frame: DeviceFrame | undefined;
  readonly onPick: (choice: DeviceChoice) => void;
}

function ShapeDevicePicker({ shape, frame, onPick }: ShapeDevicePickerProps): ReactElement {
  const category = shape.deviceCategory ?? "iphone";
  const generic = t(DeviceCategory.label(category));
  return (
    <DevicePicker
      preferredFrames
      symbol={frame ? DeviceFrame.icon(frame) : DeviceCategory.icon(category)}
      label={frame?.modelName ?? generic}
      title={
        frame
          ? t("Current device frame: %@", DeviceFrame.label(frame))
          : t("Current abstract device: %@", generic)
      }
      selectedCategory={category}
      selectedFrameId={shape.deviceFrameId}
      onPick={onPick}
    />
  );
}

function BodyColor({ row, shape, update }: DeviceSectionProps): ReactElement {
  return (
    <>
      <ColorWell
        label={t("Device color")}
        color={CanvasShapeModelDevice.resolvedDeviceBodyColor(
          shape,
          row.defaultDeviceBodyColorData,
        )}
        onChange={(deviceBodyColorData) =>
          update((device) => ({ ...device, deviceBodyColorData }), true)
        }
      />
      {shape.deviceBodyColorData && (
        <IconButton
          label={t("Reset to default color")}
          icon="reset"
          onClick={() => update((device) => ({ ...device, deviceBodyColorData: undefined }))}
        />
      )}
    </>
  );
}

/** Gives every selected device the same device. */
export function MultiDeviceSection({ update }: { readonly update: ShapeUpdate }): ReactElement {
  const pick = usePick(update);
  return (
    <Section>
      <DevicePicker
        symbol="iphone"
        label={t("Change Device")}
        title={t("Change Device")}
        onPick={pick}
      />
    </Section>
  );
}
