import type { Size } from "../core/geometry.ts";
import type { DeviceCategory } from "../deviceFrames/DeviceCategory.ts";

/** What the user's settings say about new rows. */
export interface NewRowDefaults {
  readonly size?: Size;
  readonly templateCount: number;
  /** Without one, new rows get no devices. */
  readonly deviceCategory?: DeviceCategory;
  readonly deviceFrameId?: string;
}

/** What holds for code that can't read the settings, and for settings that were never changed. */
export const NEW_ROW_DEFAULTS: NewRowDefaults & { readonly size: Size } = {
  size: { width: 1242, height: 2688 },
  templateCount: 3,
  deviceCategory: "iphone",
};
