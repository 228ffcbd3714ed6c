import type { MCPJobSet, MCPTerminalPhase, MCPWorkingPhase } from "./MCPJobState.ts";

/** What the page tells of a job while it works on it. */
export interface MCPJobProgress {
  readonly completed: number;
  readonly total: number;
  /** What is being done; without one the last is forgotten. */
  readonly label?: string | undefined;
  readonly phase: MCPWorkingPhase;
  readonly planId?: string | undefined;
  readonly sets?: readonly MCPJobSet[] | undefined;
  readonly didMutate?: boolean | undefined;
}

/** How a job ended. */
export interface MCPJobOutcome {
  readonly phase: MCPTerminalPhase;
  /** Any tree of JSON values. */
  readonly result?: unknown;
  readonly error?: string | undefined;
  readonly didMutate?: boolean | undefined;
}
