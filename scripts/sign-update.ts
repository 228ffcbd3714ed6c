/**
 * Describes an installer for the update feed, signed with the publisher's key:
 *
 *   npx tsx scripts/sign-update.ts 1.4.0 Zentarro-1.4.0.exe private-key.pem > windows.json
 *
 * `openssl genpkey -algorithm ed25519` makes the key; its public half ships with the application as
 * resources/update-key.pem (`openssl pkey -pubout`).
 */
import { createHash, type KeyLike, sign } from "node:crypto";
import { readFileSync } from "node:fs";
import { basename } from "node:path";
import { signedBytes, type UpdateFeed } from "#host/updates/createFeedSource.ts";

export function signUpdate(version: string, installer: string, privateKey: KeyLike): UpdateFeed {
  const sha512 = createHash("sha512").update(readFileSync(installer)).digest("hex");
  const signature = sign(null, signedBytes({ version, sha512 }), privateKey).toString("base64");
  return { version, installer: basename(installer), sha512, signature };
}

if (import.meta.filename === process.argv[1]) {
  const [version, installer, keyFile] = process.argv.slice(2);
  if (!version || !installer || !keyFile) throw new Error("Expected a version, a file and a key");
  console.log(JSON.stringify(signUpdate(version, installer, readFileSync(keyFile)), null, 2));
}
