/**
 * Which projects' pictures were begun and never ended: drawing one may freeze the window until its user
 * ends it. That is remembered from run to run, so that it happens once.
 */
import type { Project } from "#domain/project/Project.ts";
import { readPreference, writePreference } from "#page/lib/preferences.ts";

type Version = Pick<Project, "id" | "modifiedAt">;

const KEY = "frozenPictures";
const KEPT = 100;

/** Whether the window stood still over this version of the project until it was ended. */
export function frozeWindow({ id, modifiedAt }: Version): boolean {
  return unfinished().some(([otherId, version]) => otherId === id && version === modifiedAt);
}

/** Tells that the drawing begins. The answer is called when it ends, whatever became of it. */
export function beginPicture({ id, modifiedAt }: Version): () => void {
  const others = () => unfinished().filter(([otherId]) => otherId !== id);
  writePreference(KEY, [...others(), [id, modifiedAt]].slice(-KEPT));
  const forget = (): void => writePreference(KEY, others());
  // A window that can still be closed isn't frozen.
  addEventListener("pagehide", forget);
  return () => {
    removeEventListener("pagehide", forget);
    forget();
  };
}

function unfinished(): readonly (readonly [id: string, modifiedAt: number])[] {
  const stored = readPreference(KEY);
  return Array.isArray(stored) ? (stored.filter(Array.isArray) as [string, number][]) : [];
}
