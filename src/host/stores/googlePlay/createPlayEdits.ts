import { createSerialQueue, type SerialQueue } from "#domain/core/createSerialQueue.ts";
import { isJsonRecord, type JsonValue } from "#domain/core/json.ts";
import { takeOut } from "#domain/core/takeOut.ts";
import type { GPEdit } from "#domain/googlePlay/GPEdit.ts";
import { StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import { storePathSegment } from "#domain/store/storePathSegment.ts";
import type { StoreHttp } from "../storeHttp.ts";

interface OpenEdit {
  /** Lets the app's next edit begin. */
  readonly endTurn: () => void;
  readonly transfers: AbortController;
  /** Present once the commit has been sent. */
  commit?: Promise<unknown>;
}

/** What became of a commit is worth a longer wait for the connection. */
const COMMIT_END_POLICY: StoreRetryPolicy = {
  ...StoreRetryPolicy.DEFAULT,
  maxAttempts: 5,
  baseDelayMs: 1000,
};

/**
 * The edits in which an app's changes gather, one at a time for each app: Google Play ends an open
 * edit as soon as the same account opens another one.
 */
export function createPlayEdits(http: StoreHttp) {
  const queues = new Map<string, SerialQueue>();
  const edits = new Map<string, OpenEdit>();

  /** Waits until the app has no open edit. */
  function takeTurn(packageName: string): Promise<() => void> {
    const queue = queues.get(packageName) ?? createSerialQueue();
    queues.set(packageName, queue);
    return new Promise((begin) => {
      void queue(() => new Promise<void>((endTurn) => begin(endTurn)));
    });
  }

  async function insert(packageName: string): Promise<GPEdit> {
    const path = editsPath(packageName);
    const endTurn = await takeTurn(packageName);
    try {
      const id = http.decoded(await http.data({ method: "POST", path }), idOf);
      edits.set(id, { endTurn, transfers: new AbortController() });
      return { packageName, id, demo: false };
    } catch (error) {
      endTurn();
      throw error;
    }
  }

  function end({ id }: GPEdit): void {
    takeOut(edits, id)?.endTurn();
  }

  /** Discards the edit. What is being transferred into it is cut short; a commit is waited for. */
  async function remove(edit: GPEdit): Promise<void> {
    const open = edits.get(edit.id);
    open?.transfers.abort();
    if (!open?.commit) {
      // The next edit needn't wait: it would end this one anyway.
      end(edit);
      return await deleteOnce(edit);
    }
    const isCommitted = await open.commit.then(
      () => true,
      () => false,
    );
    if (isCommitted) return;
    await deleteOnce(edit, COMMIT_END_POLICY).finally(() => end(edit));
  }

  /**
   * Fails with the store's "gone" only for an edit that had ended before. A deletion that is sent again
   * could have ended it itself: then the first failure is told.
   */
  async function deleteOnce(edit: GPEdit, retryPolicy?: StoreRetryPolicy): Promise<void> {
    const request = { method: "DELETE", path: editPath(edit), retryPolicy };
    try {
      await http.data({ ...request, repeatable: false });
    } catch (error) {
      if (!StoreRetryPolicy.mayHaveActed(error)) throw error;
      await http.data(request).catch(() => {
        throw error;
      });
    }
  }

  return {
    insert,
    remove,
    /** The store shows the changes of the edit once it is committed. */
    async commit(edit: GPEdit, query: string): Promise<void> {
      const commit = http.data({ method: "POST", path: `${editPath(edit)}:commit${query}` });
      const open = edits.get(edit.id);
      if (open) open.commit = commit;
      await commit;
      end(edit);
    },
    /** Ends the transfers into an edit that is being discarded. */
    signalOf: ({ id }: GPEdit): AbortSignal | undefined => edits.get(id)?.transfers.signal,
  };
}

function idOf(answer: JsonValue): string {
  const id = isJsonRecord(answer) ? answer["id"] : undefined;
  if (typeof id !== "string" || id === "") throw new Error("The edit has no id");
  return id;
}

function editsPath(packageName: string): string {
  return `/androidpublisher/v3/applications/${storePathSegment(packageName)}/edits`;
}

export function editPath({ packageName, id }: GPEdit): string {
  return `${editsPath(packageName)}/${storePathSegment(id)}`;
}
