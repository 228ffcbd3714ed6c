import { writeFile } from "node:fs/promises";
import path from "node:path";
import { registerStoreHandlers } from "#host/handlers/registerStoreHandlers.ts";
import type { Host } from "#shared/Host.ts";
import { ScriptedShell } from "#test/ScriptedShell.ts";
import type { AppStoreConnectStandIn } from "./AppStoreConnectStandIn.ts";
import { makeStoreAccess } from "./makeStoreAccess.ts";

/** The page's `host`, signed in to the stand-in; its files are in the folder. */
export async function connectHostToAppStore(
  { url, credentials }: Pick<AppStoreConnectStandIn, "url" | "credentials">,
  folder: string,
): Promise<Host> {
  const shell = new ScriptedShell(folder);
  registerStoreHandlers(shell, makeStoreAccess({ appStoreConnect: url }));
  const { host } = shell.openWindow();
  await host.appStoreConnect.setIdentifiers(credentials.issuerId, credentials.keyId);
  const keyFile = path.join(folder, "key.p8");
  await writeFile(keyFile, credentials.privateKeyPem);
  // The answer must be queued before `importKey`, which asks the shell for a file.
  shell.answers.push([keyFile]);
  await host.appStoreConnect.importKey();
  return host;
}
