/*
 * Renders the inspector section for a row's default device, which is stored as a category, a frame
 * id or both. The frame is looked up from the row on each render, and the rows below the picker
 * depend on it: frame colors and orientation need a frame, while the body color is offered only
 * for a category without one. Picks go to the store, and the changed row comes back as a prop.
 */
import type { ReactElement } from "react";
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { defaultDeviceSummary, DevicePicker } from "#page/features/devices/DevicePicker.tsx";
import { FrameColorPicker } from "#page/features/devices/FrameColorPicker.tsx";
import { OrientationPicker } from "#page/features/devices/OrientationPicker.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Row } from "#page/ui/controls/layout.tsx";
import { useEditor } from "../EditorContext.ts";
import { ColorWell } from "../properties/ColorWell.tsx";
import { InspectorSection } from "./InspectorSection.tsx";

/** The device that new screenshots of a row get. */
export function DefaultDeviceSection({ row }: { readonly row: ScreenshotRow }): ReactElement {
  const { setDefaultDevice, setDefaultDeviceBodyColor } = useEditor().store.getState();
  const category = row.defaultDeviceCategory;
  // Can be undefined, and then the section relies on the category alone.
  const frame = DeviceFrameCatalog.frame(row.defaultDeviceFrameId);
  // The same device turned the other way. Where there is none, the orientation row is left out.
  const turned = frame && DeviceFrameCatalog.toggledOrientation(frame.id);
  // Category and frame id are both taken from the picked frame, so the two can't disagree. The
  // device, color and orientation pickers all go through here; choosing an abstract device passes
  // a category alone, and choosing none passes neither.
  const pickFrame = (picked: DeviceFrame) =>
    setDefaultDevice(row.id, picked.fallbackCategory, picked.id);
  return (
    <InspectorSection id="device" title={t("Device")}>
      <Row trailing label={t("Default device frame")}>
        <DevicePicker
          {...defaultDeviceSummary(category, frame)}
          title={currentDevice(category, frame)}
          menuLabel={t("Default device frame")}
          placement="below"
          align="end"
          selectedCategory={category}
          selectedFrameId={frame?.id}
          preferredFrames
          onNone={() => setDefaultDevice(row.id)}
          onPick={(choice) =>
            "frame" in choice ? pickFrame(choice.frame) : setDefaultDevice(row.id, choice.category)
          }
        />
      </Row>
      {frame && (
        <FrameColorPicker frame={frame} placement="below" onPick={pickFrame}>
          {(label, picker) => (
            <Row trailing label={label}>
              {picker}
            </Row>
          )}
        </FrameColorPicker>
      )}
      {frame && turned && (
        <Row trailing label={t("Orientation")}>
          <OrientationPicker
            landscape={frame.isLandscape}
            onChange={(landscape) => {
              // The turned frame is always the opposite of the current one. Without this check,
              // choosing landscape on a landscape frame would switch it to portrait.
              if (landscape !== frame.isLandscape) pickFrame(turned);
            }}
          />
        </Row>
      )}
      {!frame && category && category !== "invisible" && (
        <Row trailing label={t("Default color")}>
          <ColorWell
            label={t("Default color")}
            color={row.defaultDeviceBodyColorData}
            onChange={(color) => setDefaultDeviceBodyColor(row.id, color, true)}
          />
        </Row>
      )}
    </InspectorSection>
  );
}

/**
 * The frame is asked first because a picked frame is stored with a category too; the other way
 * round, the text would name just the abstract device.
 */
function currentDevice(
  category: DeviceCategory | undefined,
  frame: DeviceFrame | undefined,
): string {
  if (frame) return t("Current default device frame: %@", DeviceFrame.label(frame));
  if (category) {
    return t("Current default abstract device: %@", t(DeviceCategory.label(category)));
  }
  return t("No default device");
}
