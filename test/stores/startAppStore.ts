import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterAll, vi } from "vitest";
import { AppStoreConnectStandIn } from "./AppStoreConnectStandIn.ts";
import { connectHostToAppStore } from "./connectHostToAppStore.ts";

/** A store for all tests of a file. The page's `host` is signed in to it. */
export async function startAppStore() {
  const store = await AppStoreConnectStandIn.start();
  const folder = await mkdtemp(path.join(tmpdir(), "zentarro-"));
  const { appStoreConnect } = await connectHostToAppStore(store, folder);
  const notify = vi.fn<typeof host.notify>();
  const setProjectAscAppId = vi.fn<typeof host.setProjectAscAppId>(async () => {});
  vi.stubGlobal("host", { appStoreConnect, notify, setProjectAscAppId });
  afterAll(async () => {
    vi.unstubAllGlobals();
    await store.close();
    // The upload log may still be writing.
    await rm(folder, { recursive: true, maxRetries: 9 });
  });
  return { store, notify, setProjectAscAppId };
}
