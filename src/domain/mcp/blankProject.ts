import type { NewRowDefaults } from "../canvas/NewRowDefaults.ts";
import { RowEditing } from "../canvas/RowEditing.ts";
import { DEVICE_CATEGORIES } from "../deviceFrames/DeviceCategory.ts";
import { DeviceFrameCatalog } from "../deviceFrames/DeviceFrameCatalog.ts";
import { ProjectData } from "../document/ProjectData.ts";
import { ScreenshotSize } from "../document/rows/ScreenshotSize.ts";
import { BlankProjectRowDraft } from "../project/BlankProjectRowDraft.ts";
import type { MCPArguments } from "./MCPArguments.ts";
import { MCPToolError } from "./MCPToolError.ts";
import { deviceFrame, rowSize, templateCount } from "./rowArguments.ts";

const DEFAULT_SIZE_PRESET = "1242x2688";

/** A new project with the rows that an agent lays out, or one as the user's settings have it. */
export function blankProject(rows: readonly MCPArguments[], defaults: NewRowDefaults): ProjectData {
  if (rows.length === 0) return ProjectData.make([RowEditing.makeDefault(defaults)]);
  if (rows.length > BlankProjectRowDraft.MAX_ROWS) {
    const why = `expected at most ${BlankProjectRowDraft.MAX_ROWS} rows, got ${rows.length}`;
    throw MCPToolError.invalidArgument("rows", why);
  }
  const drafts = rows.map((row) => rowDraft(row, defaults));
  const data = ProjectData.make(BlankProjectRowDraft.rows(drafts));
  return rows.reduce((labelled, row, index) => {
    const label = row.string("label");
    return label === undefined
      ? labelled
      : RowEditing.setLabel(labelled, data.rows[index]!.id, label);
  }, data);
}

function rowDraft(row: MCPArguments, defaults: NewRowDefaults): BlankProjectRowDraft {
  const size = rowSize(row);
  const frame = deviceFrame(row);
  const askedCategory = row.oneOf("device_category", DEVICE_CATEGORIES);
  const category = askedCategory ?? defaults.deviceCategory;
  const count = templateCount(row) ?? defaults.templateCount;

  let draft = BlankProjectRowDraft.make(category, count);
  if (!category) {
    const sizePreset = defaults.size ? ScreenshotSize.tag(defaults.size) : DEFAULT_SIZE_PRESET;
    draft = { ...BlankProjectRowDraft.withNoDevice(draft), sizePreset };
  }
  if (frame) draft = BlankProjectRowDraft.withFrame(draft, frame);
  if (!size) return draft;

  const sizePreset = ScreenshotSize.tag(size);
  const suggested = BlankProjectRowDraft.withSizePreset(draft, sizePreset);
  const isAsAsked = frame
    ? DeviceFrameCatalog.frame(suggested.deviceFrameId)?.modelName === frame.modelName
    : !askedCategory || suggested.deviceCategory === askedCategory;
  return isAsAsked ? suggested : { ...draft, sizePreset };
}
