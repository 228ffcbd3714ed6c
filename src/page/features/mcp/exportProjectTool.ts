/*
 * Exports a project's rows as picture files and answers with their paths. The call is first
 * checked and turned into a function that draws. Then the host begins a session, that function
 * hands it the pictures, and the paths written are gathered for the answer. Pictures come one per
 * template, by way of a plan, or stitched together, one per row and language. The order matters:
 * the session begins after the checks, so a call that they refuse leaves no folder behind.
 */
import { failureText } from "#domain/core/failureText.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ExportFileNaming, type ExportFormat } from "#domain/export/ExportFileNaming.ts";
import { planExport } from "#domain/export/ExportPlan.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import { mcpResult, type MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { requireRowIds } from "#domain/mcp/requireRowIds.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { holdingWindow, stillRunning } from "#page/lib/unfinishedWork.ts";
import { exportProject, type WriteRender } from "#render/exports/exportProject.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import type { McpExportSession } from "#shared/services/agentServices.ts";
import { finishingExport } from "../editor/export/exportSession.ts";
import { stitchedRow } from "../editor/export/templateImages.ts";
import { requireProject } from "./findProject.ts";
import { givingWay } from "./givingWay.ts";
import { requireLocale } from "./requireLocale.ts";
import { type ProjectTarget, withProject } from "./withProject.ts";

interface ExportOptions {
  readonly format: ExportFormat;
  readonly suffix: string;
  /** All languages when absent. */
  readonly localeFilter: string | undefined;
}

/** Writes every picture; the answer names the project's pictures that couldn't be read. */
type Draw = (write: WriteRender) => Promise<readonly string[]>;

export async function exportProjectTool(
  args: MCPArguments,
  callId: string,
): Promise<MCPToolResult> {
  return withProject(await requireProject(args), async (target) => {
    const draw = drawingOf(args, target);
    // This is what closing the window is answered with while the export runs.
    const question = stillRunning(t("Exporting"));
    return await holdingWindow(question, async () => {
      const session = await beginExport(args, callId, target.project.name);
      return await writeExport(session, draw);
    });
  });
}

async function writeExport(session: McpExportSession, draw: Draw): Promise<MCPToolResult> {
  const written: string[] = [];
  try {
    // Wraps the drawing so that the host hears of the end either way, as a success or as a failure
    // that it can take back.
    const unrenderable = await finishingExport(session.exportId, false, () =>
      draw(async (paths, image) => {
        await host.writeExportFile(session.exportId, paths, image);
        // Noted after the write has succeeded, so the answer names no path that failed. One image
        // can go to several paths.
        written.push(...paths);
      }),
    );
    // Sorting makes the answer independent of the order in which the pictures were drawn.
    return mcpResult(answer(session, written.toSorted(), unrenderable.toSorted()));
  } catch (error) {
    // An error already worded for the agent passes unchanged. Others are wrapped, so a full disk
    // reads as "Export failed: The disk is full".
    if (error instanceof MCPToolError) throw error;
    throw MCPToolError.failed(`Export failed: ${failureText(error)}`);
  }
}

/** Checks the whole call, so that nothing is written for one that can't be answered. */
function drawingOf(args: MCPArguments, { project, data, loader }: ProjectTarget): Draw {
  if (data.rows.length === 0) throw MCPToolError.expected("Project has no rows to export");
  const isContinuous = args.string("layout") === "continuous";
  const namingScheme = args.oneOf("naming", ["standard", "fastlane"]) ?? "standard";
  if (isContinuous && namingScheme === "fastlane") {
    const why = "fastlane naming is per screenshot, not with continuous layout";
    throw MCPToolError.invalidArgument("naming", why);
  }
  const state = ProjectData.resolvedLocaleState(data);
  const options: ExportOptions = {
    format: args.oneOf("format", ["png", "jpeg"]) ?? "png",
    suffix: ExportFileNaming.sanitizedFileSuffix(args.string("file_suffix") ?? ""),
    localeFilter: requireLocale(args, state),
  };
  // Without row ids all rows are exported, with an empty list none. The filter keeps the project's
  // order, whatever the order of the ids.
  const rowIds = requireRowIds(args, data);
  const rows = rowIds ? data.rows.filter((row) => rowIds.has(row.id)) : data.rows;
  // A copy with the chosen rows, so data itself stays whole. In a continuous export the file
  // numbers count these rows: the third row exported alone is 01.
  const exported = { ...data, rows };
  const resources = givingWay(loader);
  // Nothing is drawn yet. The returned function does that once there is a session to write to.
  if (isContinuous) return (write) => exportContinuous(exported, resources, write, options);

  const { format, suffix: customSuffix, localeFilter } = options;
  // Planned here and not inside the returned function, so that an error in planning also comes
  // before the folder is made.
  const plan = planExport(rows, project.name, state, {
    format,
    namingScheme,
    customSuffix,
    ...(localeFilter !== undefined && { localeFilter }),
  });
  return async (write) => (await exportProject(plan, exported, resources, write)).unrenderable;
}

async function beginExport(
  args: MCPArguments,
  callId: string,
  projectName: string,
): Promise<McpExportSession> {
  const rootFolder = ExportFileNaming.sanitizedRootFolderName(projectName);
  // An empty one would be the folder that the application was started in.
  const folder = args.string("folder_path") || undefined;
  // A failure here comes before there is a session, so nothing has to be finished or taken back.
  try {
    return await host.beginMcpExport(callId, rootFolder, folder);
  } catch (error) {
    throw MCPToolError.unreadableFiles(`Cannot write the export: ${failureText(error)}`);
  }
}

/** One stitched picture for each row and language. */
async function exportContinuous(
  data: ProjectData,
  resources: RenderResources,
  write: WriteRender,
  { format, suffix, localeFilter }: ExportOptions,
): Promise<readonly string[]> {
  const state = ProjectData.resolvedLocaleState(data);
  const codes = state.locales.map(({ code }) => code);
  // A set, since the same unreadable picture can turn up in several rows and languages but is to
  // be named once.
  const unrenderable = new Set<string>();
  for (const [index, row] of data.rows.entries()) {
    const fileName = ExportFileNaming.rowImageFileName(row.label, index, suffix, format);
    // Each picture is written before the next one is stitched, so that they don't pile up in
    // memory.
    for (const code of localeFilter === undefined ? codes : [localeFilter]) {
      const shown = LocaleService.resolveRow(row, code, state);
      const { image, missing } = await stitchedRow(shown, code, resources, { format });
      for (const name of missing) unrenderable.add(name);
      // Depends on the project's languages, not on the filter: de exported alone from a project in
      // en and de still goes into de/. A project with one language gets no such folder.
      const folder = codes.length > 1 ? `${ExportFileNaming.languageComponent(code)}/` : "";
      await write([folder + fileName], image);
    }
  }
  return [...unrenderable];
}

function answer(
  { folder, downloadBaseUrl }: McpExportSession,
  paths: readonly string[],
  unrenderable: readonly string[],
) {
  // Paths within the export use slashes, while the folder is written in the manner of its system.
  // C:\out\Trips and de/01_Row.png give C:\out\Trips\de\01_Row.png.
  const separator = folder.includes("\\") ? "\\" : "/";
  // files and download_urls match by position, except that the second is empty when the session
  // has no base address. Each part of a path is encoded by itself, so a space becomes %20 while
  // the slashes between the parts stay.
  return {
    folder,
    files: paths.map((path) => [folder, ...path.split("/")].join(separator)),
    download_urls:
      downloadBaseUrl === undefined
        ? []
        : paths.map((path) =>
            [downloadBaseUrl, ...path.split("/").map(encodeURIComponent)].join("/"),
          ),
    unrenderable,
  };
}
