import type { JsonValue } from "#domain/core/json.ts";

/** The tools whose work may outlive their call. A job is of the kind of its tool. */
export const MCP_JOB_KINDS = [
  "preview_app_store_screenshot_sync",
  "apply_app_store_screenshot_sync",
  "upload_play_screenshots",
  "upload_app_store_creative_assets",
] as const;
export type MCPJobKind = (typeof MCP_JOB_KINDS)[number];

export const MCP_WORKING_PHASES = ["rendering", "comparing", "revalidating", "uploading"] as const;
export type MCPWorkingPhase = (typeof MCP_WORKING_PHASES)[number];

export const MCP_TERMINAL_PHASES = ["succeeded", "failed", "cancelled"] as const;
export type MCPTerminalPhase = (typeof MCP_TERMINAL_PHASES)[number];

export type MCPJobPhase = "queued" | MCPWorkingPhase | MCPTerminalPhase;

export const MCP_SET_STATES = [
  "pending",
  "in_progress",
  "succeeded",
  "already_applied",
  "failed",
  "not_attempted",
] as const;

/** How far one screenshot set of the store has come. */
export interface MCPJobSet {
  readonly setId: string;
  readonly state: (typeof MCP_SET_STATES)[number];
}

/** Long store work that an agent follows. Times are in milliseconds since 1970. */
export interface MCPJobState {
  readonly id: string;
  readonly kind: MCPJobKind;
  readonly createdAt: number;
  readonly startedAt?: number;
  readonly finishedAt?: number;
  readonly phase: MCPJobPhase;
  /** The phase changes only when the work has ended. */
  readonly cancelRequested: boolean;
  /** Whether anything in the store has changed. */
  readonly didMutate: boolean;
  readonly completedUnits: number;
  readonly totalUnits: number;
  readonly currentLabel?: string | undefined;
  /** The plan that the work follows. */
  readonly planId?: string;
  readonly sets: readonly MCPJobSet[];
  readonly errorMessage?: string | undefined;
  readonly result?: JsonValue;
}

export const MCPJobState = { isTerminal, elapsedMs };

function isTerminal(job: MCPJobState): boolean {
  return MCP_TERMINAL_PHASES.some((phase) => phase === job.phase);
}

function elapsedMs({ startedAt, finishedAt }: MCPJobState, now: number): number {
  return startedAt === undefined ? 0 : (finishedAt ?? now) - startedAt;
}
