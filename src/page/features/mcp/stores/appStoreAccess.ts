/** What the tools for App Store Connect ask for before their work. */
import { AppStoreConnectStatus } from "#domain/appStoreConnect/AppStoreConnectStatus.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import { savedProject } from "../findProject.ts";

/** Whether the store is the demo. */
export async function requireAppStore(): Promise<boolean> {
  const status = await host.appStoreConnect.status();
  if (AppStoreConnectStatus.isConfigured(status)) return status.isDemoMode;
  throw MCPToolError.expected(
    "App Store Connect is not configured — add your API key in Settings ▸ App Store Connect, or enable demo mode.",
  );
}

/** The app that a call names, or that its project is linked to. */
export async function resolveASCApp(args: MCPArguments): Promise<string> {
  const appId = args.string("app_id")?.trim() || (await linkedApp(args.optionalUUID("project_id")));
  if (appId) return appId;
  throw MCPToolError.expected(
    "No App Store Connect app id — pass app_id, or link a project with link_project_stores and pass project_id.",
  );
}

/** The app as the library has it: the user may have linked another since the project was opened. */
async function linkedApp(projectId: string | undefined): Promise<string | undefined> {
  if (projectId === undefined) return undefined;
  const project = await savedProject(projectId);
  if (!project) throw MCPToolError.notFound(`Project ${projectId}`);
  return project.ascAppId;
}
