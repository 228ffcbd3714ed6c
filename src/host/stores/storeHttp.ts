import type { JsonValue } from "#domain/core/json.ts";
import { StoreCallError, type StoreFailure, type StoreName } from "#domain/store/StoreCallError.ts";
import { Retryable, StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import { transportFailure } from "./transportFailure.ts";

/** Each attempt may take so long. */
const REQUEST_TIMEOUT_MS = 60_000;
/** The limit for a request that carries a picture, or a part of one, perhaps over a slow line. */
const TRANSFER_TIMEOUT_MS = 120_000;

export interface StoreHttpOptions {
  readonly store: StoreName;
  /** An origin. */
  readonly baseUrl: string;
  readonly fetch: typeof fetch;
  /** Asked for each attempt. */
  readonly bearerToken: () => Promise<string>;
  /** Hears what came with a 401. Where the next token is another one, it is tried at once. */
  readonly tokenRefused?: ((headers: Headers) => void) | undefined;
  /** The store's words in the body of a refusal, where it has any. */
  readonly errorMessage: (body: string) => string | undefined;
  readonly retryPolicy?: StoreRetryPolicy;
  readonly sleep?: (ms: number) => Promise<void>;
  /** Told of each attempt. What it throws is ignored. */
  readonly onExchange?: ((exchange: StoreExchange) => void) | undefined;
}

export interface StoreExchange {
  readonly method: string;
  /** The path of the address, or a transfer's `logTarget`. */
  readonly path: string;
  readonly elapsedMilliseconds: number;
  readonly outcome:
    | ({ readonly kind: "response" } & StoreResponse)
    | { readonly kind: "failed"; readonly error: unknown };
}

interface StoreResponse {
  readonly status: number;
  readonly headers: Headers;
  readonly body: Uint8Array;
}

type Body = string | Uint8Array;
type FetchBody = NonNullable<RequestInit["body"]>;

interface Repetition {
  readonly method: string;
  /** Whether it may arrive twice; else the method decides. */
  readonly repeatable?: boolean;
  readonly retryPolicy?: StoreRetryPolicy | undefined;
  /** Ends the request at once, also between two attempts, with the signal's reason. */
  readonly signal?: AbortSignal | undefined;
}

/** A request to the store's API, which carries the token. */
export interface DataRequest extends Repetition {
  readonly path: string;
  readonly body?: Body;
  /** JSON unless told otherwise. */
  readonly contentType?: string;
  readonly headers?: Readonly<Record<string, string>>;
  readonly bypassCache?: boolean;
}

/** A request to an address that the store gave out, which never sees the token. */
export interface Transfer extends Repetition {
  readonly url: string;
  readonly headers?: Readonly<Record<string, string>>;
  readonly body?: Body;
  readonly failureMessage: string;
  /** Without it no exchange is told. */
  readonly logTarget?: string;
}

export type StoreHttp = ReturnType<typeof createStoreHttp>;

export function createStoreHttp(options: StoreHttpOptions) {
  const { store, baseUrl, fetch, bearerToken, errorMessage, sleep } = options;
  const failed = (failure: StoreFailure): StoreCallError => new StoreCallError(failure, store);

  function startReport(method: string, path: string | undefined) {
    const start = performance.now();
    return (outcome: StoreExchange["outcome"]): void => {
      if (path === undefined) return;
      const elapsedMilliseconds = Math.round(performance.now() - start);
      try {
        options.onExchange?.({ method, path, elapsedMilliseconds, outcome });
      } catch (error) {
        console.warn("An exchange with a store could not be recorded", error);
      }
    };
  }

  /** Sends until the store accepts, or the policy ends the attempts. */
  function attempting(request: Repetition, attempt: () => Promise<Uint8Array>) {
    const policy = request.retryPolicy ?? options.retryPolicy ?? StoreRetryPolicy.DEFAULT;
    const { signal } = request;
    return StoreRetryPolicy.attempting(policy, attempt, {
      ...(signal && { signal }),
      ...(sleep && { sleep }),
    });
  }

  /** The body of an accepted request. Throws `Retryable` where another attempt makes sense. */
  async function settle(
    request: Repetition,
    send: () => Promise<StoreResponse>,
    refusalOf: (response: StoreResponse) => string | undefined,
  ): Promise<Uint8Array> {
    const repeatable = request.repeatable ?? StoreRetryPolicy.isIdempotent(request.method);
    let response: StoreResponse;
    try {
      response = await send();
    } catch (error) {
      request.signal?.throwIfAborted();
      const failure = transportFailure(error);
      if (StoreRetryPolicy.allowsRetryOfTransport(failure.transport, repeatable)) {
        throw new Retryable(failed(failure));
      }
      throw failed(failure);
    }
    const { status, headers, body } = response;
    if (isSuccess(status)) return body;
    const error = failed(httpFailure(status, refusalOf(response)));
    if (StoreRetryPolicy.allowsRetryOfStatus(status, repeatable)) {
      throw new Retryable(error, headers.get("Retry-After") ?? undefined);
    }
    throw error;
  }

  function data(request: DataRequest): Promise<Uint8Array> {
    return attempting(request, async () => {
      const firstToken = await bearerToken().catch((error: unknown) => {
        startReport(request.method, request.path)({ kind: "failed", error });
        throw error;
      });
      const sendWith = async (token: string): Promise<StoreResponse> => {
        const report = startReport(request.method, request.path);
        try {
          const response = await fetch(baseUrl + request.path, {
            method: request.method,
            headers: headersOf(request, token),
            ...(request.body !== undefined && { body: request.body as FetchBody }),
            ...(request.bypassCache && { cache: "reload" }),
            // The token goes to the store's own address and nowhere else.
            redirect: "manual",
            signal: within(
              request.body instanceof Uint8Array ? TRANSFER_TIMEOUT_MS : REQUEST_TIMEOUT_MS,
              request.signal,
            ),
          });
          const { status, headers } = response;
          const body = new Uint8Array(await response.arrayBuffer());
          report({ kind: "response", status, headers, body });
          return { status, headers, body };
        } catch (error) {
          report({ kind: "failed", error });
          throw error;
        }
      };
      const send = async (): Promise<StoreResponse> => {
        const response = await sendWith(firstToken);
        if (response.status !== 401) return response;
        options.tokenRefused?.(response.headers);
        const token = await bearerToken().catch(() => firstToken);
        return token === firstToken ? response : await sendWith(token);
      };
      return await settle(request, send, ({ body }) => errorMessage(textOf(body)));
    });
  }

  function transfer(request: Transfer): Promise<Uint8Array> {
    return attempting(request, async () => {
      const report = startReport(request.method, request.logTarget);
      const send = async (): Promise<StoreResponse> => {
        try {
          const response = await fetch(request.url, {
            method: request.method,
            headers: { ...request.headers },
            ...(request.body !== undefined && { body: request.body as FetchBody }),
            signal: within(TRANSFER_TIMEOUT_MS, request.signal),
          });
          const { status, headers } = response;
          const body = await acceptedBody(response);
          report({ kind: "response", status, headers: new Headers(), body: new Uint8Array() });
          return { status, headers, body };
        } catch (error) {
          // The real one may name the address, which lets anybody upload.
          report({ kind: "failed", error: new Error("Upload transfer failed") });
          throw error;
        }
      };
      return await settle(request, send, () => request.failureMessage);
    });
  }

  /** Reads a JSON answer; whatever fails is the answer's fault. */
  function decoded<T = JsonValue>(
    bytes: Uint8Array,
    decode: (json: JsonValue) => T = (json) => json as T,
  ): T {
    try {
      return decode(JSON.parse(textOf(bytes)) as JsonValue);
    } catch (error) {
      throw failed({ kind: "decoding", message: String(error) });
    }
  }

  return { data, transfer, decoded };
}

/** Ends a single attempt. */
function within(ms: number, signal: AbortSignal | undefined): AbortSignal {
  const timeout = AbortSignal.timeout(ms);
  return signal ? AbortSignal.any([signal, timeout]) : timeout;
}

function httpFailure(status: number, message = `HTTP ${status}`): StoreFailure {
  return { kind: "http", status, message };
}

function headersOf(request: DataRequest, token: string): Headers {
  const headers = new Headers({ Authorization: `Bearer ${token}` });
  if (request.bypassCache) headers.set("Cache-Control", "no-cache");
  if (request.body !== undefined) {
    headers.set("Content-Type", request.contentType ?? "application/json");
  }
  for (const [name, value] of Object.entries(request.headers ?? {})) headers.set(name, value);
  return headers;
}

async function acceptedBody(response: Response): Promise<Uint8Array> {
  if (isSuccess(response.status)) return new Uint8Array(await response.arrayBuffer());
  await response.body?.cancel();
  return new Uint8Array();
}

function isSuccess(status: number): boolean {
  return status >= 200 && status < 300;
}

function textOf(bytes: Uint8Array): string {
  return new TextDecoder().decode(bytes);
}
