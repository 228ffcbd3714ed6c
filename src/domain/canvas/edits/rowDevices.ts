/** Edits of all the devices of a row at once. Locked and hidden devices are left alone. */
import type { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { holdOverriddenGeometry } from "#domain/localization/overrides/holdOverriddenGeometry.ts";
import { takingBack } from "#domain/localization/overrides/takingBack.ts";
import { writeAllOverrides } from "#domain/localization/overrides/overrideWrites.ts";
import { withLocaleState, withRow } from "./editRow.ts";
import { type CenterAxis, ShapeArrange } from "../ShapeArrange.ts";

export function movableDevices(row: ScreenshotRow): CanvasShapeModel[] {
  return ScreenshotRow.activeShapes(row).filter(
    (shape) => shape.type === "device" && !shape.isLocked,
  );
}

/** Centres the devices as they stand in the language being viewed. */
export function centerAllDevices(data: ProjectData, rowId: string, axis: CenterAxis): ProjectData {
  const row = ProjectData.row(data, rowId);
  const ids = new Set(row && movableDevices(row).map((device) => device.id));
  return ShapeArrange.center(data, rowId, ids, axis);
}

/** Changes the stored devices, and so every language. */
export function changeAllDevices(
  data: ProjectData,
  rowId: string,
  mutate: (device: CanvasShapeModel) => CanvasShapeModel,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row) return data;
  const devices = movableDevices(row);
  const shapes = row.shapes.map((shape) => (devices.includes(shape) ? mutate(shape) : shape));
  const state = ProjectData.resolvedLocaleState(data);
  const held = holdOverriddenGeometry(state, row.shapes, shapes);
  return withLocaleState(withRow(data, { ...row, shapes }), state, held);
}

/** Takes the screenshots out of the devices, in every language. */
export function clearAllDeviceImages(data: ProjectData, rowId: string): ProjectData {
  const row = ProjectData.row(data, rowId);
  const devices = row ? movableDevices(row) : [];
  if (devices.length === 0) return data;

  const before = ProjectData.resolvedLocaleState(data);
  const state = writeAllOverrides(before, (entries) => {
    for (const device of devices) {
      entries.write(device, takingBack(device, entries.of(device), "image"));
    }
  });
  const cleared = changeAllDevices(data, rowId, (device) =>
    CanvasShapeModel.withDisplayImageFileName(device, undefined),
  );
  return withLocaleState(cleared, before, state);
}

/** What new screenshots get; the devices already there stay. */
export function setDefaultDevice(
  data: ProjectData,
  rowId: string,
  category?: DeviceCategory,
  frameId?: string,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row) return data;
  if (row.defaultDeviceCategory === category && row.defaultDeviceFrameId === frameId) return data;
  return withRow(data, { ...row, defaultDeviceCategory: category, defaultDeviceFrameId: frameId });
}

/**
 * Older documents stored the default colour on each device, so a device that holds the old default
 * follows the new one, locked or not.
 */
export function setDefaultDeviceBodyColor(
  data: ProjectData,
  rowId: string,
  color: CodableColor,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row || CodableColor.equals(row.defaultDeviceBodyColorData, color)) return data;
  const holdsDefault = (shape: CanvasShapeModel) =>
    shape.type === "device" &&
    shape.deviceBodyColorData !== undefined &&
    CodableColor.equals(shape.deviceBodyColorData, row.defaultDeviceBodyColorData);
  const shapes = row.shapes.map((shape) =>
    holdsDefault(shape) ? { ...shape, deviceBodyColorData: undefined } : shape,
  );
  return withRow(data, { ...row, defaultDeviceBodyColorData: color, shapes });
}
