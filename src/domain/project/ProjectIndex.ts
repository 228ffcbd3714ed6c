import type { JsonValue, Stored } from "../core/json.ts";
import { JsonObject } from "../core/JsonObject.ts";
import { jsonText } from "../core/jsonText.ts";
import { JsonWriter } from "../core/JsonWriter.ts";
import { prefix } from "../core/prefix.ts";
import { ReferenceDate } from "../core/ReferenceDate.ts";
import { MAX_NAME_LENGTH, Project, sameId } from "./Project.ts";

/** The project library as "projects.json" lists it. */
export interface ProjectIndex extends Stored {
  /** All projects in stored order, tombstones included. */
  readonly projects: readonly Project[];
  /** Set by other writers only. */
  readonly activeProjectId?: string;
  /** Absent while every entry reads. */
  readonly damagedEntries?: readonly DamagedEntry[];
}

/** An entry that doesn't read, written back as it was. */
interface DamagedEntry {
  /** The place in the file's list, which never gets shorter. */
  readonly place: number;
  readonly stored: JsonValue;
}

export const ProjectIndex = {
  empty,
  fromFile,
  decode,
  json,
  stampingModified,
  visibleProjects,
  uniqueName,
  adding,
  liveProject,
  updating,
  markingDeleted,
};

function empty(): ProjectIndex {
  return { projects: [] };
}

/** Null while there is no file yet. */
function fromFile(value: JsonValue): ProjectIndex {
  return value === null ? empty() : decode(value);
}

function decode(value: JsonValue): ProjectIndex {
  const object = new JsonObject(value, "ProjectIndex");
  const projects: Project[] = [];
  const damagedEntries: DamagedEntry[] = [];
  for (const [place, stored] of object.array("projects", (entry) => entry).entries()) {
    try {
      projects.push(Project.decode(stored));
    } catch {
      damagedEntries.push({ place, stored });
    }
  }
  return object.withUnknownKeys({
    projects,
    activeProjectId: object.optString("activeProjectId"),
    ...(damagedEntries.length > 0 && { damagedEntries }),
  });
}

function json(index: ProjectIndex): string {
  const entries: JsonValue[] = index.projects.map(Project.encode);
  for (const { place, stored } of index.damagedEntries ?? []) entries.splice(place, 0, stored);
  return jsonText(
    new JsonWriter()
      .set("projects", entries)
      .opt("activeProjectId", index.activeProjectId)
      .finish(index),
  );
}

function visibleProjects(index: ProjectIndex): Project[] {
  return index.projects.filter((project) => !project.isDeleted);
}

function liveProject(index: ProjectIndex, projectId: string): Project | undefined {
  return index.projects.find((project) => !project.isDeleted && sameId(project.id, projectId));
}

/** A name that no other live project has: "Name", "Name 2", "Name 3". */
function uniqueName(index: ProjectIndex, base: string, excludingId?: string): string {
  const taken = new Set(
    visibleProjects(index)
      .filter((project) => excludingId === undefined || !sameId(project.id, excludingId))
      .map((project) => project.name),
  );
  const capped = prefix(base, MAX_NAME_LENGTH);
  let candidate = capped;
  for (let number = 2; taken.has(candidate); number++) {
    const suffix = ` ${number}`;
    candidate = prefix(capped, MAX_NAME_LENGTH - suffix.length) + suffix;
  }
  return candidate;
}

function adding(index: ProjectIndex, project: Project): ProjectIndex {
  return { ...index, projects: [...index.projects, project] };
}

/** The very same index when no live project has the id: the file then needs no writing. */
function updating(
  index: ProjectIndex,
  projectId: string,
  edit: (project: Project) => Project,
): ProjectIndex {
  const project = liveProject(index, projectId);
  if (!project) return index;
  return {
    ...index,
    projects: index.projects.map((other) => (other === project ? edit(project) : other)),
  };
}

function stampingModified(index: ProjectIndex, projectId: string, now: number): ProjectIndex {
  return updating(index, projectId, (project) => ({ ...project, modifiedAt: now }));
}

function markingDeleted(
  index: ProjectIndex,
  projectId: string,
  now = ReferenceDate.now(),
): ProjectIndex {
  const marked = updating(index, projectId, (project) => Project.markDeleted(project, now));
  const { activeProjectId } = marked;
  if (activeProjectId === undefined || !sameId(activeProjectId, projectId)) return marked;
  return { ...marked, activeProjectId: undefined };
}
