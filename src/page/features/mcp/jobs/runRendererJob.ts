import { failureText } from "#domain/core/failureText.ts";
import type { MCPJobProgress } from "#domain/mcp/jobs/MCPJobReports.ts";
import {
  type MCPJobEstimate,
  type MCPJobMode,
  MCPJobSizing,
} from "#domain/mcp/jobs/MCPJobSizing.ts";
import type { MCPPayload } from "#domain/mcp/MCPResultEncoding.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { StoreUploadFailure } from "#domain/store/StoreUploadFailure.ts";
import type { JobCall } from "./jobTool.ts";

export type JobReport = (progress: MCPJobProgress) => void;

/**
 * The last report tells of all steps as done, or the job counts as failed. A result whose `succeeded`
 * is false ends it as failed, too.
 */
export type JobWork = (signal: AbortSignal, report: JobReport) => Promise<MCPPayload>;

/** Runs the work as a job that its agent can follow and cancel. The answer is how the job ended. */
export async function runRendererJob(
  { callId, respond }: JobCall,
  requested: MCPJobMode,
  estimate: MCPJobEstimate,
  work: JobWork,
): Promise<MCPToolResult> {
  const mode = MCPJobSizing.decideMode(requested, estimate);
  const controller = new AbortController();
  // The agent reads this as the job's error; the browser's own says "aborted without reason".
  const cancel = (): void =>
    controller.abort(new DOMException("The job was cancelled.", "AbortError"));
  const cancelled = new Set<unknown>();
  let jobId: unknown;
  // It listens before the job begins, which may be cancelled before its id is known here.
  const stopListening = host.onMcpJobCancel((id) => {
    cancelled.add(id);
    if (id === jobId) cancel();
  });
  try {
    const begun = await host.beginMcpJob(callId, estimate.units);
    jobId = begun.structuredContent?.["job_id"];
    if (typeof jobId !== "string") throw MCPToolError.failed("The job did not return an id");
    if (cancelled.has(jobId)) cancel();
    if (mode === "async") respond(begun);
    return await finishing(jobId, controller.signal, work);
  } finally {
    stopListening();
  }
}

async function finishing(
  jobId: string,
  signal: AbortSignal,
  work: JobWork,
): Promise<MCPToolResult> {
  let didMutate = false;
  /** One report after another, up to the first that is refused. */
  let reports = Promise.resolve();
  const report: JobReport = (progress) => {
    didMutate = progress.didMutate ?? didMutate;
    reports = reports.then(() => host.updateMcpJob(jobId, progress));
    // A refusal counts at the end of the work.
    reports.catch(() => {});
  };
  try {
    const result = await work(signal, report);
    await reports;
    const unsuccessful = signal.aborted ? "cancelled" : "failed";
    const phase = result["succeeded"] === false ? unsuccessful : "succeeded";
    return await host.finishMcpJob(jobId, { phase, result, didMutate });
  } catch (error) {
    await reports.catch(() => {});
    const isCancelled = StoreUploadFailure.classify(error).kind === "cancelled";
    return host.finishMcpJob(jobId, {
      phase: isCancelled ? "cancelled" : "failed",
      error: failureText(error),
      didMutate,
    });
  }
}
