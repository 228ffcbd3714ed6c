import { Wording, wording } from "#domain/core/Wording.ts";
import type { StoreTransport } from "#domain/store/StoreCallError.ts";

/** What Node's error codes tell of a request's way. Any other code says nothing that would help. */
const TRANSPORTS: Readonly<Record<string, StoreTransport>> = {
  ENETDOWN: "offline",
  ENETUNREACH: "offline",
  ENOTFOUND: "undelivered",
  EAI_AGAIN: "undelivered",
  ECONNREFUSED: "undelivered",
  EHOSTUNREACH: "undelivered",
  // A firewall's answer.
  EACCES: "undelivered",
  EPERM: "undelivered",
  ECONNABORTED: "ambiguous",
  ECONNRESET: "ambiguous",
  EPIPE: "ambiguous",
  ETIMEDOUT: "ambiguous",
  UND_ERR_SOCKET: "ambiguous",
  UND_ERR_CONNECT_TIMEOUT: "ambiguous",
  UND_ERR_HEADERS_TIMEOUT: "ambiguous",
  UND_ERR_BODY_TIMEOUT: "ambiguous",
};

export interface TransportFailure {
  readonly kind: "transport";
  readonly transport: StoreTransport;
  readonly message: string;
}

/** `fetch` itself says only "fetch failed": the reason is its error's cause. */
export function transportFailure(error: unknown): TransportFailure {
  const reason = error instanceof Error && error.cause instanceof Error ? error.cause : error;
  const code = reason instanceof Error && "code" in reason ? String(reason.code) : "";
  const known = Object.hasOwn(TRANSPORTS, code) ? TRANSPORTS[code] : undefined;
  // The request's own time limit.
  const isTimeout = error instanceof Error && error.name === "TimeoutError";
  const message = reason instanceof Error ? reason.message || code : String(reason);
  return {
    kind: "transport",
    transport: isTimeout ? "ambiguous" : (known ?? "other"),
    message: message || Wording.english(wording("The request failed")),
  };
}
