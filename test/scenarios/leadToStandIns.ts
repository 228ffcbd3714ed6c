/**
 * Loaded into the application's host, and the program that asks the keyring, before their own code, by
 * tests alone: leads them to stand-in stores and gives them a keyring. The application itself knows
 * nothing of it, so no switch of an installed one does the same.
 */
import { createRequire } from "node:module";
import { fetchFromStandIns, type StandInUrls } from "#test/stores/fetchFromStandIns.ts";
import { FileKeyring } from "./FileKeyring.ts";

const urls = JSON.parse(process.env["STAND_IN_STORES"] ?? "{}") as StandInUrls;
globalThis.fetch = fetchFromStandIns(urls);

const entry = new FileKeyring(process.env["ZENTARRO_USER_DIR"] ?? "");
const keyring = createRequire(import.meta.url)("@napi-rs/keyring") as { AsyncEntry: unknown };
keyring.AsyncEntry = class {
  getSecret = (): Promise<Uint8Array | null> => entry.read();
  setSecret = (secret: Uint8Array): Promise<void> => entry.write(secret);
};
