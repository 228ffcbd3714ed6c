import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { Editing } from "./editing.ts";

/** How soon one click must follow another to go on with what that began. */
const CONTINUATION_MS = 500;

interface Move {
  readonly moved: string;
  /** What took its place, and perhaps its button's place under the pointer. */
  readonly displaced: string;
  readonly forward: boolean;
  readonly at: number;
  /** The document that the move gave. */
  readonly produced: ProjectData;
}

/** Quick clicks on a button that now belongs to the displaced neighbour go on moving the same one. */
export function createRepeatedMoves({ get }: Editing) {
  let last: Move | undefined;
  return {
    /** What a click on that one's button moves. */
    movedBy: (clicked: string, forward: boolean): string => {
      const continues =
        last?.produced === get().document &&
        last.forward === forward &&
        last.displaced === clicked &&
        Date.now() - last.at < CONTINUATION_MS;
      return continues && last ? last.moved : clicked;
    },
    /** Called once the document has changed. */
    note: (moved: string, displaced: string, forward: boolean): void => {
      last = { moved, displaced, forward, at: Date.now(), produced: get().document };
    },
  };
}
