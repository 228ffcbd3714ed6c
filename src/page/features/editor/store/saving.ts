/** Saves the open document and reclaims the files that nothing names any more. */
import { failureText } from "#domain/core/failureText.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ImageResources } from "#domain/document/ImageResources.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ResourceReferences } from "#domain/document/ResourceReferences.ts";
import type { EditorHost } from "./EditorHost.ts";
import type { EditorData } from "./EditorData.ts";
import type { FileQueue } from "./fileQueue.ts";
import type { UnwrittenFiles } from "./unwrittenFiles.ts";

const SAVE_DELAY_MS = 300;
/**
 * Work without a pause is saved this often, whatever is still open: with the time that the save
 * takes, a crash costs no more than two seconds.
 */
const LONGEST_UNSAVED_MS = 1500;
/** The wait after a save that failed: a full disk may have room again. */
const RETRY_DELAY_MS = 5000;

/** The editor's store as far as the modules under it need it. */
export interface DataStore<State extends EditorData = EditorData> {
  readonly getState: () => State;
  readonly setState: (patch: Partial<EditorData>) => void;
  readonly subscribe: (listener: () => void) => () => void;
}

interface SavingOptions {
  readonly store: DataStore;
  readonly host: EditorHost;
  readonly files: FileQueue;
  readonly unwritten: UnwrittenFiles;
  readonly projectName: string;
  /** True while quick edits still merge into one undo step: their save waits for the end. */
  readonly isMerging: () => boolean;
  /** The document with what is being typed. */
  readonly current: () => ProjectData;
}

export function createSaving(options: SavingOptions) {
  const { store, host, files, unwritten, isMerging, current } = options;
  const { getState: get, setState: set } = store;
  let { projectName } = options;
  let dirty = false;
  /** When the oldest unsaved change was made. */
  let dirtySince: number | undefined;
  /** How many edits there were, and how many of them the disk has. */
  let edits = 0;
  let savedEdits = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** The moment that the timer waits for. */
  let dueAt: number | undefined;
  let lastSave: Promise<void> = Promise.resolve();
  /** How many saves are under way: until they end, the disk has an older document. */
  let writing = 0;

  /** The pictures that documents named at earlier clean-ups: they go once nothing names them. */
  const imageCandidates = new Set<string>();
  const imagesByDocument = new WeakMap<ProjectData, ReadonlySet<string>>();

  function imagesOf(document: ProjectData): ReadonlySet<string> {
    const known = imagesByDocument.get(document);
    if (known) return known;
    const images = ImageResources.referenced(document);
    imagesByDocument.set(document, images);
    return images;
  }

  const isOverdue = () => dirtySince !== undefined && Date.now() - dirtySince >= LONGEST_UNSAVED_MS;

  function saveAfter(delay: number): void {
    // Letters can come so quickly that a timer set anew with each would never end.
    if (dueAt !== undefined && dueAt <= Date.now()) return;
    clearTimeout(timer);
    dueAt = Date.now() + delay;
    // In the middle of a drag nothing is cleaned away.
    timer = setTimeout(() => void (isMerging() ? save() : saveAndPrune()), delay);
  }

  const isSaved = () => !dirty && !unwritten.hasRefused(get().document);

  /** What the user looks at and what others wrote is no edit: it gives way to a newer document. */
  function schedule(isEdit = true): void {
    if (get().isLeft) return;
    dirty = true;
    if (isEdit) edits += 1;
    dirtySince ??= Date.now();
    saveAfter(Math.min(SAVE_DELAY_MS, Math.max(0, dirtySince + LONGEST_UNSAVED_MS - Date.now())));
  }

  function failed(error: unknown): void {
    dirty = true;
    saveAfter(RETRY_DELAY_MS);
    console.error("Failed to save project", error);
    set({ saveError: `Failed to save project: ${failureText(error)}` });
  }

  /** Saves never overlap; each writes the document as it was when it began. */
  function save(): Promise<void> {
    clearTimeout(timer);
    dueAt = undefined;
    if (get().isLeft || isSaved()) return lastSave;
    if (isMerging() && !isOverdue()) {
      // A drag may be held still for long before it ends.
      schedule();
      return lastSave;
    }
    dirty = false;
    dirtySince = undefined;
    unwritten.tryAgain();
    writing += 1;
    lastSave = lastSave
      .then(async () => {
        const document = unwritten.savable(current());
        const text = DocumentEncoder.projectJson(ProjectData.stamped(document, projectName));
        const count = edits;
        await host.saveProject(text, get(), count > savedEdits);
        savedEdits = count;
      })
      .finally(() => {
        writing -= 1;
      })
      .then(() => {
        const { saveError, document } = get();
        if (saveError !== undefined && !unwritten.hasRefused(document)) {
          set({ saveError: undefined });
        }
      })
      .catch(failed);
    return lastSave;
  }

  const mayPrune = () => isSaved() && writing === 0 && !isMerging();

  /** The document, and those that an undo or a redo can bring back. */
  function reachableDocuments(): readonly ProjectData[] {
    const { document, history } = get();
    return [document, ...[...history.undo, ...history.redo].map((step) => step.snapshot)];
  }

  async function pruneImages(): Promise<void> {
    if (!host.pruneImages || !mayPrune()) return;
    const retained = new Set(reachableDocuments().flatMap((document) => [...imagesOf(document)]));
    for (const name of retained) imageCandidates.add(name);
    for (const name of ImageResources.referenced(host.clipboard.copied)) retained.add(name);
    for (const name of unwritten.standIns()) retained.add(name);
    const candidates = [...imageCandidates].filter((name) => !retained.has(name));
    if (candidates.length === 0) return;
    const removed = await host.pruneImages(candidates, [...retained]);
    for (const name of removed) imageCandidates.delete(name);
  }

  async function pruneFonts(force: boolean): Promise<void> {
    if (!host.pruneFonts || !mayPrune()) return;
    const used = ResourceReferences.fontNames(get().document);
    await host.pruneFonts(used, retainedFontNames(), force);
  }

  /** Every text and font name that anything holds. Gathered only once a clean-up asks for them. */
  function* retainedFontNames(): Iterable<string> {
    const { clipboard } = host;
    const documents = reachableDocuments();
    // A text that is still being typed names fonts too.
    yield* ResourceReferences.strings([documents, clipboard, get().textEdit]);
    yield* ResourceReferences.fontNames(...documents);
    const { shapes = [], localeState } = clipboard.copied ?? {};
    const overrides = Object.values(localeState?.overrides ?? {}).flatMap(Object.values);
    yield* ResourceReferences.fontNamesInModels([...shapes, ...overrides]);
  }

  async function saveAndPrune(force = false): Promise<void> {
    await save();
    await files.add(async () => {
      await pruneImages();
      await pruneFonts(force);
    });
  }

  /** The folder of a project that opens may hold pictures from earlier runs that nothing names. */
  async function cleanupResources(): Promise<void> {
    await files.add(async () => {
      if (!host.pruneImages || !host.listResources) return;
      for (const name of await host.listResources()) {
        if (ImageResources.isReclaimable(name)) imageCandidates.add(name);
      }
    });
    await saveAndPrune(true);
  }

  return {
    schedule,
    failed,
    /** The delay of an unsaved change counts anew. */
    reschedule: (): void => {
      if (dirty) schedule();
    },
    saveAndPrune,
    cleanupResources,
    isSaved,
    setProjectName: (name: string): void => {
      if (name === projectName) return;
      projectName = name;
      schedule();
    },
  };
}
