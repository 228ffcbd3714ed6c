/*
 * Looks up a catalog by its `kind` and answers with an object that holds its lists under fixed
 * keys. Frames, SVG presets, locales and sizes come from built-in tables. Fonts depend on the
 * system and on a project, whose font files are read through the editor's loader if it is open
 * there, and otherwise through a loader made for the one call.
 */
import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";
import { DISPLAY_CATEGORIES } from "#domain/document/rows/DisplayCategory.ts";
import { ScreenshotSize } from "#domain/document/rows/ScreenshotSize.ts";
import { LOCALE_PRESETS } from "#domain/localization/codes/localePresets.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { mcpResult, type MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { createResourceLoader } from "#render/resources/ResourceLoader.ts";
import { SVG_PRESETS } from "../editor/svg/svgPresets.ts";
import { activeProjectId, findProject } from "./findProject.ts";
import { importedFamilies, sharedFamilies } from "./fontFamilies.ts";
import { inEditor } from "./mcpApp.ts";

type Catalog = Readonly<Record<string, unknown>>;

/**
 * An entry may return its catalog or a promise of it, since `listCatalog` awaits either; only the
 * fonts have something to load.
 */
const CATALOGS: Readonly<Record<string, (args: MCPArguments) => Catalog | Promise<Catalog>>> = {
  device_frames: (args) => ({ device_frames: deviceFrames(args) }),
  svg_presets: () => ({ svg_presets: SVG_PRESETS.map(({ id }) => ({ id, name: id })) }),
  fonts,
  locale_presets: () => ({
    locale_presets: LOCALE_PRESETS.map(({ code, label }) => ({ code, label })),
  }),
  screenshot_sizes: () => ({ screenshot_sizes: screenshotSizes() }),
};

/** The values that other tools accept. */
export async function listCatalog(args: MCPArguments): Promise<MCPToolResult> {
  const kind = args.requiredString("kind");
  return mcpResult(await CATALOGS[kind]!(args));
}

function deviceFrames(args: MCPArguments) {
  const category = args.oneOf("category", DEVICE_CATEGORIES);
  const size = args.screenshotSize("size");
  // Sizes are compared as tags such as `2007x2853`. Without a size `wanted` stays undefined, and
  // the filter lets every frame through.
  const wanted = size && ScreenshotSize.tag(size);
  // The filters run on the finished entries, so they compare the very values that the agent gets
  // to see. `orientation` is read from the frame itself, `screen_orientation` from its image spec.
  return DeviceFrameCatalog.allFrames
    .map((frame) => ({
      id: frame.id,
      model: frame.modelName,
      color: frame.colorName,
      orientation: orientation(frame.isLandscape),
      category: frame.fallbackCategory,
      is_3d: DeviceFrame.isModelBacked(frame),
      screen_orientation: orientation(DeviceFrameImageSpec.isScreenLandscape(frame.spec)),
      screenshot_size: DeviceFrameCatalog.suggestedSizePreset(frame.id),
    }))
    .filter((frame) => category === undefined || frame.category === category)
    .filter((frame) => wanted === undefined || frame.screenshot_size === wanted);
}

function orientation(isLandscape: boolean): "landscape" | "portrait" {
  return isLandscape ? "landscape" : "portrait";
}

function screenshotSizes() {
  // One entry for each size, not for each display: a display with three sizes gives three entries
  // that repeat its name and category.
  return DISPLAY_CATEGORIES.flatMap(({ name, deviceCategory, sizes }) =>
    sizes.map((size) => ({
      display: name,
      device_category: deviceCategory,
      size: ScreenshotSize.tag(size),
      label: size.subtitle,
    })),
  );
}

/** Upper case comes before lower case, on every system. */
async function fonts(args: MCPArguments): Promise<Catalog> {
  // A project that is named wins over the one in the editor. With neither, the system's fonts are
  // still listed.
  const projectId = args.optionalUUID("project_id") ?? activeProjectId();
  const imported = projectId === undefined ? [] : await projectFamilies(projectId);
  return { imported: imported.toSorted(), system: (await sharedFamilies()).toSorted() };
}

async function projectFamilies(projectId: string): Promise<readonly string[]> {
  // Throws if the project is neither open nor in the library. From here on the stored id is used,
  // which may differ in case from the agent's.
  const { id } = await findProject(projectId);
  const loader =
    inEditor(id)?.loader ?? createResourceLoader(id, () => host.listProjectResources(id));
  // The fonts of a project that isn't open stay out of the page: nothing draws with them.
  if (!inEditor(id)) loader.deactivate();
  // `importedFamilies` reads the registry at once, so the reload has to be finished first.
  await loader.reloadFonts();
  return importedFamilies(loader);
}
