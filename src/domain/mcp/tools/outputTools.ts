import { DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { Schema } from "../Schema.ts";

/** What other tools accept, pictures of the current design, and exports. */
export const outputTools = {
  list_catalog: {
    description:
      "List the values other tools accept: device_frames (ids for device_frame_id, with " +
      "model, category, color, orientation, screen orientation and the screenshot size " +
      "each is built for — e.g. iPhone Duo inner display 2007x2853, closed 1398x2034), " +
      "svg_presets (names for svg_preset), fonts (families usable as font_name in a " +
      "project, including its imported fonts), locale_presets (locale codes and labels " +
      "for add_locale), screenshot_sizes (App Store / Play sizes for add_row's size).",
    inputSchema: Schema.object(
      {
        kind: Schema.string("What to list", [
          "device_frames",
          "svg_presets",
          "fonts",
          "locale_presets",
          "screenshot_sizes",
        ]),
        project_id: Schema.string(
          "For fonts: the project whose imported fonts to include (default: the open project)",
        ),
        category: Schema.string("For device_frames: only this device category", DEVICE_CATEGORIES),
        size: Schema.string(
          "For device_frames: only frames built for this " +
            'screenshot size, like "2007x2853" (orientation matters)',
        ),
      },
      ["kind"],
    ),
  },

  render_preview: {
    description:
      "Render a row (or a single column) as a downscaled " +
      "PNG image so you can see the current design.",
    inputSchema: Schema.object(
      {
        project_id: Schema.string("Project UUID that owns the row — from list_projects"),
        row_id: Schema.string("Row UUID"),
        template_index: Schema.integer("Render only this column (default: whole row)"),
        locale: Schema.string("Locale to render (default: active locale)"),
        max_dimension: Schema.integer("Longest output side in pixels, 100-1200 (default 700)"),
      },
      ["project_id", "row_id"],
    ),
  },

  export_project: {
    description:
      "Export a project's screenshots as PNG/JPEG files and return file paths and " +
      "download_urls. Omit folder_path to export to a temporary folder served by this " +
      "server; GET each download URL with the same Authorization header as MCP. A " +
      "caller-chosen folder_path returns no download URLs. Temporary files last until " +
      "the server restarts. unrenderable lists resources that composited to blank areas.",
    inputSchema: Schema.object(
      {
        project_id: Schema.string("Project UUID to export — from list_projects"),
        folder_path: Schema.string(
          "Destination folder (omit to get downloadable temporary exports)",
        ),
        format: Schema.string("Image format (default png)", ["png", "jpeg"]),
        locale: Schema.string("Export only this locale code (default: all locales)"),
        naming: Schema.string(
          "File layout: standard (default) or fastlane — " +
            "deliver-style <App Store locale>/<NN>_<row>.png",
          ["standard", "fastlane"],
        ),
        row_ids: Schema.array(Schema.string("Row UUID"), "Export only these rows (default: all)"),
        file_suffix: Schema.string('Appended to every file name, e.g. "_v2"'),
        layout: Schema.string(
          "screenshots (default): one image per column; continuous: one " +
            "stitched image per row and locale (not with fastlane naming)",
          ["screenshots", "continuous"],
        ),
      },
      ["project_id"],
    ),
  },
};
