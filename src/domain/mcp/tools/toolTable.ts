export interface ToolHints {
  readonly readOnlyHint: boolean;
  readonly destructiveHint?: boolean;
  readonly idempotentHint?: boolean;
  /** Whether the tool deals with the stores. */
  readonly openWorldHint: boolean;
}

export interface ToolEntry {
  readonly hints: ToolHints;
  /** Editing tools alone have one: a batch may hold them. */
  readonly undoStep?: string;
}

/** Every tool, in the order in which agents are shown them. */
export const TOOL_TABLE = {
  list_app_store_experiments: { hints: reads("openWorld") },
  prepare_app_store_experiment_treatment: { hints: writes("openWorld") },
  submit_app_store_experiment: { hints: writes("idempotent", "openWorld") },
  start_app_store_experiment: { hints: writes("idempotent", "openWorld") },
  upload_app_store_creative_assets: { hints: writes("destructive", "idempotent", "openWorld") },
  preview_app_store_screenshot_sync: { hints: reads("openWorld") },
  apply_app_store_screenshot_sync: { hints: writes("destructive", "idempotent", "openWorld") },
  list_templates: { hints: reads() },
  list_projects: { hints: reads() },
  get_project: { hints: reads() },
  create_project: { hints: writes() },
  rename_project: { hints: writes("destructive", "idempotent") },
  delete_project: { hints: writes("destructive") },
  switch_project: { hints: writes("idempotent") },
  add_row: { hints: writes(), undoStep: "Add Row" },
  update_row: { hints: writes("destructive", "idempotent"), undoStep: "Update Row" },
  move_row: { hints: writes("destructive"), undoStep: "Move Row" },
  delete_row: { hints: writes("destructive"), undoStep: "Delete Row" },
  add_template: { hints: writes(), undoStep: "Add Screenshot" },
  remove_template: { hints: writes("destructive"), undoStep: "Remove Screenshot" },
  add_shape: { hints: writes(), undoStep: "Add Shape" },
  update_shape: { hints: writes("destructive", "idempotent"), undoStep: "Edit Shape" },
  delete_shape: { hints: writes("destructive"), undoStep: "Delete Shape" },
  import_screenshots: { hints: writes("destructive"), undoStep: "Import Screenshots" },
  add_locale: { hints: writes(), undoStep: "Add Language" },
  remove_locale: { hints: writes("destructive"), undoStep: "Remove Language" },
  set_translation: { hints: writes("destructive", "idempotent"), undoStep: "Edit Translation" },
  export_project: { hints: writes() },
  render_preview: { hints: reads() },
  batch: { hints: writes("destructive") },
  set_translations: { hints: writes("destructive", "idempotent") },
  list_catalog: { hints: reads() },
  undo: { hints: writes("destructive") },
  redo: { hints: writes("destructive") },
  update_template: {
    hints: writes("destructive", "idempotent"),
    undoStep: "Edit Screenshot Background",
  },
  duplicate_shape: { hints: writes(), undoStep: "Duplicate Shape" },
  duplicate_row: { hints: writes(), undoStep: "Duplicate Row" },
  duplicate_template: { hints: writes(), undoStep: "Duplicate Screenshot" },
  move_template: { hints: writes("destructive"), undoStep: "Move Screenshot" },
  replace_image: { hints: writes("destructive"), undoStep: "Assign Screenshot" },
  set_all_devices: { hints: writes("destructive", "idempotent"), undoStep: "Change All Devices" },
  arrange_shapes: { hints: writes("destructive", "idempotent"), undoStep: "Arrange Shapes" },
  set_base_locale: { hints: writes("destructive", "idempotent"), undoStep: "Set Base Language" },
  set_locale_layout: {
    hints: writes("destructive", "idempotent"),
    undoStep: "Edit Language Layout",
  },
  get_sync_job_status: { hints: reads() },
  cancel_sync_job: { hints: writes("idempotent", "openWorld") },
  link_project_stores: { hints: writes("idempotent") },
  preview_play_upload: { hints: reads("openWorld") },
  upload_play_screenshots: { hints: writes("destructive", "idempotent", "openWorld") },
  list_app_store_apps: { hints: reads("openWorld") },
  get_app_store_metadata: { hints: reads("openWorld") },
  update_app_store_metadata: { hints: writes("destructive", "idempotent", "openWorld") },
  update_app_store_description: { hints: writes("destructive", "idempotent", "openWorld") },
} satisfies Record<string, ToolEntry>;

export type MCPToolName = keyof typeof TOOL_TABLE;
/** The tools that are one edit of a document each. */
export type MCPEditingToolName = {
  [Name in MCPToolName]: (typeof TOOL_TABLE)[Name] extends { undoStep: string } ? Name : never;
}[MCPToolName];

function reads(...traits: readonly "openWorld"[]): ToolHints {
  return { readOnlyHint: true, openWorldHint: traits.includes("openWorld") };
}

function writes(...traits: readonly ("destructive" | "idempotent" | "openWorld")[]): ToolHints {
  return {
    readOnlyHint: false,
    destructiveHint: traits.includes("destructive"),
    idempotentHint: traits.includes("idempotent"),
    openWorldHint: traits.includes("openWorld"),
  };
}
