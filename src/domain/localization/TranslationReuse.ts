import { newId } from "../core/newId.ts";
import { ProjectData } from "../document/ProjectData.ts";
import type { CanvasShapeModel } from "../document/records.ts";
import { LocaleService } from "./LocaleService.ts";
import { mapShapes } from "./mapRows.ts";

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

/** In characters, before a label is cut. */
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

  const sharedKey = member.translationKey ?? newId();
  let state = ProjectData.resolvedLocaleState(data);
  if (sharedKey !== targetKey) {
    state = LocaleService.moveTextOverrides(state, targetKey, sharedKey);
  }
  // Older documents share strings under the id of a shape, which may be the one that leaves.
  const isShownByOthers = shapes.some((other) => other !== shape && keyOf(other) === shapeId);
  if (!isShownByOthers) state = LocaleService.stripTextOverrides(state, shapeId);

  const { text, richText } = member;
  const rows = mapShapes(data.rows, (other) => {
    if (other.type !== "text") return other;
    if (other.id === shapeId) return { ...other, text, richText, translationKey: sharedKey };
    const joins = keyOf(other) === targetKey && other.translationKey !== sharedKey;
    return joins ? { ...other, translationKey: sharedKey } : other;
  });
  return dropOrphanedKey({ ...data, rows, localeState: data.localeState && state }, keyOf(shape));
}

/** The shape leaves its string with a copy of the translations. */
function unlink(data: ProjectData, shapeId: string): ProjectData {
  const shape = textShapes(data).find(({ id }) => id === shapeId);
  const sharedKey = shape?.translationKey;
  if (sharedKey === undefined) return data;
  const localeState =
    data.localeState && LocaleService.copyTextOverrides(data.localeState, sharedKey, shapeId);
  const rows = mapShapes(data.rows, (other) =>
    other.type === "text" && other.id === shapeId ? { ...other, translationKey: undefined } : other,
  );
  return dropOrphanedKey({ ...data, rows, localeState }, sharedKey);
}

/** Whether any language changes these shapes or translates a string that they share. */
function hasOverrides(data: ProjectData, ids: ReadonlySet<string>): boolean {
  const sharedKeys = sharedKeysOf(data, ids);
  return Object.values(data.localeState?.overrides ?? {}).some((entries) =>
    Object.entries(entries).some(
      ([key, override]) =>
        (ids.has(key) && !LocaleService.isEmptyOverride(override)) ||
        (sharedKeys.has(key) && LocaleService.hasTextContent(override)),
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

/** Removes the translations of a string that no text shape shows any more. */
function dropOrphanedKey(data: ProjectData, key: string): ProjectData {
  const isUsed = textShapes(data).some((shape) => keyOf(shape) === key || shape.id === key);
  if (isUsed || !data.localeState) return data;
  return { ...data, localeState: LocaleService.stripTextOverrides(data.localeState, key) };
}
