/** How agents read and change the texts of listings in the App Store. */
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { type MCPPayload, MCPResultEncoding } from "#domain/mcp/MCPResultEncoding.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { MCPStoreMetadata } from "#domain/mcp/stores/MCPStoreMetadata.ts";
import {
  appStoreMetadataApi,
  type AppStoreMetadataApi,
} from "#page/lib/appStoreConnect/appStoreMetadataApi.ts";
import { visibleProjects } from "../findProject.ts";
import type { ToolHandler } from "../ToolHandler.ts";
import { requireAppStore, resolveASCApp } from "./appStoreAccess.ts";

/**
 * Reads the user's projects and the store's apps, then joins them by app id, so that an agent can
 * see which project belongs to which app.
 */
export async function listAppStoreApps(): Promise<MCPToolResult> {
  // Throws when App Store Connect isn't configured, before projects or apps are read.
  await requireAppStore();
  const projects = await visibleProjects();
  const apps = await appStoreMetadataApi().listAppsWithVersions();
  return MCPResultEncoding.result({
    apps: apps.map(({ app: { id, attributes } }) => {
      // Several projects may be linked to one app. With none, the field is undefined instead of an
      // empty list.
      const linked = projects.filter(({ ascAppId }) => ascAppId === id);
      return {
        id,
        name: attributes.name,
        bundle_id: attributes.bundleId,
        linked_project_ids: linked.length > 0 ? linked.map((project) => project.id) : undefined,
      };
    }),
  });
}

/**
 * Reading takes just the version id from the arguments; the two updates below are handed them
 * whole.
 */
export const getAppStoreMetadata = listingTool((api, appId, args) =>
  MCPStoreMetadata.read(api, appId, args.string("version_id")),
);
export const updateAppStoreMetadata = listingTool(MCPStoreMetadata.update);
export const updateAppStoreDescription = listingTool(MCPStoreMetadata.updateDescriptions);

/**
 * Gives the listing tools their common start: access first, then the app, from app_id or the
 * linked project. A failure in either ends the call before run is reached.
 */
function listingTool(
  run: (api: AppStoreMetadataApi, appId: string, args: MCPArguments) => Promise<MCPPayload>,
): ToolHandler {
  return async (args) => {
    await requireAppStore();
    return MCPResultEncoding.result(
      await run(appStoreMetadataApi(), await resolveASCApp(args), args),
    );
  };
}
