/** The user's settings: read anywhere at once, stored at every change. */
import { createStore } from "zustand/vanilla";
import { type NewRowDefaults, NEW_ROW_DEFAULTS } from "#domain/canvas/NewRowDefaults.ts";
import { DEVICE_CATEGORIES, type DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { parseSizeString } from "#domain/document/rows/ScreenshotSize.ts";
import { AppLanguage } from "#shared/AppLanguage.ts";
import { readPreference, writePreference } from "../lib/preferences.ts";
import { ZoomLevel } from "./ZoomLevel.ts";

export interface AppSettings {
  /** Empty for the system's language. Takes effect at the next start. */
  readonly appLanguageOverride: string;
  readonly appearance: "auto" | "light" | "dark";
  /** "WxH" in pixels. */
  readonly defaultScreenshotSize: string;
  /** Empty for rows without devices. */
  readonly defaultDeviceCategory: DeviceCategory | "";
  /** Empty for the generic device of the category. */
  readonly defaultDeviceFrameId: string;
  readonly defaultTemplateCount: number;
  readonly confirmBeforeDeleting: boolean;
  readonly projectSortOrder: "creation" | "alphabetical";
  /** Selected shapes are edited in the inspector sidebar. */
  readonly selectionInspector: boolean;
  readonly defaultZoomLevel: number;
  readonly exportFormat: "png" | "jpeg";
  readonly exportNamingScheme: "standard" | "fastlane";
  /** The suffix as typed; cleaned where it is used. */
  readonly exportCustomSuffix: string;
  readonly openExportFolderOnSuccess: boolean;
}

interface Field<Value> {
  readonly initial: Value;
  readonly accepts: (value: unknown) => boolean;
}

const isBoolean = (value: unknown) => typeof value === "boolean";
const isText = (value: unknown) => typeof value === "string";
const oneOf = (values: readonly unknown[]) => (value: unknown) => values.includes(value);

const FIELDS: { readonly [Name in keyof AppSettings]: Field<AppSettings[Name]> } = {
  appLanguageOverride: { initial: "", accepts: oneOf(["", ...AppLanguage.available]) },
  appearance: { initial: "auto", accepts: oneOf(["auto", "light", "dark"]) },
  defaultScreenshotSize: {
    initial: "1242x2688",
    accepts: (value) => typeof value === "string" && parseSizeString(value) !== undefined,
  },
  defaultDeviceCategory: { initial: "iphone", accepts: oneOf(["", ...DEVICE_CATEGORIES]) },
  defaultDeviceFrameId: {
    initial: "",
    accepts: (value) =>
      value === "" || (typeof value === "string" && DeviceFrameCatalog.frame(value) !== undefined),
  },
  defaultTemplateCount: {
    initial: NEW_ROW_DEFAULTS.templateCount,
    accepts: (value) => Number.isInteger(value) && Number(value) >= 1 && Number(value) <= 10,
  },
  confirmBeforeDeleting: { initial: true, accepts: isBoolean },
  projectSortOrder: { initial: "creation", accepts: oneOf(["creation", "alphabetical"]) },
  selectionInspector: { initial: false, accepts: isBoolean },
  defaultZoomLevel: { initial: 1, accepts: oneOf(ZoomLevel.PRESETS) },
  exportFormat: { initial: "png", accepts: oneOf(["png", "jpeg"]) },
  exportNamingScheme: { initial: "standard", accepts: oneOf(["standard", "fastlane"]) },
  exportCustomSuffix: { initial: "", accepts: isText },
  openExportFolderOnSuccess: { initial: true, accepts: isBoolean },
};

const KEY = "settings";

export const appSettings = createStore<AppSettings>(() => restored(readPreference(KEY)));
appSettings.subscribe((settings) => writePreference(KEY, settings));

/** Takes each stored field that still holds one of its values, and the default of the others. */
function restored(stored: unknown): AppSettings {
  const record = (typeof stored === "object" && stored !== null ? stored : {}) as AppSettings;
  const fields = Object.entries(FIELDS).map(([name, { initial, accepts }]) => {
    const value = record[name as keyof AppSettings];
    return [name, accepts(value) ? value : initial];
  });
  return Object.fromEntries(fields) as AppSettings;
}

/** What the settings say about a new row. */
export function newRowDefaults(): NewRowDefaults {
  const settings = appSettings.getState();
  return {
    size: parseSizeString(settings.defaultScreenshotSize),
    templateCount: settings.defaultTemplateCount,
    deviceCategory: settings.defaultDeviceCategory || undefined,
    deviceFrameId: settings.defaultDeviceFrameId || undefined,
  };
}
