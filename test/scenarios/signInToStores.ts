/*
 * Writes the credentials of the test stores into a user folder, so that an application that uses
 * this folder and its keyring finds them there. A store that is left out gets no files. Secrets
 * pass through one cipher, whose keyring is made for the same folder.
 */
import { writeFile } from "node:fs/promises";
import path from "node:path";
import { createKeyringCipher } from "#host/secrets/createKeyringCipher.ts";
import { createSecretStore } from "#host/secrets/createSecretStore.ts";
import type { AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";
import type { GooglePlayStandIn } from "#test/stores/GooglePlayStandIn.ts";
import { FileKeyring } from "./FileKeyring.ts";

export interface StandInStores {
  readonly appStoreConnect?: AppStoreConnectStandIn;
  readonly googlePlay?: GooglePlayStandIn;
}

/** Leaves the stores' credentials in the per-user folder, as if the user had entered them. */
export async function signInToStores(userFolder: string, stores: StandInStores): Promise<void> {
  const cipher = createKeyringCipher(new FileKeyring(userFolder));
  const save = (file: string, secret: string): Promise<void> =>
    createSecretStore(path.join(userFolder, file), cipher).save(secret);
  if (stores.appStoreConnect) {
    const { issuerId, keyId, privateKeyPem } = stores.appStoreConnect.credentials;
    // Only the private key is a secret. The two identifiers stand beside it as plain JSON, and
    // both files are needed to sign in.
    const settings = path.join(userFolder, "app-store-connect.json");
    await writeFile(settings, JSON.stringify({ issuerId, keyId }));
    await save("app-store-connect-key.bin", privateKeyPem);
  }
  if (stores.googlePlay) await save("google-play-key.bin", stores.googlePlay.keyFile);
}
