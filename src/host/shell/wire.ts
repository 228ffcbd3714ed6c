/** What the page's code and the host agree on for the line between them. */

export const BRIDGE_PATH = "/bridge";
export const BRIDGE_PROTOCOL = "zentarro";
export const SECRET_HEADER = "x-bridge-secret";

/** The function by which a new page asks for its secret. It is gone before the page's own code. */
export const SECRET_BINDING = "askForBridgeSecret";
/** The function through which the host hands it over; gone after that. */
export const SECRET_TAKER = "takeBridgeSecret";
/** The function by which the host shows a message box while the line is cut. */
export const SHOW_BOX = "showMessageBox";

/** Begins the part of the page's first address that holds what it had stored under another one. */
export const CARRIED = "#stored=";

/**
 * Requests are numbered from 1, and their answers repeat the number. Notices are numbered from -1 down.
 * Of a message that was posted, only its number follows on the line.
 */
export type PageMessage = readonly [number: number, name: string, values: readonly unknown[]];
export type PostedMessage = readonly [number: number];

/** Notices have 0. */
export type HostMessage =
  | readonly [number: 0, name: string, value: unknown]
  | readonly [number: number, outcome: "answer", value: unknown]
  | readonly [number: number, outcome: "failure", message: string];

/** What the shell's page code is given with its own text. */
export interface PageSettings {
  readonly origin: string;
  readonly platform: string;
  readonly title: string;
}
