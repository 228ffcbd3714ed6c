/** What other programs do to an open project: their translations are merged, all else is told. */
import { isJsonRecord } from "#domain/core/json.ts";
import type { UndoStep } from "#domain/document/UndoHistory.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import { PageTranslations } from "#domain/localization/translations/PageTranslations.ts";
import { pageCatalog } from "#shared/pageCatalog.ts";
import type { CatalogNews, SavedCatalog } from "#shared/services/projectServices.ts";
import { readPreference, writePreference } from "#page/lib/preferences.ts";
import type { EditorData } from "./store/EditorData.ts";
import type { EditorStore } from "./store/EditorStore.ts";
import { openTexts } from "./store/openTexts.ts";

/** The preference with what the user is yet to be told of projects, by their id. */
const UNTOLD = "untoldNotices";

function untold(): Readonly<Record<string, readonly string[]>> {
  const stored = readPreference(UNTOLD);
  return isJsonRecord(stored) ? (stored as Record<string, readonly string[]>) : {};
}

export function tellOnceOpen(projectId: string, ...notices: readonly string[]): void {
  if (notices.length === 0) return;
  const { [projectId]: earlier = [], ...others } = untold();
  writePreference(UNTOLD, { ...others, [projectId]: [...earlier, ...notices] });
}

export function tellUntold(store: EditorStore, projectId: string): void {
  const { [projectId]: notices, ...others } = untold();
  if (!notices) return;
  for (const notice of notices) takeIn(store, projectId, { notice });
  writePreference(UNTOLD, others);
}

/** What lay in the catalog as the project was read. */
export function openCatalog(store: EditorStore, projectId: string, news: CatalogNews): void {
  const memory = CatalogMemory.decode(news.memory ?? "");
  const hasNone = memory.cells.size === 0 && !news.catalog;
  const { document } = store.getState();
  const catalogMemory = hasNone ? CatalogMemory.first(PageTranslations.of(document)) : memory;
  store.setState({ catalogMemory });
  takeIn(store, projectId, news);
}

/** Asks at each focus of the window, for as long as the project's editor shows. */
export function followChanges(store: EditorStore, projectId: string): () => void {
  // Who comes back only to leave the project, or to close the window, hears of them, too.
  const ask = () => store.getState().flushAfter(askForChanges(store, projectId).then(() => true));
  window.addEventListener("focus", ask);
  return () => window.removeEventListener("focus", ask);
}

/** Never fails: the document has translations, too. */
async function askForChanges(store: EditorStore, projectId: string): Promise<void> {
  const state = store.getState();
  const merged = CatalogMemory.mergedVersion(state.catalogMemory, openTexts(state)) ?? "";
  try {
    takeIn(store, projectId, await host.readTranslations(projectId, merged));
  } catch (error) {
    console.warn("Changed translations couldn't be read; the next focus asks again", error);
  }
}

/** Saves the text of that state, and brings its translations into the catalog that the page has merged. */
export async function saveProject(
  store: EditorStore,
  projectId: string,
  projectJson: string,
  state: EditorData,
  isEdited: boolean,
): Promise<void> {
  const memory = withoutUndone(store.getState().catalogMemory, state);
  store.setState({ catalogMemory: memory });
  const { catalog, written } = pageCatalog(state.document, memory, openTexts(state));
  const answer = await host.saveProject(projectId, projectJson, catalog, isEdited);
  const { version, catalog: newer, ...outside } = answer;
  if (version !== undefined) store.setState({ catalogMemory: { ...written, version } });
  takeIn(store, projectId, outside);
  const count = newer ? (refused.get(store) ?? 0) + 1 : 0;
  refused.set(store, count % MOST_REFUSED);
  if (newer && count < MOST_REFUSED) takeIn(store, projectId, { catalog: newer });
}

/** A catalog that is newer at each save doesn't come to rest: it waits, and nobody waits for it. */
const MOST_REFUSED = 10;
/** How many saves in a row found a newer catalog. */
const refused = new WeakMap<EditorStore, number>();

/**
 * A language that the user removes takes its words out of the file. One whose adding he takes back leaves
 * there what it found.
 */
function withoutUndone(memory: CatalogMemory, { document, history }: EditorData): CatalogMemory {
  const isThere = ({ snapshot }: UndoStep, code: string) => LocaleEditing.hasLocale(snapshot, code);
  return CatalogMemory.languages(memory).reduce((known, code) => {
    if (LocaleEditing.hasLocale(document, code)) return known;
    const isUndone = history.redo.slice(-1).some((step) => isThere(step, code));
    const isRemoved = !isUndone && history.undo.some((step) => isThere(step, code));
    return isRemoved ? known : CatalogMemory.withoutLanguage(known, code);
  }, memory);
}

/** What is told once for each opening of a project, or for as long as it holds. */
const told = new WeakMap<
  EditorStore,
  { readonly replaced?: string; readonly problem?: string | undefined }
>();

function takeIn(store: EditorStore, projectId: string, answer: SavedCatalog): void {
  const { notice, problem, catalog } = answer;
  const earlier = told.get(store) ?? {};
  const replaced = earlier.replaced === undefined ? answer.replaced : undefined;
  told.set(store, { ...earlier, ...(replaced !== undefined && { replaced }), problem });
  const news = [notice, replaced].filter((each) => each !== undefined);
  const { isLeft, notices = [], mergeTranslations } = store.getState();
  if (isLeft) {
    tellOnceOpen(projectId, ...news);
    return;
  }
  if (news.length > 0) store.setState({ notices: [...new Set([...notices, ...news])] });
  if (problem !== earlier.problem) store.setState({ catalogProblem: problem });
  if (catalog) mergeTranslations(catalog);
}
