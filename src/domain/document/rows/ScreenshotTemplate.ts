import { boolean, required, string, withDefault } from "#domain/core/JsonFields.ts";
import type { JsonCodec, RecordOf } from "#domain/core/JsonFields.ts";
import { storedRecord } from "#domain/core/storedRecord.ts";
import { newId } from "#domain/core/newId.ts";
import { BACKGROUND } from "../fills/BackgroundFields.ts";
import { CodableColor } from "../fills/CodableColor.ts";

const { backgroundColor, ...otherBackground } = BACKGROUND;

const TEMPLATE = storedRecord("ScreenshotTemplate", {
  id: required("id", string),
  backgroundColor,
  /** While false the row's background shows and the fields here only keep their values. */
  overrideBackground: withDefault("ob", boolean, false),
  ...otherBackground,
});

export interface ScreenshotTemplate extends RecordOf<typeof TEMPLATE.fields> {}

const { decode, encode }: JsonCodec<ScreenshotTemplate> = TEMPLATE;

export const ScreenshotTemplate = { make, decode, encode };

/** New screenshots get them in turn. */
export const TEMPLATE_COLORS: readonly CodableColor[] = [
  [0, 122, 255],
  [175, 82, 222],
  [255, 149, 0],
  [52, 199, 89],
  [255, 45, 85],
  [48, 176, 199],
].map(([red = 0, green = 0, blue = 0]) => CodableColor.make(red / 255, green / 255, blue / 255));

/** A new screenshot for a row that has `count` already. */
function make(count: number): ScreenshotTemplate {
  const backgroundColor = TEMPLATE_COLORS[count % TEMPLATE_COLORS.length]!;
  return TEMPLATE.make({ id: newId(), backgroundColor });
}
