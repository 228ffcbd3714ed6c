/*
 * Turns a `StoreHttp` into requests with typed answers, and builds the JSON bodies that go with
 * them. Requests whose answer matters run through `sent`, which first waits for the bytes and then
 * decodes them; `assign` and `remove` go to `http` directly and drop what comes back. The listener
 * hears of failed decoding, not of failed transfers. `repeatable` is set on both kinds of PATCH
 * and left out for POST and DELETE.
 */
import type { JsonRecord, JsonValue } from "#domain/core/json.ts";
import type { Decode } from "#domain/appStoreConnect/records/responses.ts";
import { StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import type { PollOptions } from "#shared/services/appStoreConnectServices.ts";
import type { StoreHttp } from "../storeHttp.ts";

/** Told of each answer that can't be read. */
export type DecodeFailureListener = (method: string, path: string) => void;

/** The requests that the families of operations are made of. */
export type JsonApi = ReturnType<typeof createJsonApi>;

export function createJsonApi(http: StoreHttp, onDecodeFailure?: DecodeFailureListener) {
  async function sent<T>(
    method: string,
    path: string,
    decode: Decode<T>,
    options: { body?: string; repeatable?: boolean; retryPolicy?: StoreRetryPolicy | undefined },
  ): Promise<T> {
    const bypassCache = method === "GET";
    // This stays outside the `try`: a request that fails here has no answer to decode, so the
    // listener must not hear of it.
    const bytes = await http.data({ method, path, bypassCache, ...options });
    try {
      return http.decoded(bytes, decode);
    } catch (error) {
      // The listener is told before the throw, and the caller still gets the decoding error
      // itself.
      tell(method, path);
      throw error;
    }
  }

  // A listener that throws ends in a warning, as its error would otherwise replace the one that
  // `sent` is about to throw again.
  function tell(method: string, path: string): void {
    try {
      onDecodeFailure?.(method, path);
    } catch (error) {
      console.warn("An answer that can't be read could not be recorded", error);
    }
  }

  return {
    get: <T>(path: string, decode: Decode<T>, poll?: PollOptions): Promise<T> =>
      sent("GET", path, decode, {
        retryPolicy: poll?.singleAttempt === true ? StoreRetryPolicy.SINGLE_ATTEMPT : undefined,
      }),
    /** It is sent again only when it never arrived. */
    post: <T>(path: string, body: JsonValue, decode: Decode<T>): Promise<T> =>
      sent("POST", path, decode, { body: JSON.stringify(body) }),
    /** It only assigns values, so that it may arrive twice. */
    patch: <T>(path: string, body: JsonValue, decode: Decode<T>): Promise<T> =>
      sent("PATCH", path, decode, { body: JSON.stringify(body), repeatable: true }),
    /** Patches without a look at the answer. */
    assign: async (path: string, body: JsonValue): Promise<void> => {
      await http.data({ method: "PATCH", path, body: JSON.stringify(body), repeatable: true });
    },
    remove: async (path: string): Promise<void> => {
      await http.data({ method: "DELETE", path });
    },
  };
}

export function createBody(
  type: string,
  attributes: JsonRecord | undefined,
  relationships: JsonRecord,
): JsonRecord {
  // Undefined attributes spread to nothing, so the key is absent: `createBody("a", undefined, {})`
  // gives `{ data: { type: "a", relationships: {} } }`. An empty record is kept as `{}`.
  return { data: { type, ...(attributes && { attributes }), relationships } };
}

export function updateBody(type: string, id: string, attributes: JsonRecord): JsonRecord {
  return { data: { type, id, attributes } };
}

/**
 * Makes the value for one key of the `relationships` that `createBody` takes.
 */
export function relationship(type: string, id: string): JsonRecord {
  return { data: { type, id } };
}
