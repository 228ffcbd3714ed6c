import { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPArgumentValidator } from "#domain/mcp/MCPArgumentValidator.ts";
import { MCPToolCatalog } from "#domain/mcp/MCPToolCatalog.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { jobStatusResult, type MCPJobStore } from "./MCPJobStore.ts";

type JobControl = "get_sync_job_status" | "cancel_sync_job";

/** The tools that need no window. */
export function isJobControl(name: string): name is JobControl {
  return name === "get_sync_job_status" || name === "cancel_sync_job";
}

/** Nothing has a contact sheet to include, whatever the call asks for. */
export function runJobControl(
  name: JobControl,
  raw: Readonly<Record<string, unknown>> | undefined,
  jobs: MCPJobStore,
): MCPToolResult {
  const schema = MCPToolCatalog.inputSchema(name);
  MCPArgumentValidator.validate(raw, schema);
  const jobId = new MCPArguments(raw, schema).requiredString("job_id");
  if (name === "cancel_sync_job") jobs.cancel(jobId);
  return jobStatusResult(jobs, jobId);
}
