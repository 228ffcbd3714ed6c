import { finderOrder } from "../core/finderOrder.ts";
import { isJsonRecord, type JsonValue } from "../core/json.ts";
import { DeviceFrameFamily } from "../deviceFrames/DeviceFrameFamily.ts";

/** The sections of the template picker, in order, with their titles. */
const CATEGORY_TITLES = {
  minimal: "Minimal",
  bold: "Playful",
  editorial: "Editorial",
  gradient: "Gradient",
  colorful: "Colorful",
  dark: "Dark",
  showcase: "Device Showcase",
} as const;
export type TemplateCategory = keyof typeof CATEGORY_TITLES;
export const TEMPLATE_CATEGORIES = Object.keys(CATEGORY_TITLES) as readonly TemplateCategory[];

/** A ready-made project that ships with the application. */
export interface ProjectTemplate {
  /** The name of its folder. */
  readonly id: string;
  readonly name: string;
  readonly isIncludedInReleaseBuild: boolean;
  readonly deviceFamilies: readonly DeviceFrameFamily[];
  readonly category?: TemplateCategory;
}

export interface TemplateSection {
  readonly category?: TemplateCategory;
  readonly title: string;
  readonly templates: readonly ProjectTemplate[];
}

export const ProjectTemplate = { displayName, make, sorted, sections, deviceNote };

/** "aqua-motion" reads "Aqua Motion". */
function displayName(folderName: string): string {
  return folderName.replace(/[_-]/g, " ").replace(/\p{L}+/gu, (word) => {
    const first = String.fromCodePoint(word.codePointAt(0) ?? 0);
    return first.toUpperCase() + word.slice(first.length).toLowerCase();
  });
}

/** Takes the folder's name and the parsed "template.json" and "project.json" in it. */
function make(folderName: string, metadata: JsonValue, project: JsonValue): ProjectTemplate {
  const { includeInReleaseBuild, category } = decodeMetadata(metadata);
  return {
    id: folderName,
    name: displayName(folderName),
    isIncludedInReleaseBuild: includeInReleaseBuild,
    deviceFamilies: deviceFamilies(project),
    ...(category && { category }),
  };
}

interface TemplateMetadata {
  readonly includeInReleaseBuild: boolean;
  readonly category?: TemplateCategory;
}

/** One malformed key makes the whole file count as absent. */
function decodeMetadata(value: JsonValue): TemplateMetadata {
  const absent = { includeInReleaseBuild: false };
  if (!isJsonRecord(value)) return absent;
  const included = value["includeInReleaseBuild"] ?? false;
  const category = value["category"] ?? "";
  if (typeof included !== "boolean" || typeof category !== "string") return absent;
  const known = TEMPLATE_CATEGORIES.find((candidate) => candidate === category);
  return { includeInReleaseBuild: included, ...(known && { category: known }) };
}

/** The families of the rows' default devices, read from the stored document without decoding it. */
function deviceFamilies(project: JsonValue): DeviceFrameFamily[] {
  const rows = isJsonRecord(project) ? project["r"] : undefined;
  if (!Array.isArray(rows)) return [];
  const categories = new Set(rows.map((row: JsonValue) => isJsonRecord(row) && row["ddc"]));
  return DeviceFrameFamily.allCases.filter(
    (family) =>
      family !== "Other" &&
      DeviceFrameFamily.genericCategories(family).some((category) => categories.has(category)),
  );
}

/** Released ones first, then by category, then by name. */
function sorted(templates: readonly ProjectTemplate[]): ProjectTemplate[] {
  return templates.toSorted(
    (a, b) =>
      Number(b.isIncludedInReleaseBuild) - Number(a.isIncludedInReleaseBuild) ||
      categoryOrder(a) - categoryOrder(b) ||
      finderOrder(a.name, b.name),
  );
}

function categoryOrder({ category }: ProjectTemplate): number {
  return category ? TEMPLATE_CATEGORIES.indexOf(category) : TEMPLATE_CATEGORIES.length;
}

/** Neighbours of one category, as `sorted` puts them, under its title. */
function sections(sortedTemplates: readonly ProjectTemplate[]): TemplateSection[] {
  const found: (TemplateSection & { readonly templates: ProjectTemplate[] })[] = [];
  for (const template of sortedTemplates) {
    const { category } = template;
    const last = found.at(-1);
    if (last && last.category === category) last.templates.push(template);
    else {
      const title = category ? CATEGORY_TITLES[category] : "More";
      found.push({ ...(category && { category }), title, templates: [template] });
    }
  }
  return found;
}

/** What the picker says beside the name; nothing for a template that serves every phone and iPad. */
function deviceNote({ deviceFamilies: families }: ProjectTemplate): string | undefined {
  const servesAll = (["iPhone", "iPad", "Android"] as const).every((one) => families.includes(one));
  return servesAll ? undefined : families.join(" · ");
}
