/**
 * Loaded into the application's host before its own code, by tests alone: leads it to stand-in
 * stores, and keeps its secrets' key in the per-user folder, for machines without a keyring. The
 * application itself knows nothing of it, so no switch of an installed one does the same.
 */
import { readFile, writeFile } from "node:fs/promises";
import { createRequire } from "node:module";
import path from "node:path";
import { fetchFromStandIns, type StandInUrls } from "#test/stores/fetchFromStandIns.ts";

const urls = JSON.parse(process.env["STAND_IN_STORES"] ?? "{}") as StandInUrls;
globalThis.fetch = fetchFromStandIns(urls);

const keyFile = path.join(process.env["ZENTARRO_USER_DIR"] ?? "", "keyring");
const keyring = createRequire(import.meta.url)("@napi-rs/keyring") as { AsyncEntry: unknown };
keyring.AsyncEntry = class {
  getSecret(): Promise<Uint8Array | null> {
    return readFile(keyFile).catch(() => null);
  }
  setSecret(secret: Uint8Array): Promise<void> {
    return writeFile(keyFile, secret);
  }
};
