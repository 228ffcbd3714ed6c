import { WordedError } from "../core/WordedError.ts";
import { Wording, wording } from "../core/Wording.ts";

/** The stores by the names that messages give them. */
export const APP_STORE_CONNECT = "App Store Connect";
export const GOOGLE_PLAY = "Google Play";
export type StoreName = typeof APP_STORE_CONNECT | typeof GOOGLE_PLAY;

/** What is known of a request that got no usable answer. */
export type StoreTransport =
  /** This computer has no connection: the request never left it. */
  | "offline"
  /** The request never reached the store. */
  | "undelivered"
  /** The connection broke after the request may have arrived. */
  | "ambiguous"
  /** Anything else, such as a request that can't be formed. */
  | "other";

/** Why a call to a store failed: plain data, since an error loses its fields between host and page. */
export type StoreFailure =
  /** The store refused. */
  | { readonly kind: "http"; readonly status: number; readonly message: string }
  /** The store's answer can't be read. */
  | { readonly kind: "decoding"; readonly message: string }
  /** Credentials are missing or of no use, or the demo mode changed meanwhile. */
  | {
      readonly kind: "auth";
      readonly message: string;
      /** Present where the sign-in got no answer. */
      readonly transport?: StoreTransport;
    }
  | {
      readonly kind: "transport";
      readonly transport: StoreTransport;
      readonly message: string;
    }
  /** A rendered screenshot can't be read or written. */
  | { readonly kind: "file"; readonly message: string };

export class StoreCallError extends WordedError {
  override readonly name = "StoreCallError";
  readonly failure: StoreFailure;
  readonly store: StoreName;

  constructor(failure: StoreFailure, store: StoreName) {
    const description = StoreCallError.describe(failure, store);
    super(
      isConnectionFailure(failure) ? wording("The connection to %@ failed.", store) : description,
      Wording.english(description),
    );
    this.failure = failure;
    this.store = store;
  }

  static describe(failure: StoreFailure, store: StoreName): Wording {
    const { kind, message } = failure;
    if (kind === "http") {
      return wording("%@ returned %lld: %@", store, failure.status, Wording.of(message));
    }
    return kind === "decoding"
      ? wording("Response decoding failed: %@", message)
      : Wording.of(message);
  }

  get httpStatus(): number | undefined {
    return this.failure.kind === "http" ? this.failure.status : undefined;
  }

  /** What is known of a call that got no answer. */
  get transport(): StoreTransport | undefined {
    return transportOf(this.failure);
  }
}

/** "other side closed" tells a user nothing. */
function isConnectionFailure(failure: StoreFailure): boolean {
  const transport = transportOf(failure);
  return transport !== undefined && transport !== "other";
}

function transportOf(failure: StoreFailure): StoreTransport | undefined {
  return "transport" in failure ? failure.transport : undefined;
}
