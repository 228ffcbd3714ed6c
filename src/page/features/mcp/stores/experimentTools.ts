/** How agents run product page experiments. */
import type { ASCExperimentApi } from "#domain/appStoreConnect/experiments/ASCExperimentApi.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { type MCPPayload, MCPResultEncoding } from "#domain/mcp/MCPResultEncoding.ts";
import { MCPExperiments } from "#domain/mcp/stores/MCPExperiments.ts";
import {
  appStoreMetadataApi,
  type AppStoreMetadataApi,
} from "#page/lib/appStoreConnect/appStoreMetadataApi.ts";
import { ascExperimentApi } from "#page/lib/appStoreConnect/ascExperimentApi.ts";
import type { ToolHandler } from "../ToolHandler.ts";
import { requireAppStore, resolveASCApp } from "./appStoreAccess.ts";

/**
 * Joins the calls of both APIs, so that a run function takes a single object.
 */
type Api = AppStoreMetadataApi & ASCExperimentApi;

/** Versions, texts and experiments, in one mode. */
export function experimentStore(demo: boolean): Api {
  // Both halves get the same flag, so demo and real calls can't mix in one object. If both had a
  // member of the same name, the experiment one would win.
  return { ...appStoreMetadataApi(demo), ...ascExperimentApi(demo) };
}

export const listAppStoreExperiments = experimentTool(MCPExperiments.list);
export const prepareAppStoreExperimentTreatment = experimentTool(MCPExperiments.prepare);
export const submitAppStoreExperiment = experimentTool(MCPExperiments.submit);

/** The experiment alone tells its app. */
export const startAppStoreExperiment: ToolHandler = async (args) => {
  // No app is resolved here, so a call with only experiment_id works without app_id or a linked
  // project.
  const api = ascExperimentApi(await requireAppStore());
  return MCPResultEncoding.result(await MCPExperiments.start(api, args));
};

/**
 * Wraps a run function as a handler. Access is checked first, then the app is resolved, so an
 * unconfigured store is told before a missing app id.
 */
function experimentTool(
  run: (api: Api, appId: string, args: MCPArguments) => Promise<MCPPayload>,
): ToolHandler {
  return async (args) => {
    const api = experimentStore(await requireAppStore());
    return MCPResultEncoding.result(await run(api, await resolveASCApp(args), args));
  };
}
