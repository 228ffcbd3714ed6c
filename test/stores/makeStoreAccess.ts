import type { StoreAccess } from "#host/handlers/registerStoreHandlers.ts";
import { createKeyringCipher } from "#host/secrets/createKeyringCipher.ts";
import { MemoryKeyring } from "#test/MemoryKeyring.ts";
import { fetchFromStandIns, type StandInUrls } from "./fetchFromStandIns.ts";

/** Leads the host's services to stand-in stores; without one, a store can't be reached. */
export function makeStoreAccess(urls: StandInUrls = {}): StoreAccess {
  return {
    fetch: fetchFromStandIns(urls),
    cipher: createKeyringCipher(new MemoryKeyring()),
    demoDelayMs: 0,
  };
}
