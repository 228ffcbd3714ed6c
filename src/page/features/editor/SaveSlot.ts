/** Finishes the open project's edits and saves it; true when everything is saved. */
export type SaveProject = () => Promise<boolean>;

/** Filled by the open project's editor while it is shown. */
export interface SaveSlot {
  current: SaveProject | undefined;
}
