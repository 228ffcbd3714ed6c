/*
 * Turns agents' editing calls into changes of one project. `editTool` and `runBatch` each supply a
 * way to stage operations, and `runEdits` finds the project, holds access to it, reads the
 * pictures and loads the fonts. `landEdits` then hands the staging to the open editor as one undo
 * step, or stages on the data it was given, writes the files and saves. Staging itself writes
 * nothing, so an operation that fails leaves neither files nor a changed document. The answer is
 * built from the data as it landed.
 */
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import {
  batchEdit,
  type EditOperation,
  singleEdit,
  type StagedEdits,
  type StageEdits,
} from "#domain/mcp/edits/stageEdits.ts";
import { fontNamesIn } from "#domain/mcp/fontNamesIn.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPEditing } from "#domain/mcp/MCPEditing.ts";
import { editActionName } from "#domain/mcp/MCPToolCatalog.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import { mcpResult } from "#domain/mcp/MCPToolResult.ts";
import type { MCPEditingToolName } from "#domain/mcp/tools/toolTable.ts";
import type { Project } from "#domain/project/Project.ts";
import { pageCatalog } from "#shared/pageCatalog.ts";
import { libraryChanged } from "#page/lib/libraryVersion.ts";
import { withProjectAccess } from "#page/lib/withProjectAccess.ts";
import type { AgentEdit } from "../editor/store/agentActions.ts";
import { createPause } from "./createPause.ts";
import { editAnswer, editRecord } from "./editAnswers.ts";
import { editContext } from "./editContext.ts";
import { activeProjectId, findProject } from "./findProject.ts";
import { fontFamilies } from "./fontFamilies.ts";
import { loadEditFonts } from "./loadEditFonts.ts";
import { tellOnceOpen } from "../editor/outsideChanges.ts";
import { inEditor } from "./mcpApp.ts";
import { type NamedPictures, readImages } from "./readImages.ts";
import type { ToolHandler } from "./ToolHandler.ts";
import { type ProjectTarget, withProject } from "./withProject.ts";
import { writeEditFiles } from "./writeEditFiles.ts";

interface EditRun {
  readonly callId: string;
  /** The arguments of the whole call: they name the project. */
  readonly args: MCPArguments;
  /**
   * Names the undo step in the open editor; a project that isn't open is saved without it.
   */
  readonly actionName: string;
  readonly operations: readonly EditOperation[];
  readonly stage: StageEdits;
}

/**
 * The inherited `data` is the document after the edit, while `target.data` is still the one that
 * the call began with.
 */
interface LandedEdits extends StagedEdits {
  readonly target: ProjectTarget;
}

/** The handler of a tool that is one edit. */
export function editTool(tool: MCPEditingToolName): ToolHandler {
  return async (args, callId) => {
    const operation = { tool, args };
    const stage = singleEdit(operation);
    const operations = [operation];
    const actionName = editActionName(tool);
    // `data` is spread over the target's own, so that the answer describes the edited document.
    return runEdits({ callId, args, actionName, operations, stage }, ({ target, results, data }) =>
      editAnswer(results[0]!, { ...target, data }),
    );
  };
}

/** Runs operations that may refer to each other as one edit: all of them land, or none. */
export async function runBatch(run: Omit<EditRun, "stage">) {
  const stage = batchEdit(run.operations, createPause());
  return runEdits({ ...run, stage }, ({ results, data }) => ({
    results: results.map((result) => editRecord(result, data)),
  }));
}

/**
 * One undo step where the editor shows the project; any other project is saved at once. The answer is
 * built while the project's fonts are still loaded.
 */
async function runEdits(
  run: EditRun,
  answer: (landed: LandedEdits) => ReturnType<typeof editAnswer>,
) {
  // A `project_id` in the call wins over the project that is active in the app.
  const projectId = run.args.optionalUUID("project_id") ?? activeProjectId();
  if (projectId === undefined) {
    throw MCPToolError.expected(
      "No project is open in the app — pass project_id (from list_projects)",
    );
  }
  return withProjectAccess([projectId], async () => {
    const project = await findProject(projectId);
    const land = async (target: ProjectTarget) => {
      const paths = run.operations.flatMap(({ args }) => MCPEditing.imagePaths(args));
      // Taken before the first wait, as the mark of what was there when the work began.
      // `keepNewerPictures` gets it later, to tell what the user has dropped since. The history is
      // undefined if the project isn't open.
      const before = [target.data, inEditor(project.id)?.store.getState().history];
      // The pictures are read before the edit queues: what the user does with files waits behind
      // it.
      const pictures = await readImages(run.callId, paths);
      await loadEditFonts(target, run.args);
      const landed = await landEdits(run, target, pictures, before);
      return mcpResult(await answer({ target, ...landed }));
    };
    return withProject(project, land);
  });
}

async function landEdits(
  run: EditRun,
  target: ProjectTarget,
  pictures: NamedPictures,
  before: unknown,
): Promise<StagedEdits> {
  const { project, data, loader, memory = CatalogMemory.NONE } = target;
  // Only those that a call names are looked up: a browser's first list of fonts takes seconds.
  const namesFonts = fontNamesIn(run.args.raw).length > 0;
  const fonts = namesFonts ? await fontFamilies(loader) : new Set<string>();
  // Kept outside `stage`, because the editor may stage again on a document that the user has
  // changed meanwhile. Files written for an earlier staging are then found here and not written
  // twice.
  const there = new Map<string, string>();
  const stage = async (document: ProjectData): Promise<AgentEdit<StagedEdits["results"]>> => {
    const context = editContext(fonts, pictures);
    const { data: edited, results } = await run.stage(document, context);
    // Writing is handed back as a function, so that it starts only after all operations have been
    // staged.
    const writeFiles = () => writeEditFiles(project.id, context, pictures, there);
    const fileNames = context.staged.map(({ fileName }) => fileName);
    // What the user has dropped since the call began comes on top.
    const kept = DocumentEditing.keepNewerPictures(edited, fileNames, before, document);
    return { data: kept, result: results, writeFiles };
  };

  const open = inEditor(project.id);
  if (open) {
    const results = await open.store.getState().applyAgentEdit(run.actionName, stage);
    // The document is read from the store again after landing, since it can hold the user's edits
    // as well as the agent's.
    return { data: open.store.getState().document, results };
  }
  const { data: edited, result: results, writeFiles } = await stage(data);
  // The files come before the save: if writing fails, the project stays as it was and names no
  // file that isn't there.
  await writeFiles();
  await saveClosed(project, edited, memory);
  return { data: edited, results };
}

async function saveClosed(
  { id, name }: Project,
  data: ProjectData,
  memory: CatalogMemory,
): Promise<void> {
  // The project may have been opened while the files were written. Nothing is awaited between this
  // check and the call of `saveProject`, so the page can't open it in between.
  if (inEditor(id)) {
    throw MCPToolError.failed(
      `${name} was opened in the app while this edit was in progress. Retry it.`,
    );
  }
  const projectJson = DocumentEncoder.projectJson(ProjectData.stamped(data, name));
  const { catalog } = pageCatalog(data, memory);
  const { notice, replaced } = await host.saveProject(id, projectJson, catalog);
  // Either text may be missing; only those that exist are kept for the user, who sees them on
  // opening the project.
  tellOnceOpen(id, ...[notice, replaced].filter((each) => each !== undefined));
  libraryChanged();
}
