import { homedir } from "node:os";
import path from "node:path";
import type { MCPJobOutcome, MCPJobProgress } from "#domain/mcp/jobs/MCPJobReports.ts";
import { beginExport } from "../exports/exportSessions.ts";
import { readPlainFile } from "../files/readPlainFile.ts";
import { handleServices, sendNotice } from "../handleServices.ts";
import type { McpServer } from "../mcp/createMcpServer.ts";
import { createRendererJobs, type JobOwner } from "../mcp/createRendererJobs.ts";
import type { DesktopShell, ShellWindow } from "../shell/DesktopShell.ts";
import { onPageGone } from "../onPageGone.ts";

/** What the page does for agents: it may touch the files that their calls name, and no others. */
export function registerMcpHandlers(shell: DesktopShell, mcp: McpServer): void {
  const jobs = createRendererJobs(mcp.jobs, mcp.callName);

  handleServices(shell, {
    beginMcpJob: (callId, total, window) => jobs.begin(callId, total, ownerOf(window)),
    updateMcpJob: (jobId, progress: MCPJobProgress, window) => {
      jobs.update(jobId, window.id, progress);
    },
    finishMcpJob: (jobId, outcome: MCPJobOutcome, window) => jobs.finish(jobId, window.id, outcome),

    readMcpFile: async (callId, file) => {
      if (!mcp.allows(callId, file) || !path.isAbsolute(file)) {
        throw new Error("Not a file this call names");
      }
      return await readPlainFile(file);
    },

    beginMcpExport: async (callId, rootFolderName, folderPath, window) => {
      if (typeof rootFolderName !== "string") throw new Error("Invalid export folder name");
      if (mcp.callName(callId) !== "export_project") throw new Error("Not an export call");
      if (folderPath === undefined || folderPath === null) {
        const session = await beginExport(
          await mcp.files.makeExportFolder(),
          rootFolderName,
          window,
        );
        return { ...session, downloadBaseUrl: await mcp.files.downloadUrl(session.folder) };
      }
      if (!mcp.allows(callId, folderPath)) throw new Error("Not a folder this call names");
      return await beginExport(path.resolve(withHomeFolder(folderPath)), rootFolderName, window);
    },

    mcpStatus: () => mcp.status(),
    setMcpEnabled: (enabled) => mcp.setEnabled(enabled === true),
    regenerateMcpToken: () => mcp.regenerateToken(),
    copyMcpSetup: async (kind) => {
      // An agent may be set up before the server has ever run.
      await mcp.ensureToken();
      await shell.copyText(kind === "configuration" ? mcp.configurationJson() : mcp.agentPrompt());
    },
  });
}

function ownerOf(window: ShellWindow): JobOwner {
  return {
    id: window.id,
    cancel: (jobId) => {
      sendNotice(window, "onMcpJobCancel", jobId);
    },
    onGone: (callback) => onPageGone(window, callback),
  };
}

/** Agents write "~" for it, as shells do. */
function withHomeFolder(folder: string): string {
  return folder.replace(/^~(?=$|[/\\])/, () => homedir());
}
