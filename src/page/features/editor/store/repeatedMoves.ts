import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { Editing } from "./editing.ts";

/** How soon one click must follow another to go on with what that began. */
const CONTINUATION_MS = 500;

/** Quick clicks in one place. */
interface Series {
  readonly moved: string;
  /** What took its place at the first click, and perhaps its button's place under the pointer. */
  readonly displaced: string;
  readonly forward: boolean;
  /** When the last click came. */
  readonly at: number;
  /** The document that the last move gave. */
  readonly produced: ProjectData;
}

/** Quick clicks on a button that now belongs to the displaced neighbour go on moving the same one. */
export function createRepeatedMoves({ get }: Editing) {
  let series: Series | undefined;
  return {
    /** What a click on that one's button moves. */
    movedBy: (clicked: string, forward: boolean): string => {
      const continues =
        series?.produced === get().document &&
        series.forward === forward &&
        series.displaced === clicked &&
        Date.now() - series.at < CONTINUATION_MS;
      // Also where there is no room left: the next click mustn't move the neighbour instead.
      series = continues && series ? { ...series, at: Date.now() } : undefined;
      return series?.moved ?? clicked;
    },
    /** Called once the document has changed. */
    note: (moved: string, neighbour: string, forward: boolean): void => {
      const displaced = series?.displaced ?? neighbour;
      series = { moved, displaced, forward, at: Date.now(), produced: get().document };
    },
  };
}
