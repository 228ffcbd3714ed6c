import type { ProjectData } from "#domain/document/ProjectData.ts";

export type Edit = (document: ProjectData) => ProjectData;

/**
 * How a step lands that had to wait: in the history it stands where it was asked for, under what the
 * user has done, typed or dragged since.
 */
export interface Landing {
  /** One undo step; none when the edit changes nothing. */
  readonly land: (actionName: string, edit: Edit) => void;
  /** The documents on which the edit would run now. */
  readonly documents: () => readonly ProjectData[];
  /** Whether the user has taken it back before it was there; it can be redone. */
  readonly isUndone: () => boolean;
}

/** Work on files that ends in a step of the user's. */
export type AddStep = (task: (landing: Landing) => Promise<unknown>) => Promise<void>;
