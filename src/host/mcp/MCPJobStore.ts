/*
 * Keeps the state of jobs in a registry and, under the same ids, the abort controllers of those
 * that can be asked to end. A job is registered first; its controller may be attached then, and
 * goes when the job finishes. Cancelling touches both, while a status query reads just the
 * registry.
 */
import { MCPJobRegistry } from "#domain/mcp/jobs/MCPJobRegistry.ts";
import type { MCPJobKind, MCPJobState, MCPTerminalPhase } from "#domain/mcp/jobs/MCPJobState.ts";
import { mcpSyncJobStatus } from "#domain/mcp/jobs/mcpSyncJobStatus.ts";
import { MCPResultEncoding } from "#domain/mcp/MCPResultEncoding.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";

type Change = (job: MCPJobState) => MCPJobState;

/** The jobs, and the means to ask those that run to end. */
export class MCPJobStore {
  readonly #registry = new MCPJobRegistry();
  readonly #tasks = new Map<string, AbortController>();

  register(kind: MCPJobKind, totalUnits: number, now = Date.now()): string {
    return this.#registry.register(kind, totalUnits, now);
  }

  job(id: string): MCPJobState | undefined {
    return this.#registry.job(id);
  }

  update(id: string, change: Change, now = Date.now()): void {
    this.#registry.update(id, now, change);
  }

  finish(id: string, phase: MCPTerminalPhase, change?: Change, now = Date.now()): void {
    this.#registry.finish(id, phase, now, change);
    this.#tasks.delete(id);
  }

  /** The controller is aborted when somebody cancels the job. */
  attach(task: AbortController, id: string): void {
    this.#tasks.set(id, task);
  }

  cancel(id: string): MCPJobState | undefined {
    // The request is recorded before the abort, whose listeners run at once and may look at the
    // job.
    const job = this.#registry.requestCancel(id);
    this.#tasks.get(id)?.abort();
    return job;
  }

  cancelAll(): void {
    // A job without an attached controller isn't reached here.
    for (const id of this.#tasks.keys()) this.cancel(id);
  }
}

export function jobStatusResult(store: MCPJobStore, jobId: string): MCPToolResult {
  const job = store.job(jobId);
  // An unknown id ends as a tool error.
  if (!job) throw MCPToolError.notFound(`Job ${jobId}`);
  return MCPResultEncoding.result(mcpSyncJobStatus(job, Date.now()));
}
