import { spawnSync } from "node:child_process";
import { randomUUID } from "node:crypto";
import { expect, test } from "vitest";
import { MemoryKeyring } from "#test/MemoryKeyring.ts";
import { createKeyringCipher } from "./createKeyringCipher.ts";

const SECRET = "-----BEGIN PRIVATE KEY-----\nÜ 鍵";

test("a text is read again after a restart, and by no other keyring", async () => {
  const entry = new MemoryKeyring();
  const cipher = createKeyringCipher(entry);
  expect(await cipher.isAvailable()).toBe(true);
  expect(entry.secret).toBeNull();
  const [one, two] = await Promise.all([cipher.encrypt(SECRET), cipher.encrypt(SECRET)]);
  expect(one).not.toEqual(two);
  expect(Buffer.from(one).includes("PRIVATE")).toBe(false);
  const restarted = createKeyringCipher(entry);
  expect(await restarted.decrypt(one)).toBe(SECRET);
  expect(await restarted.decrypt(two)).toBe(SECRET);
  const other = createKeyringCipher(new MemoryKeyring());
  await expect(other.decrypt(one)).rejects.toThrow("no key");
  await other.encrypt("");
  await expect(other.decrypt(one)).rejects.toThrow();
  const changed = Uint8Array.from(one);
  changed[changed.length - 1]! ^= 1;
  await expect(cipher.decrypt(changed)).rejects.toThrow();
  await expect(cipher.decrypt(one.subarray(0, 5))).rejects.toThrow();
});

test("a key that the keyring has lost writes nothing more", async () => {
  const entry = new MemoryKeyring();
  const cipher = createKeyringCipher(entry);
  await cipher.encrypt(SECRET);
  entry.secret = null;
  const later = await cipher.encrypt(SECRET);
  expect(await createKeyringCipher(entry).decrypt(later)).toBe(SECRET);
});

test("without a keyring nothing is encrypted", async () => {
  const missing = async (): Promise<never> => {
    throw new Error("No keyring");
  };
  const cipher = createKeyringCipher({ read: missing, write: missing });
  expect(await cipher.isAvailable()).toBe(false);
  await expect(cipher.encrypt(SECRET)).rejects.toThrow("No keyring");
});

/** A session of its own, with a keyring of its own that has no password. */
const IN_NEW_SESSION = `
export HOME="$(mktemp -d)"; export XDG_DATA_HOME="$HOME" XDG_RUNTIME_DIR="$HOME"
printf '\\n' | gnome-keyring-daemon --unlock --components=secrets >/dev/null 2>&1
"$@"; code=$?
rm -rf "$HOME"
exit $code`;

const hasKeyring =
  process.platform === "linux" &&
  ["dbus-run-session", "gnome-keyring-daemon"].every(
    (program) => spawnSync(program, ["--version"]).status === 0,
  );

test.runIf(hasKeyring)("the system's keyring keeps the key from one run to the next", () => {
  const account = randomUUID();
  const run = (step: string): string => `
    import { createKeyringCipher } from "./src/host/secrets/createKeyringCipher.ts";
    import { keyringEntry } from "./src/host/secrets/systemCipher.ts";
    const cipher = createKeyringCipher(keyringEntry("Zentarro Test", "${account}"));
    ${step}`;
  const encrypt = run(
    `process.stdout.write(Buffer.from(await cipher.encrypt("A ü")).toString("hex"))`,
  );
  const decrypt = run(
    `process.stdout.write(await cipher.decrypt(Buffer.from(process.argv[1], "hex")))`,
  );
  const node = `"${process.execPath}" --import tsx --input-type=module`;
  const steps = `${node} -e "$1" > "$HOME/secret" && ${node} -e "$2" "$(cat "$HOME/secret")"`;
  const { stdout, stderr } = spawnSync(
    "dbus-run-session",
    ["--", "sh", "-c", IN_NEW_SESSION, "sh", "sh", "-c", steps, "sh", encrypt, decrypt],
    { encoding: "utf8" },
  );
  expect(stdout, stderr).toBe("A ü");
});
