/** How agents hand over a file that the application can't read where it lies. */
export const MCP_FILE_STAGING_HINT =
  "If the app cannot read your file, POST its raw bytes to " +
  "/files/<file-name> on this server (same Authorization " +
  "header as MCP), then pass the returned path to the tool.";

export const deviceCategoryNote =
  "a generic frame, not the list of supported devices — specific models " +
  "(iPhone Duo, iPhone 17 Pro, Pixel, …) are chosen with device_frame_id";

export const deviceFrameIdNote =
  "list_catalog kind device_frames lists them; pass " +
  "size to get the frames built for a screenshot size";

/** What an agent is told when it connects. */
export const MCP_INSTRUCTIONS = [
  "To replace one screenshot column, call replace_image with its device or image " +
    "shape_id (batch supports it too). import_screenshots refills a whole row. " +
    MCP_FILE_STAGING_HINT,
  "export_project without folder_path returns download_urls. GET " +
    "them with the same Authorization header as MCP. Uploads and " +
    "downloadable exports are cleared when the server restarts.",
  "Controls the Zentarro app: create App Store / Google Play " +
    "screenshot projects, edit rows and shapes, import screenshots " +
    "into device frames, translate texts, render previews, and " +
    "export final images. Call list_projects first to discover ids.",
  "Reading, rendering and exporting tools take an explicit project_id and act " +
    "on that project whether or not the app window has it open. Editing tools " +
    "take project_id too — always pass it: without it they act on the project " +
    "the app has open. Edits to the open project are undoable steps in the app " +
    "(undo / redo tools too); edits to any other project are saved directly.",
  "Work in few calls: batch applies many edits at once (one undo step, " +
    'all-or-nothing, "$N" in an id argument refers to operation N\'s new ' +
    "row or shape), set_translations sets many translations at once, and " +
    "add_shape accepts every styling field. list_catalog lists valid " +
    "device_frame_id, svg_preset, font_name, locale and screenshot-size " +
    "values instead of guessing. Check your work with render_preview.",
].join("\n\n");
