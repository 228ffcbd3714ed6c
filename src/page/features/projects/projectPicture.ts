/** Pictures of projects, drawn one at a time and kept in memory and by the host. */
import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import type { Project } from "#domain/project/Project.ts";
import { renderProjectThumbnail } from "#render/exports/renderProjectThumbnail.ts";
import { readSavedProject } from "#page/lib/savedProject.ts";
import { beginPicture, frozeWindow } from "./pictureAttempts.ts";

type Version = Pick<Project, "id" | "modifiedAt">;
type Png = Uint8Array<ArrayBuffer>;

const KEPT = 32;
/** A project that takes longer has to be asked for again: others wait for their turn. */
const LIMIT_SECONDS = 20;
/**
 * The pictures by project id, the oldest first. They are encoded, never addresses, and there is
 * none for a project that has nothing to draw, or only what would freeze the window.
 */
const kept = new Map<string, { readonly modifiedAt: number; readonly png: Png | undefined }>();
const inTurn = createSerialQueue();

/**
 * The PNG of a project as it was at its modification time; undefined when it has nothing to draw.
 * Jobs run one after another: a project's fonts are registered for its own drawing only.
 */
export function projectPicture(project: Version, signal: AbortSignal): Promise<Png | undefined> {
  return inTurn(() => thumbnailOf(project, signal));
}

async function thumbnailOf(project: Version, signal: AbortSignal): Promise<Png | undefined> {
  signal.throwIfAborted();
  const { id, modifiedAt } = project;
  const known = kept.get(id);
  if (known?.modifiedAt === modifiedAt) return known.png;
  kept.delete(id);

  const stored = await storedThumbnail(project);
  signal.throwIfAborted();
  const png = stored ?? (await drawnThumbnail(project, signal));
  signal.throwIfAborted();
  keep(id, modifiedAt, png);
  return png;
}

function keep(id: string, modifiedAt: number, png: Png | undefined): void {
  kept.set(id, { modifiedAt, png });
  const [oldest] = kept.keys();
  if (kept.size > KEPT && oldest !== undefined) kept.delete(oldest);
}

/** The host's copy, unless it is no picture any more. */
async function storedThumbnail({ id, modifiedAt }: Version): Promise<Png | undefined> {
  try {
    const stored = await host.readProjectThumbnail(id, modifiedAt);
    if (!stored) return undefined;
    const png = new Uint8Array(stored);
    (await createImageBitmap(new Blob([png]))).close();
    return png;
  } catch {
    return undefined;
  }
}

async function drawnThumbnail(project: Version, signal: AbortSignal): Promise<Png | undefined> {
  if (frozeWindow(project)) return undefined;
  const limit = new AbortController();
  let seconds = 0;
  // Seconds in which the machine slept, or the page stood still over the drawing itself, don't
  // count.
  const clock = setInterval(() => {
    seconds += 1;
    if (seconds < LIMIT_SECONDS) return;
    limit.abort(new Error(`Drawing took more than ${LIMIT_SECONDS} seconds`));
  }, 1000);
  const end = beginPicture(project);
  const either = AbortSignal.any([signal, limit.signal]);
  try {
    return await unlessAborted(draw(project, either), either);
  } finally {
    clearInterval(clock);
    end();
  }
}

async function draw(project: Version, signal: AbortSignal): Promise<Png | undefined> {
  const { data } = await readSavedProject(project.id);
  signal.throwIfAborted();
  const picture = await renderProjectThumbnail(project.id, data, signal);
  if (!picture) return undefined;
  const png = new Uint8Array(await picture.arrayBuffer());
  signal.throwIfAborted();
  host.writeProjectThumbnail(project.id, project.modifiedAt, png).catch((error: unknown) => {
    console.warn("Project thumbnail could not be cached", error);
  });
  return png;
}
