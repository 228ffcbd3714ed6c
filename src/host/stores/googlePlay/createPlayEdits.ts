import { createSerialQueue, type SerialQueue } from "#domain/core/createSerialQueue.ts";
import { isJsonRecord, type JsonValue } from "#domain/core/json.ts";
import { StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import { storePathSegment } from "#domain/store/storePathSegment.ts";
import type { StoreHttp } from "../storeHttp.ts";

interface OpenEdit {
  /** Lets the app's next edit begin. */
  readonly endTurn: () => void;
  readonly transfers: AbortController;
  /** Once it has been sent. */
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

  async function insert(packageName: string): Promise<string> {
    const path = editsPath(packageName);
    const endTurn = await takeTurn(packageName);
    try {
      const id = http.decoded(await http.data({ method: "POST", path }), idOf);
      edits.set(id, { endTurn, transfers: new AbortController() });
      return id;
    } catch (error) {
      endTurn();
      throw error;
    }
  }

  function end(editId: string): void {
    edits.get(editId)?.endTurn();
    edits.delete(editId);
  }

  /** Discards the edit. What is being transferred into it is cut short; a commit is waited for. */
  async function remove(packageName: string, editId: string): Promise<void> {
    const edit = edits.get(editId);
    edit?.transfers.abort();
    if (!edit?.commit) {
      // The next edit needn't wait: it would end this one anyway.
      end(editId);
      return await deleteOnce(packageName, editId);
    }
    const isCommitted = await edit.commit.then(
      () => true,
      () => false,
    );
    if (isCommitted) return;
    await deleteOnce(packageName, editId, COMMIT_END_POLICY).finally(() => end(editId));
  }

  /**
   * Fails with the store's "gone" only for an edit that had ended before. A deletion that is sent again
   * could have ended it itself: then the first failure is told.
   */
  async function deleteOnce(
    packageName: string,
    editId: string,
    retryPolicy?: StoreRetryPolicy,
  ): Promise<void> {
    const request = { method: "DELETE", path: editPath(packageName, editId), retryPolicy };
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
    async commit(packageName: string, editId: string, query: string): Promise<void> {
      const path = `${editPath(packageName, editId)}:commit${query}`;
      const commit = http.data({ method: "POST", path });
      const edit = edits.get(editId);
      if (edit) edit.commit = commit;
      await commit;
      end(editId);
    },
    /** Ends the transfers into an edit that is being discarded. */
    signalOf: (editId: string): AbortSignal | undefined => edits.get(editId)?.transfers.signal,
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

export function editPath(packageName: string, editId: string): string {
  return `${editsPath(packageName)}/${storePathSegment(editId)}`;
}
