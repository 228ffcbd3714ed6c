/** What the user keeps of the inspector from project to project and run to run. */
import { createStore } from "zustand/vanilla";
import { readPreference, writePreference } from "#page/lib/preferences.ts";

/** The sections of selected shapes, from the top. */
export const SHAPE_INSPECTOR_SECTIONS = [
  "shapeGeometry",
  "shapeDevice",
  "shape3D",
  "shapeText",
  "shapeTextBackground",
  "shapeMedia",
  "shapeAppearance",
  "shapeFill",
  "shapeOutline",
  "shapeShadow",
  "shapeLocalization",
] as const;

export const INSPECTOR_SECTIONS = [
  "size",
  "device",
  "background",
  "shapes",
  "visibility",
  "other",
  ...SHAPE_INSPECTOR_SECTIONS,
] as const;

export type InspectorSectionId = (typeof INSPECTOR_SECTIONS)[number];
export type ShapeInspectorSectionId = (typeof SHAPE_INSPECTOR_SECTIONS)[number];

const STARTS_CLOSED: ReadonlySet<InspectorSectionId> = new Set(["shape3D", "shapeTextBackground"]);

export interface InspectorPreferences {
  readonly presented: boolean;
  /** The sections that are not as they start, whether open or closed. */
  readonly collapsed: readonly InspectorSectionId[];
  /** The width in pixels, as the user dragged it; absent for the default width. */
  readonly width?: number | undefined;
}

const KEY = "inspector";

export const inspectorPrefs = createStore<InspectorPreferences>(() =>
  restored(readPreference(KEY)),
);
inspectorPrefs.subscribe((preferences) => writePreference(KEY, preferences));

export const InspectorPrefs = {
  setWidth: (width: number | undefined): void => inspectorPrefs.setState({ width }),
  togglePresented: (): void =>
    inspectorPrefs.setState(({ presented }) => ({ presented: !presented })),
  show: (): void => inspectorPrefs.setState({ presented: true }),
  isExpanded,
  setExpanded,
};

function isExpanded({ collapsed }: InspectorPreferences, id: InspectorSectionId): boolean {
  return collapsed.includes(id) === STARTS_CLOSED.has(id);
}

/** Opens or closes one section, or all of them. */
function setExpanded(id: InspectorSectionId, expanded: boolean, all: boolean): void {
  const targets: readonly InspectorSectionId[] = all ? INSPECTOR_SECTIONS : [id];
  const moved = targets.filter((target) => STARTS_CLOSED.has(target) === expanded);
  inspectorPrefs.setState(({ collapsed }) => ({
    collapsed: [...collapsed.filter((entry) => !targets.includes(entry)), ...moved],
  }));
}

/** Takes from the stored record what still has a meaning. */
function restored(stored: unknown): InspectorPreferences {
  const record = (typeof stored === "object" && stored !== null ? stored : {}) as {
    readonly [Name in keyof InspectorPreferences]?: unknown;
  };
  const { presented, collapsed = [], width } = record;
  if (!Array.isArray(collapsed)) return { presented: true, collapsed: [] };
  return {
    presented: presented !== false,
    collapsed: collapsed.filter((id) => INSPECTOR_SECTIONS.includes(id)),
    width: typeof width === "number" && Number.isFinite(width) ? width : undefined,
  };
}
