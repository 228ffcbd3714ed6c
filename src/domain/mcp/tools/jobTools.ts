/*
 * Describes the two tools for following a store job once its id is known: one reads its state, the
 * other asks it to stop. The keys of that table also supply the name type and its runtime test, so
 * a tool added there is recognised by both.
 */
import { Schema } from "../Schema.ts";

/** Long store work: how it goes, and how to end it. The host answers these itself, without a window. */
export const jobTools = {
  get_sync_job_status: {
    description:
      "Read a screenshot sync, creative asset or Google Play upload job's phase, " +
      "progress and result. Set include_image to include an available contact sheet.",
    inputSchema: Schema.object(
      {
        job_id: Schema.string("Job id"),
        include_image: Schema.boolean("Include the contact sheet image"),
      },
      ["job_id"],
    ),
  },

  cancel_sync_job: {
    description:
      "Request cancellation of a running screenshot sync, creative asset or " +
      "Google Play upload job. Poll get_sync_job_status for the terminal phase. " +
      "Completed jobs are unchanged; images already uploaded are not rolled back.",
    inputSchema: Schema.object({ job_id: Schema.string("Job id to cancel") }, ["job_id"]),
  },
};

export type JobToolName = keyof typeof jobTools;

export function isJobTool(name: string): name is JobToolName {
  // Looks at own keys alone, so "toString" gives false, where the in operator would find it on the
  // prototype.
  return Object.hasOwn(jobTools, name);
}
