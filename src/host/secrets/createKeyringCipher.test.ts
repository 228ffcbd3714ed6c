import { spawnSync } from "node:child_process";
import { randomUUID } from "node:crypto";
import { setTimeout } from "node:timers/promises";
import { describe, expect, test } from "vitest";
import { MemoryKeyring } from "#test/MemoryKeyring.ts";
import { createKeyringCipher } from "./createKeyringCipher.ts";
import { KeyringFailure } from "./KeyringFailure.ts";

const SECRET = "-----BEGIN PRIVATE KEY-----\nÜ 鍵";

test("a text is read again after a restart, and by no other keyring", async () => {
  const entry = new MemoryKeyring();
  const cipher = createKeyringCipher(entry);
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

test("a text is kept while another one looks for a key that the keyring has lost", async () => {
  const entry = new MemoryKeyring();
  const stale = await createKeyringCipher(new MemoryKeyring()).encrypt(SECRET);
  let looked: Promise<string> | undefined;
  const cipher = createKeyringCipher({
    read: async () => {
      const { secret } = entry;
      await setTimeout(20);
      return secret;
    },
    write: async (secret) => {
      looked = cipher.decrypt(stale);
      looked.catch(() => undefined);
      await setTimeout(10);
      await entry.write(secret);
    },
  });
  const kept = await cipher.encrypt(SECRET);
  await expect(looked).rejects.toThrow("no key");
  expect(await cipher.decrypt(kept)).toBe(SECRET);
});

test("a keyring that asks its user asks once, and a refusal is told to all who wait", async () => {
  const questions: ((failure: Error) => void)[] = [];
  const read = () => new Promise<null>((_, refuse) => questions.push(refuse));
  const cipher = createKeyringCipher({ read, write: () => Promise.reject(new Error("Unasked")) });
  const refusal = KeyringFailure.closed("Cancelled");
  const work = [cipher.decrypt(new Uint8Array(40)), cipher.encrypt(SECRET)];
  const refused = Promise.all(work.map((each) => expect(each).rejects.toBe(refusal)));
  await expect.poll(() => questions).toHaveLength(1);
  questions[0]!(refusal);
  await refused;
  await expect(cipher.decrypt(new Uint8Array(40))).rejects.toBe(refusal);
  expect(questions).toHaveLength(1);
});

/** A session of its own, with a keyring of its own and no screen: the keyring can't ask for its password. */
const IN_NEW_SESSION = `
export HOME="$(mktemp -d)"; export XDG_DATA_HOME="$HOME" XDG_RUNTIME_DIR="$HOME"
printf secret | gnome-keyring-daemon --unlock --components=secrets >/dev/null 2>&1
"$@"; code=$?
rm -rf "$HOME"
exit $code`;
const LOCK = `
dbus-send --session --print-reply --dest=org.freedesktop.secrets /org/freedesktop/secrets \
  org.freedesktop.Secret.Service.Lock array:objpath:/org/freedesktop/secrets/collection/login >/dev/null`;

const hasKeyring =
  process.platform === "linux" &&
  ["dbus-run-session", "gnome-keyring-daemon"].every(
    (program) => spawnSync(program, ["--version"]).status === 0,
  );

describe.runIf(hasKeyring)("the system's keyring", () => {
  /** What the programs wrote, each run with what the one before wrote as its `given`. */
  function run(...steps: readonly string[]): string {
    const account = randomUUID();
    const program = (step: string): string => `
      import { createKeyringCipher } from "./src/host/secrets/createKeyringCipher.ts";
      import { endKeyringQuestions, keyringEntry } from "./src/host/secrets/systemCipher.ts";
      const cipher = createKeyringCipher(keyringEntry("Zentarro Test", "${account}"));
      const given = process.argv[1];
      ${step}`;
    const node = `"${process.execPath}" --import tsx --input-type=module -e`;
    const lines = steps.map((step, index) =>
      step === LOCK ? LOCK : `given="$(${node} "$${index + 1}" "$given")" || exit 1`,
    );
    const script = [...lines, 'printf %s "$given"'].join("\n");
    const session = ["--", "sh", "-c", IN_NEW_SESSION, "sh", "sh", "-c", script, "sh"];
    const { DISPLAY: _, WAYLAND_DISPLAY: __, ...env } = process.env;
    const { stdout, stderr } = spawnSync("dbus-run-session", [...session, ...steps.map(program)], {
      encoding: "utf8",
      env,
    });
    return stdout || stderr;
  }
  const encrypt = `process.stdout.write(Buffer.from(await cipher.encrypt("A ü")).toString("hex"))`;
  const decrypt = `cipher.decrypt(Buffer.from(given, "hex"))`;

  test("keeps the key from one run to the next", () => {
    expect(run(encrypt, `process.stdout.write(await ${decrypt})`)).toBe("A ü");
  });

  test("tells when it doesn't open", () => {
    const failure = `${decrypt}.catch((error) => process.stdout.write(error.message))`;
    expect(run(encrypt, LOCK, `await ${failure}`)).toMatch("Unlock the keyring");
  });
});
