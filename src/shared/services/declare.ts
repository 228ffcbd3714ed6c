/**
 * How host services are declared. From one declaration derive the message's name, the member that
 * the page calls and the handler that the host installs.
 */

type Signature = (...values: never[]) => unknown;

/** The page asks, the host answers or fails. */
export interface RequestService<S extends Signature> {
  readonly kind: "request";
  /** How many values are sent; further ones stay behind. */
  readonly valueCount: number;
  /** Only the compiler knows it. */
  readonly signature?: S;
}

/** The page tells the host; nothing comes back. */
export interface NoticeService<S extends Signature> {
  readonly kind: "notice";
  readonly valueCount: number;
  readonly signature?: S;
}

/** The host tells the page one value, each time to every subscribed function. */
export interface SubscriptionService<T> {
  readonly kind: "subscription";
  readonly value?: T;
}

type ValueCount<S extends Signature> = Required<Parameters<S>>["length"];

export function request<S extends Signature>(valueCount: ValueCount<S>): RequestService<S> {
  return { kind: "request", valueCount };
}

export function notice<S extends Signature>(valueCount: ValueCount<S>): NoticeService<S> {
  return { kind: "notice", valueCount };
}

export function subscription<T>(): SubscriptionService<T> {
  return { kind: "subscription" };
}

/** Services as they are walked through at run time. */
export interface AnyService {
  readonly kind: "request" | "notice" | "subscription";
  readonly valueCount?: number;
}

export interface ServiceTable {
  readonly [name: string]: AnyService | ServiceTable;
}

export function isService(entry: AnyService | ServiceTable | undefined): entry is AnyService {
  return typeof entry?.kind === "string";
}
