/*
 * Implements the screenshot API on plain arrays, so that sync code can be tested without a server.
 * Each operation passes through one gate, which records the call, asks whether it should fail, and
 * only then touches the sets. Tests write a set as a string of letters, one for each screenshot,
 * and read it back in the same form to compare content and order. Faults can strike before or
 * after the change is made, which lets a test tell a refused call from one whose answer was lost.
 */
import type { ASCAppScreenshot } from "#domain/appStoreConnect/records/ASCAppScreenshot.ts";
import { MAX_SET_SIZE } from "#domain/appStoreConnect/records/ASCAppScreenshotSet.ts";
import type { ASCScreenshotApi } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotApi.ts";
import { APP_STORE_CONNECT, StoreCallError } from "#domain/store/StoreCallError.ts";
import type { StoreFailure } from "#domain/store/StoreCallError.ts";

type Attributes = ASCAppScreenshot["attributes"];

interface StoredSet {
  readonly id: string;
  /**
   * The kind and id of the parent as one text, such as "versionLocalization:english", so that
   * parents of different kinds with the same id stay apart.
   */
  readonly parentKey: string;
  readonly displayType: string;
  /**
   * The array is replaced on deletion and reordering but extended in place by a reservation, so it
   * must not be handed out uncopied.
   */
  screenshots: { readonly id: string; attributes: Attributes }[];
}

export interface CallFault {
  readonly failure: StoreFailure;
  /** Whether the store does what it was asked before the answer is lost. */
  readonly takesEffect?: boolean;
}

/**
 * The store says no and changes nothing, since `takesEffect` is left out.
 */
export const refused = (status: number, message = "Refused"): CallFault => ({
  failure: { kind: "http", status, message },
});
/**
 * The hard case for a caller: the change has been made, yet the error doesn't tell.
 */
export const lineDropped: CallFault = {
  failure: { kind: "transport", transport: "ambiguous", message: "The line was dropped" },
  takesEffect: true,
};
export const offline: CallFault = {
  failure: { kind: "transport", transport: "offline", message: "Offline" },
};

/** The screenshot sets of a store in memory, without a line in between. */
export class FakeScreenshotSets {
  /** Each call as "operation first-argument". */
  readonly calls: string[] = [];
  /** Decides for each call whether it fails. */
  faultFor: (call: string) => CallFault | undefined = () => undefined;
  /** What a committed screenshot becomes; by default it is complete at once. */
  committed: (attributes: Attributes) => Attributes = (attributes) => ({
    ...attributes,
    assetDeliveryState: { state: "COMPLETE" },
  });
  readonly #sets: StoredSet[] = [];
  #lastId = 0;

  /** A set that holds a complete screenshot for each letter; its id. */
  add(letters: string, localizationId = "english", displayType = "APP_IPHONE_67"): string {
    const set = this.#create(`versionLocalization:${localizationId}`, displayType);
    // In a new store, add("ab") makes set-1 with the screenshots a-2 and b-3, as one counter
    // serves both. A letter given twice makes two screenshots with the same checksum and different
    // ids.
    set.screenshots = [...letters].map((letter) => ({
      id: this.#newId(`${letter}-`),
      attributes: {
        fileName: `${letter}.png`,
        sourceFileChecksum: letter,
        imageAsset: { templateUrl: "", width: 1290, height: 2796 },
        assetDeliveryState: { state: "COMPLETE" },
      },
    }));
    return set.id;
  }

  /** Somebody else deletes the screenshots of these letters. */
  remove(setId: string, letters: string): void {
    const set = this.#set(setId);
    // The letters must be given in upper case, as `letters` shows them; "?" takes those without a
    // checksum. Positions in the text stand for positions in the set, which holds as long as each
    // checksum is a single character.
    const left = [...this.letters(setId)].map((letter) => !letters.includes(letter));
    set.screenshots = set.screenshots.filter((_, index) => left[index]);
  }

  /** The screenshots of a set by their letters; "?" for one without its file. */
  letters(setId: string): string {
    const { screenshots } = this.#set(setId);
    return screenshots
      .map(({ attributes }) => attributes.sourceFileChecksum?.toUpperCase() ?? "?")
      .join("");
  }

  get setCount(): number {
    return this.#sets.length;
  }

  /** The next call of an operation fails, or as many as there are faults. */
  failNext(operation: keyof ASCScreenshotApi, ...faults: readonly CallFault[]): void {
    // Used up from the front. With `offline` and `lineDropped` for deleteScreenshot, the first
    // deletion fails without effect, the second deletes and fails, and the third is left to the
    // rule from before.
    const left = [...faults];
    // Keeps the former rule in the chain, so several calls of `failNext` add up. Assigning
    // `faultFor` directly afterwards drops them.
    const before = this.faultFor;
    this.faultFor = (call) =>
      call.split(" ")[0] === operation && left.length > 0 ? left.shift() : before(call);
  }

  readonly api: ASCScreenshotApi = {
    listScreenshotSets: (parent) =>
      this.#call("listScreenshotSets", parent.id, () =>
        this.#sets
          .filter(({ parentKey }) => parentKey === `${parent.kind}:${parent.id}`)
          .map(({ id, displayType }) => ({
            id,
            attributes: { screenshotDisplayType: displayType },
          })),
      ),
    createScreenshotSet: (parent, displayType) =>
      this.#call("createScreenshotSet", parent.id, () => ({
        id: this.#create(`${parent.kind}:${parent.id}`, displayType).id,
        attributes: { screenshotDisplayType: displayType },
      })),
    // Copies the array, because a later reservation would otherwise grow a list that the caller
    // already holds. The entries themselves are shared.
    listScreenshots: (setId) =>
      this.#call("listScreenshots", setId, () => [...this.#set(setId).screenshots]),
    screenshot: (id) => this.#call("screenshot", id, () => this.#find(id)[1]),
    listScreenshotOrder: (setId) =>
      this.#call("listScreenshotOrder", setId, () =>
        this.#set(setId).screenshots.map(({ id }) => id),
      ),
    setScreenshotOrder: (setId, ids) =>
      this.#call("setScreenshotOrder", setId, () => {
        const set = this.#set(setId);
        const held = set.screenshots.map(({ id }) => id);
        // Sorted copies are compared, so order doesn't matter but missing, foreign and repeated
        // ids do: "a,a" against a set of "a,b" is refused, and the set stays as it was.
        if (held.toSorted().join() !== ids.toSorted().join()) throw refusal(409, "Name each once");
        set.screenshots = ids.map((id) => set.screenshots.find((each) => each.id === id)!);
      }),
    deleteScreenshot: (id) =>
      this.#call("deleteScreenshot", id, () => {
        const [set, screenshot] = this.#find(id);
        set.screenshots = set.screenshots.filter((each) => each !== screenshot);
      }),
    // Recorded by file name, not by set, as "reserveScreenshot a.png". The new entry has no
    // checksum, so `letters` shows "?" until it is committed.
    reserveScreenshot: (setId, fileName, fileSize) =>
      this.#call("reserveScreenshot", fileName, () => {
        const { screenshots } = this.#set(setId);
        // Checked before the push, so a full set stays at its limit.
        if (screenshots.length >= MAX_SET_SIZE) throw refusal(409, "The set is full");
        const operation = { method: "PUT", url: "", length: 1, offset: 0, requestHeaders: [] };
        const screenshot = {
          id: this.#newId("new-"),
          attributes: {
            fileName,
            fileSize,
            uploadOperations: [operation],
            assetDeliveryState: { state: "AWAITING_UPLOAD" },
          },
        };
        screenshots.push(screenshot);
        return screenshot;
      }),
    // Keeps nothing of the bytes; the call exists to be recorded and to fail on demand.
    uploadChunk: (_, file) => this.#call("uploadChunk", file.id, () => {}),
    commitScreenshot: (id, file) =>
      this.#call("commitScreenshot", id, () => {
        const [, screenshot] = this.#find(id);
        // The checksum is set before `committed` sees the attributes, so a test's own version of
        // it can keep, change or drop it.
        screenshot.attributes = this.committed({
          ...screenshot.attributes,
          sourceFileChecksum: file.md5,
        });
      }),
  };

  /**
   * Being async, it turns errors thrown by `act` into rejections, as a real call would give them.
   * Failed calls are recorded as well. If a fault takes effect and `act` itself refuses, the
   * caller gets that refusal instead of the fault.
   */
  async #call<T>(operation: string, argument: string, act: () => T): Promise<T> {
    const call = `${operation} ${argument}`;
    this.calls.push(call);
    const fault = this.faultFor(call);
    if (!fault) return act();
    if (fault.takesEffect) act();
    throw new StoreCallError(fault.failure, APP_STORE_CONNECT);
  }

  #create(parentKey: string, displayType: string): StoredSet {
    const set = { id: this.#newId("set-"), parentKey, displayType, screenshots: [] };
    this.#sets.push(set);
    return set;
  }

  #newId(prefix: string): string {
    // Shared by sets and screenshots, so no id occurs twice in one store.
    this.#lastId += 1;
    return `${prefix}${this.#lastId}`;
  }

  #set(id: string): StoredSet {
    const set = this.#sets.find((each) => each.id === id);
    if (!set) throw refusal(404, `There is no set ${id}`);
    return set;
  }

  /**
   * Returns the live entries, so that callers can change them in place. It searches the sets in
   * turn, since a screenshot's id doesn't name its set.
   */
  #find(id: string): [StoredSet, StoredSet["screenshots"][number]] {
    for (const set of this.#sets) {
      const screenshot = set.screenshots.find((each) => each.id === id);
      if (screenshot) return [set, screenshot];
    }
    throw refusal(404, `There is no screenshot ${id}`);
  }
}

function refusal(status: number, message: string): StoreCallError {
  return new StoreCallError({ kind: "http", status, message }, APP_STORE_CONNECT);
}
