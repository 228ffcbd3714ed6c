/*
 * Lets the user choose the device that new rows start with, and keeps the choice as two settings:
 * a category and the id of a specific frame. An empty string in either means none, and a known
 * frame takes precedence over the category in what is shown.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { defaultDeviceSummary, DevicePicker } from "../devices/DevicePicker.tsx";

/** The device on the screenshots of a new row. */
export function DefaultDevicePicker(): ReactElement {
  const categoryOrNone = useStore(appSettings, (settings) => settings.defaultDeviceCategory);
  const frameId = useStore(appSettings, (settings) => settings.defaultDeviceFrameId);
  // The setting stores "" for no device, while the picker is given undefined.
  const category = categoryOrNone || undefined;
  const frame = DeviceFrameCatalog.frame(frameId);
  // An id for which the catalog gives no frame falls back to the summary of the category.
  const summary = frame
    ? { symbol: DeviceFrame.icon(frame), label: DeviceFrame.label(frame) }
    : defaultDeviceSummary(category, undefined);
  return (
    <DevicePicker
      {...summary}
      title={t("Default device frame")}
      placement="below"
      align="end"
      selectedCategory={category}
      selectedFrameId={frame?.id}
      onNone={() => appSettings.setState({ defaultDeviceCategory: "", defaultDeviceFrameId: "" })}
      onPick={(choice) =>
        appSettings.setState(
          "frame" in choice
            ? {
                defaultDeviceCategory: choice.frame.fallbackCategory,
                defaultDeviceFrameId: choice.frame.id,
              }
            : { defaultDeviceCategory: choice.category, defaultDeviceFrameId: "" },
        )
      }
    />
  );
}
