import { newId } from "#domain/core/newId.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "../LocaleService.ts";
import { mapShapes } from "../mapRows.ts";
import { LOCALE_OVERRIDE_FIELDS } from "../overrides/LocaleOverrideField.ts";
import { takingBack } from "../overrides/takingBack.ts";
import { writeAllOverrides } from "../overrides/overrideWrites.ts";

/**
 * Text shapes that show one string, translated once. They share a key of its own, never a member's
 * id, so that deleting the member doesn't take the others' translations along.
 */
export const TranslationReuse = { targets, link, unlink, hasOverrides, resetAll };

/** A string that a shape could join, with its text as one menu line. */
export interface ReuseTarget {
  readonly key: string;
  readonly label: string;
}

/** Longer labels are cut to so many characters. */
const MENU_LABEL_LENGTH = 42;

const keyOf = LocaleService.textTranslationKey;

function targets(data: ProjectData, shapeId: string): readonly ReuseTarget[] {
  const shapes = textShapes(data);
  const shape = shapes.find(({ id }) => id === shapeId);
  const texts = new Map<string, string>();
  for (const other of shapes) {
    const key = keyOf(other);
    const text = other.text?.trim();
    if (text && !texts.has(key)) texts.set(key, text);
  }
  if (shape) texts.delete(keyOf(shape));
  return [...texts].map(([key, text]) => ({ key, label: menuLabel(text) }));
}

function menuLabel(text: string): string {
  const characters = [...text.replaceAll("\n", " ").trim()];
  return characters.length > MENU_LABEL_LENGTH
    ? `${characters.slice(0, MENU_LABEL_LENGTH).join("")}\u2026`
    : characters.join("");
}

/** The shape joins a string: its own text and translations give way to it. */
function link(data: ProjectData, shapeId: string, targetKey: string): ProjectData {
  const shapes = textShapes(data);
  const shape = shapes.find(({ id }) => id === shapeId);
  const member = shapes.find((other) => keyOf(other) === targetKey);
  if (!shape || !member?.text || keyOf(shape) === targetKey) return data;

  const isNamedAfterShape = shapes.some(({ id }) => id === targetKey);
  const sharedKey = isNamedAfterShape ? newId() : targetKey;
  const shared = isNamedAfterShape ? rekeyed(data, targetKey, sharedKey) : data;
  const { text, richText } = member;
  const joined = withTextShapes(shared, (other) =>
    other.id === shapeId ? { ...other, text, richText, translationKey: sharedKey } : other,
  );
  // Older documents name shared strings after a shape, which may be the one that leaves.
  const isShownByOthers = textShapes(joined).some((other) => keyOf(other) === shapeId);
  const freed = isShownByOthers
    ? rekeyed(joined, shapeId, newId())
    : withoutString(joined, shapeId);
  return dropOrphanedKeys(freed, [keyOf(shape)]);
}

/**
 * The string under another key, for all shapes that show it. Words that a shape had for itself alone are
 * shared without the style that only this shape has.
 */
function rekeyed(data: ProjectData, from: string, to: string): ProjectData {
  const moved = withTextShapes(data, (shape) =>
    keyOf(shape) === from ? { ...shape, translationKey: to } : shape,
  );
  const { localeState } = data;
  if (!localeState) return moved;
  const [owner, ...others] = textShapes(data).filter((shape) => keyOf(shape) === from);
  const state = LocaleService.moveTextOverrides(localeState, from, to);
  const wasAlone = owner?.id === from && others.length === 0;
  return { ...moved, localeState: wasAlone ? withOwnStyle(state, localeState, owner, to) : state };
}

/** The owner looks as before; the others get its words in the style of the base. */
function withOwnStyle(
  state: LocaleState,
  before: LocaleState,
  owner: CanvasShapeModel,
  translationKey: string,
): LocaleState {
  return writeAllOverrides(state, (entries, code) => {
    const own = LocaleService.mergedOverride(owner, code, before);
    if (own.richText === undefined || own.text === undefined) return;
    const string = LOCALE_OVERRIDE_FIELDS.filter((field) => field !== "text").reduce(
      (override, field) => takingBack(owner, override, field),
      own,
    );
    entries.write({ ...owner, translationKey }, own, string);
  });
}

/** The shapes leave their strings, each with a copy of the translations. */
function unlink(data: ProjectData, ids: ReadonlySet<string>): ProjectData {
  const leaves = ({ id, translationKey }: CanvasShapeModel) =>
    ids.has(id) && translationKey !== undefined;
  const leaving = textShapes(data).filter(leaves);
  if (leaving.length === 0) return data;
  const localeState =
    data.localeState &&
    writeAllOverrides(data.localeState, (entries) => {
      for (const shape of leaving) entries.replace(shape.id, entries.of(shape));
    });
  const left = withTextShapes({ ...data, localeState }, (shape) =>
    leaves(shape) ? { ...shape, translationKey: undefined } : shape,
  );
  return dropOrphanedKeys(left, sharedKeysOf(data, ids));
}

/** Whether any language changes these shapes or translates a string that they share. */
function hasOverrides(data: ProjectData, ids: ReadonlySet<string>): boolean {
  const sharedKeys = sharedKeysOf(data, ids);
  return Object.values(data.localeState?.overrides ?? {}).some((entries) =>
    Object.entries(entries).some(
      ([key, override]) =>
        (ids.has(key) && !LocaleService.isEmptyOverride(override)) ||
        (sharedKeys.has(key) && (LocaleService.hasTextContent(override) || override.richText)),
    ),
  );
}

/** The shapes look alike in all languages again; shared strings lose their translations everywhere. */
function resetAll(data: ProjectData, ids: ReadonlySet<string>): ProjectData {
  if (!data.localeState || !hasOverrides(data, ids)) return data;
  const kept = LocaleService.keepingOverrideKeys(data.localeState, (key) => !ids.has(key));
  const localeState = [...sharedKeysOf(data, ids)].reduce(LocaleService.stripTextOverrides, kept);
  return { ...data, localeState };
}

function sharedKeysOf(data: ProjectData, ids: ReadonlySet<string>): ReadonlySet<string> {
  const shapes = textShapes(data).filter(({ id }) => ids.has(id));
  return new Set(shapes.flatMap(({ translationKey }) => translationKey ?? []));
}

function textShapes({ rows }: ProjectData): readonly CanvasShapeModel[] {
  return rows.flatMap((row) => row.shapes).filter(({ type }) => type === "text");
}

function withTextShapes(
  data: ProjectData,
  edit: (shape: CanvasShapeModel) => CanvasShapeModel,
): ProjectData {
  return {
    ...data,
    rows: mapShapes(data.rows, (shape) => (shape.type === "text" ? edit(shape) : shape)),
  };
}

/** Removes the translations of those strings that no text shape shows any more. */
function dropOrphanedKeys(data: ProjectData, keys: Iterable<string>): ProjectData {
  const used = new Set(textShapes(data).flatMap((shape) => [keyOf(shape), shape.id]));
  return [...keys].filter((key) => !used.has(key)).reduce(withoutString, data);
}

function withoutString(data: ProjectData, key: string): ProjectData {
  const { localeState } = data;
  return localeState
    ? { ...data, localeState: LocaleService.stripTextOverrides(localeState, key) }
    : data;
}
