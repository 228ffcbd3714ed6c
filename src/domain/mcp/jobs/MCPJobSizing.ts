import type { ASCUploadTarget } from "#domain/appStoreConnect/ASCUploadTarget.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";

/** Whether an agent waits for the end of a job, or follows it. "auto" decides by its size. */
export const MCP_JOB_MODES = ["auto", "sync", "async"] as const;
export type MCPJobMode = (typeof MCP_JOB_MODES)[number];

/** How much a call has to do, as far as that is known before it begins. */
export interface MCPJobEstimate {
  readonly units: number;
  readonly unitName: string;
  /** Whether the work is short enough to be waited for unasked. */
  readonly fitsSync: boolean;
  /** The most units that may be waited for at all. */
  readonly hardLimit: number;
}

/** Limits in units of estimated work. */
export const MCPJobSizing = {
  SYNC_PREVIEW_RENDER_LIMIT: 40,
  HARD_PREVIEW_RENDER_LIMIT: 400,
  /** An apply must keep both: its checks at the end of each set take long, too. */
  SYNC_APPLY_STEP_LIMIT: 12,
  SYNC_APPLY_SET_LIMIT: 2,
  HARD_APPLY_STEP_LIMIT: 200,
  SYNC_PLAY_UPLOAD_LIMIT: 12,
  HARD_PLAY_UPLOAD_LIMIT: 200,
  SYNC_CREATIVE_UPLOAD_LIMIT: 6,
  HARD_CREATIVE_UPLOAD_LIMIT: 200,
  resolveMode,
  decideMode,
  previewRenderCount,
};

function resolveMode(args: MCPArguments): MCPJobMode {
  const text = args.string("mode") || "auto";
  const mode = MCP_JOB_MODES.find((known) => known === text);
  if (!mode) throw MCPToolError.invalidArgument("mode", "expected auto, sync or async");
  return mode;
}

/** Who asked to wait expects the end in the answer: too large a job is refused, not left running. */
function decideMode(
  requested: MCPJobMode,
  { units, unitName, fitsSync, hardLimit }: MCPJobEstimate,
): "sync" | "async" {
  if (requested === "async") return "async";
  if (requested === "auto") return fitsSync ? "sync" : "async";
  if (units <= hardLimit) return "sync";
  const why = `an estimated ${units} ${unitName} exceeds the synchronous cap of ${hardLimit} — use mode "async" and poll get_sync_job_status`;
  throw MCPToolError.invalidArgument("mode", why);
}

function previewRenderCount(targets: readonly ASCUploadTarget[]): number {
  return targets.reduce(
    (sum, { templateCount, localizations }) => sum + templateCount * localizations.length,
    0,
  );
}
