/**
 * Writes to the override entries of a language state. No entry is stored empty and no language
 * without entries; a write that changes nothing gives back the very same state.
 */
import { deepEqual } from "#domain/core/deepEqual.ts";
import { UNKNOWN_KEYS, unknownKeysOf } from "#domain/core/json.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import type {
  LocaleOverrides,
  LocaleState,
  ShapeLocaleOverride,
} from "#domain/document/LocaleState.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleOverrideField } from "./LocaleOverrideField.ts";
import { isEmptyOverride, withoutUnsetFields, withTextContent } from "./overrideEntry.ts";
import { entryBesideString, mergedEntry, textTranslationKey } from "./sharedStrings.ts";

/** One language's entries while they are written to, copied at the first change. */
class OverrideWriter {
  #entries: Record<string, ShapeLocaleOverride>;
  #isChanged = false;

  constructor(entries: LocaleOverrides | undefined) {
    this.#entries = entries ?? StringMap.empty();
  }

  /** The entries if any were changed. */
  get changedEntries(): LocaleOverrides | undefined {
    return this.#isChanged ? this.#entries : undefined;
  }

  entry(key: string): ShapeLocaleOverride | undefined {
    return this.#entries[key];
  }

  set(key: string, override: ShapeLocaleOverride | undefined): void {
    const stored = this.#entries[key];
    if (override && !isEmptyOverride(override)) {
      const entry = withoutUnsetFields(override);
      if (!stored || !deepEqual(stored, entry)) this.#changeable()[key] = entry;
    } else if (stored) {
      delete this.#changeable()[key];
    }
  }

  /** Sets an entry that keeps the unknown keys of the one that it replaces. */
  replace(key: string, override: ShapeLocaleOverride | undefined): void {
    const stored = this.#entries[key];
    const unknownKeys = stored && unknownKeysOf(stored);
    this.set(
      key,
      override && unknownKeys ? { ...override, [UNKNOWN_KEYS]: unknownKeys } : override,
    );
  }

  /** All that the language changes of the shape. */
  of(shape: CanvasShapeModel): ShapeLocaleOverride {
    return mergedEntry(shape, this.entry(shape.id), this.entry(textTranslationKey(shape)));
  }

  /**
   * Stores all that the language changes of the shape. Where it shares its string, the words that
   * all of its texts show, with their format, change only when they are given as `string`.
   */
  write(
    shape: CanvasShapeModel,
    override: ShapeLocaleOverride,
    string?: ShapeLocaleOverride,
  ): void {
    const key = textTranslationKey(shape);
    if (key === shape.id) {
      this.replace(shape.id, override);
      return;
    }
    if (string) this.set(key, withTextContent(this.entry(key) ?? {}, string));
    const stored = this.entry(shape.id);
    // In older documents, the words under this id are those of another text.
    const isStringOfOthers = stored?.text !== undefined;
    this.replace(
      shape.id,
      isStringOfOthers
        ? withTextContent(override, stored)
        : entryBesideString(shape, override, this.entry(key)),
    );
  }

  #changeable(): Record<string, ShapeLocaleOverride> {
    if (!this.#isChanged) this.#entries = StringMap.copy(this.#entries);
    this.#isChanged = true;
    return this.#entries;
  }
}

/** Applies any number of writes to one language's entries. */
export function writeOverrides(
  state: LocaleState,
  localeCode: string,
  write: (entries: OverrideWriter) => void,
): LocaleState {
  const writer = new OverrideWriter(state.overrides[localeCode]);
  write(writer);
  const entries = writer.changedEntries;
  if (!entries) return state;
  const overrides =
    Object.keys(entries).length === 0
      ? StringMap.without(state.overrides, localeCode)
      : StringMap.with(state.overrides, localeCode, entries);
  return { ...state, overrides };
}

/** Applies the writes to the entries of each language that has any. */
export function writeAllOverrides(
  state: LocaleState,
  write: (entries: OverrideWriter, localeCode: string) => void,
): LocaleState {
  return Object.keys(state.overrides).reduce(
    (written, localeCode) =>
      writeOverrides(written, localeCode, (entries) => write(entries, localeCode)),
    state,
  );
}

/** Replaces the entry under the shape's id; none, or an empty one, removes it. */
export function setShapeOverride(
  state: LocaleState,
  localeCode: string,
  shapeId: string,
  override: ShapeLocaleOverride | undefined,
): LocaleState {
  return writeOverrides(state, localeCode, (entries) => entries.replace(shapeId, override));
}

/** Sets a plain translation, dropping a formatted one; an empty text clears it. */
export function setTextOverride(
  state: LocaleState,
  localeCode: string,
  key: string,
  text: string | undefined,
): LocaleState {
  return writeOverrides(state, localeCode, (entries) =>
    entries.set(key, withTextContent(entries.entry(key) ?? {}, { text: text || undefined })),
  );
}

/** Removes the translations under the key from every language. */
export function stripTextOverrides(state: LocaleState, key: string): LocaleState {
  return Object.keys(state.overrides).reduce(
    (stripped, localeCode) => setTextOverride(stripped, localeCode, key, undefined),
    state,
  );
}

/**
 * Writes each language's translation under one key under another one too. When it moves, a mere format
 * of the base's words stays with the shape that has it.
 */
export function copyTextOverrides(
  state: LocaleState,
  fromKey: string,
  toKey: string,
  removesSource = false,
): LocaleState {
  return writeAllOverrides(state, (entries) => {
    const source = entries.entry(fromKey);
    if (!source || !LocaleOverrideField.isSet("text", source)) return;
    if (removesSource && source.text === undefined) return;
    entries.set(toKey, withTextContent(entries.entry(toKey) ?? {}, source));
    if (removesSource) entries.set(fromKey, withTextContent(source, {}));
  });
}

export function moveTextOverrides(state: LocaleState, fromKey: string, toKey: string): LocaleState {
  return copyTextOverrides(state, fromKey, toKey, true);
}

/** Only the entries whose key passes; a language that keeps them all keeps its very map. */
export function keepingOverrideKeys(
  state: LocaleState,
  keeps: (key: string) => boolean,
): LocaleState {
  const languages = Object.entries(state.overrides);
  const kept = languages
    .map(([localeCode, entries]) => [localeCode, keepingKeys(entries, keeps)] as const)
    .filter(([, entries]) => Object.keys(entries).length > 0);
  const isSame =
    kept.length === languages.length && kept.every(([code, map]) => map === state.overrides[code]);
  return isSame ? state : { ...state, overrides: StringMap.from(kept) };
}

function keepingKeys(entries: LocaleOverrides, keeps: (key: string) => boolean): LocaleOverrides {
  const all = Object.entries(entries);
  const kept = all.filter(([key]) => keeps(key));
  return kept.length === all.length ? entries : StringMap.from(kept);
}
