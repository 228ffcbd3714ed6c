import { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPArgumentValidator } from "#domain/mcp/MCPArgumentValidator.ts";
import { MCPToolCatalog } from "#domain/mcp/MCPToolCatalog.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import type { JobToolName } from "#domain/mcp/tools/jobTools.ts";
import { jobStatusResult, type MCPJobStore } from "./MCPJobStore.ts";

/** What each does before it tells how the job stands. */
const CONTROLS: Readonly<Record<JobToolName, (jobs: MCPJobStore, jobId: string) => void>> = {
  get_sync_job_status: () => {},
  cancel_sync_job: (jobs, jobId) => jobs.cancel(jobId),
};

/** Nothing has a contact sheet to include, whatever the call asks for. */
export function runJobControl(
  name: JobToolName,
  raw: Readonly<Record<string, unknown>> | undefined,
  jobs: MCPJobStore,
): MCPToolResult {
  const schema = MCPToolCatalog.inputSchema(name);
  MCPArgumentValidator.validate(raw, schema);
  const jobId = new MCPArguments(raw, schema).requiredString("job_id");
  CONTROLS[name](jobs, jobId);
  return jobStatusResult(jobs, jobId);
}
