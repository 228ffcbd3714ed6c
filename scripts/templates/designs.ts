import { firstLight } from "./designs/first-light/design.ts";
import { nightRun } from "./designs/night-run/design.ts";
import { paperGarden } from "./designs/paper-garden/design.ts";
import type { TemplateDesign } from "./TemplateDesign.ts";

export const DESIGNS: readonly TemplateDesign[] = [firstLight, nightRun, paperGarden];
