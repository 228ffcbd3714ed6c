/*
 * Gathers the designs of the single folders into one list.
 */
import { blockParty } from "./designs/block-party/design.ts";
import { everyDesk } from "./designs/every-desk/design.ts";
import { firstMoves } from "./designs/first-moves/design.ts";
import { firstLight } from "./designs/first-light/design.ts";
import { frontRow } from "./designs/front-row/design.ts";
import { goldenHour } from "./designs/golden-hour/design.ts";
import { longWayRound } from "./designs/long-way-round/design.ts";
import { loudParrot } from "./designs/loud-parrot/design.ts";
import { loudWhisper } from "./designs/loud-whisper/design.ts";
import { nightRun } from "./designs/night-run/design.ts";
import { paperGarden } from "./designs/paper-garden/design.ts";
import { plainSums } from "./designs/plain-sums/design.ts";
import { slowKitchen } from "./designs/slow-kitchen/design.ts";
import { starAtlas } from "./designs/star-atlas/design.ts";
import type { TemplateDesign } from "./TemplateDesign.ts";

/**
 * The order is set by hand and is not that of the imports. A new design needs both its import and
 * an entry here, as nothing searches the folders; its place in the list does not affect the other
 * designs.
 */
export const DESIGNS: readonly TemplateDesign[] = [
  firstLight,
  plainSums,
  firstMoves,
  loudParrot,
  paperGarden,
  blockParty,
  slowKitchen,
  longWayRound,
  loudWhisper,
  goldenHour,
  nightRun,
  starAtlas,
  frontRow,
  everyDesk,
];
