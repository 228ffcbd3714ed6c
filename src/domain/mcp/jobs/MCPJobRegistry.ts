import { newId } from "#domain/core/newId.ts";
import { type MCPJobKind, MCPJobState, type MCPTerminalPhase } from "./MCPJobState.ts";

type Change = (job: MCPJobState) => MCPJobState;

/** A sync plan lives as long: no result outlives the plan that it belongs to. */
export const RESULT_LIFETIME_MS = 15 * 60_000;
/** The most jobs that are remembered; those that still run may exceed it. */
export const CAPACITY = 32;

/**
 * The jobs of this run. A finished job never changes again, whatever is still reported of it. It can
 * be read until a new job finds it old, or the table too long.
 */
export class MCPJobRegistry {
  readonly #jobs = new Map<string, MCPJobState>();

  register(kind: MCPJobKind, totalUnits: number, now: number, id = `job_${newId()}`): string {
    this.purge(now);
    this.#jobs.set(id, {
      id,
      kind,
      createdAt: now,
      phase: "queued",
      cancelRequested: false,
      didMutate: false,
      completedUnits: 0,
      totalUnits,
      sets: [],
    });
    return id;
  }

  job(id: string): MCPJobState | undefined {
    return this.#jobs.get(id);
  }

  update(id: string, now: number, change: Change): void {
    const job = this.#running(id);
    if (job) this.#jobs.set(id, change({ ...job, startedAt: job.startedAt ?? now }));
  }

  /** Work that stopped short of its last unit has failed, whatever it says. */
  finish(id: string, phase: MCPTerminalPhase, now: number, change: Change = (job) => job): void {
    this.update(id, now, (running) => {
      const job = change(running);
      const { completedUnits: completed, totalUnits: total } = job;
      const isShort = phase === "succeeded" && completed < total;
      const shortMessage = `Finished ${completed} of ${total} steps. Check each set's state — some did not complete.`;
      return {
        ...job,
        phase: isShort ? "failed" : phase,
        errorMessage: job.errorMessage ?? (isShort ? shortMessage : undefined),
        finishedAt: now,
        currentLabel: undefined,
      };
    });
  }

  /** The job as it is now; one that has ended is unchanged. */
  requestCancel(id: string): MCPJobState | undefined {
    const job = this.#running(id);
    if (job) this.#jobs.set(id, { ...job, cancelRequested: true });
    return this.job(id);
  }

  purge(now: number): void {
    const finished = [...this.#jobs.values()]
      .filter((job) => job.finishedAt !== undefined)
      .sort((a, b) => a.finishedAt! - b.finishedAt!);
    for (const { id, finishedAt } of finished) {
      const isOld = now - finishedAt! >= RESULT_LIFETIME_MS;
      if (isOld || this.#jobs.size > CAPACITY) this.#jobs.delete(id);
    }
  }

  #running(id: string): MCPJobState | undefined {
    const job = this.#jobs.get(id);
    return job && !MCPJobState.isTerminal(job) ? job : undefined;
  }
}
