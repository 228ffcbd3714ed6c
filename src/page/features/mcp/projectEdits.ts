/** How agents make, name, link and delete projects, and choose the one that the window shows. */
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { GooglePlayUploadValidator } from "#domain/googlePlay/GooglePlayUploadValidator.ts";
import { blankProject } from "#domain/mcp/blankProject.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import { mcpResult, type MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import type { Project } from "#domain/project/Project.ts";
import { libraryChanged } from "#page/lib/libraryVersion.ts";
import { removeProject } from "#page/lib/removeProject.ts";
import { areHandsBusy, idleHands } from "#page/lib/idleHands.ts";
import { unfinishedWork } from "#page/lib/unfinishedWork.ts";
import { withProjectAccess } from "#page/lib/withProjectAccess.ts";
import { newRowDefaults } from "#page/settings/appSettings.ts";
import { requireProject, savedProject } from "./findProject.ts";
import { mcpApp, inEditor, whenOpen } from "./mcpApp.ts";
import { projectSnapshot } from "./projectSnapshot.ts";
import { listProjects } from "./projectTools.ts";
import { withProject } from "./withProject.ts";

export async function createProject(args: MCPArguments): Promise<MCPToolResult> {
  const name = args.requiredString("name");
  const templateId = args.string("template_id");
  // Before anything is made: an agent that is refused tries again, and would make it twice.
  await idleUser();
  return showProject(
    templateId === undefined
      ? await createBlankProject(name, args)
      : await createFromTemplate(name, templateId),
  );
}

/**
 * The keys of a user who types would go to the next screen. No agent ends an upload or an export that
 * the user watches, or takes away what isn't sent yet.
 */
async function idleUser(): Promise<void> {
  await idleHands();
  const unfinished = unfinishedWork();
  if (!unfinished) return;
  throw MCPToolError.expected(
    `The user isn't finished with the project open in the app (${unfinished.title}), so it stays open. Try again later`,
  );
}

async function leaveScreen(next: Project | undefined): Promise<void> {
  const isFree = () => !areHandsBusy() && !unfinishedWork();
  do await idleUser();
  while ((await mcpApp.navigate?.(next, isFree)) === false);
}

async function createFromTemplate(name: string, templateId: string): Promise<Project> {
  const templates = await host.listTemplates();
  if (!templates.some(({ id }) => id === templateId)) {
    throw MCPToolError.notFound(`Template ${templateId}`);
  }
  return host.createProjectFromTemplate(templateId, name);
}

function createBlankProject(name: string, args: MCPArguments): Promise<Project> {
  const document = blankProject(args.objectArray("rows") ?? [], newRowDefaults());
  return host.createProject(name, DocumentEncoder.projectJson(document));
}

export async function switchProject(args: MCPArguments): Promise<MCPToolResult> {
  return showProject(await requireProject(args));
}

async function showProject(project: Project): Promise<MCPToolResult> {
  if (!mcpApp.navigate) throw MCPToolError.failed("The app isn't ready to open projects");
  if (!inEditor(project.id)) {
    await leaveScreen(project);
  }
  const { project: shown } = await whenOpen(project.id);
  return withProject(shown, async (target) => mcpResult(await projectSnapshot(target)));
}

export async function renameProject(args: MCPArguments): Promise<MCPToolResult> {
  const { id } = await requireProject(args);
  await withProjectAccess([id], async () => {
    await host.renameProject(id, args.requiredString("name"));
    await refreshEntry(id);
    const open = inEditor(id);
    if (!open) return;
    // The user goes on with what he types.
    open.store.getState().setProjectName(open.project.name);
    await open.store.getState().save();
    if (open.store.getState().saveError !== undefined) {
      throw MCPToolError.failed("The renamed project couldn't be saved");
    }
  });
  return listProjects();
}

/** Shows what the library now says of the project. */
async function refreshEntry(id: string): Promise<void> {
  libraryChanged();
  const project = inEditor(id) && (await savedProject(id));
  const open = inEditor(id);
  if (!project || !open) return;
  mcpApp.open = { ...open, project };
  mcpApp.renamed?.(project);
}

export async function deleteProject(args: MCPArguments): Promise<MCPToolResult> {
  const { id, name } = await requireProject(args);
  if (inEditor(id)) await leaveScreen(undefined);
  // An agent's edit that is still under way would write into the deleted folder.
  await withProjectAccess([id], async () => {
    if (inEditor(id)) {
      throw MCPToolError.expected(`${name} was opened in the app again, so it wasn't deleted`);
    }
    await removeProject(id);
  });
  libraryChanged();
  return listProjects();
}

export async function linkProjectStores(args: MCPArguments): Promise<MCPToolResult> {
  const { id } = await requireProject(args);
  const appId = link(args, "app_id");
  const packageName = link(args, "play_package_name");
  if (appId === undefined && packageName === undefined) {
    throw MCPToolError.missingArgument("app_id or play_package_name");
  }
  if (packageName && !GooglePlayUploadValidator.isValidPackageName(packageName)) {
    const why = `${packageName} is not a valid application id, e.g. com.example.app`;
    throw MCPToolError.invalidArgument("play_package_name", why);
  }
  if (appId !== undefined) await host.setProjectAscAppId(id, appId);
  if (packageName !== undefined) await host.setProjectGooglePlayPackage(id, packageName);
  await refreshEntry(id);
  return listProjects();
}

/** Null is to unlink; undefined is to leave the link as it is. */
function link(args: MCPArguments, key: string): string | null | undefined {
  if (!args.has(key) && !args.isNull(key)) return undefined;
  return args.string(key)?.trim() || null;
}
