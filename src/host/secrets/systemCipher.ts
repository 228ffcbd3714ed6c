import type { ChildProcess } from "node:child_process";
import path from "node:path";
import type { KeyringAnswer, KeyringQuestion } from "./askKeyring.js";
import { createKeyringCipher, type KeyringEntry } from "./createKeyringCipher.ts";
import { KeyringFailure } from "./KeyringFailure.ts";
import { spawnNode } from "../shell/systems/runProgram.ts";
import type { SecretCipher } from "./SecretCipher.ts";

/** The cipher of the user's account. Nothing asks the keyring before the first secret. */
export const systemCipher: SecretCipher = createKeyringCipher(keyringEntry("Zentarro", "Secrets"));

/** The built program lies beside the host's, as the source does. */
const PROGRAM = path.join(import.meta.dirname, "askKeyring.js");
/** A question that its user answers later is answered by then when it is asked again. */
const LONGEST_QUESTION_MS = 60_000;

const questions = new Set<ChildProcess>();

/** The user's keyring: macOS Keychain, Windows Credential Manager, or Linux's Secret Service. */
export function keyringEntry(service: string, account: string): KeyringEntry {
  return {
    read: () => ask({ service, account }),
    write: async (secret) => {
      await ask({ service, account, secret });
    },
  };
}

/** Lets the application end, whatever the keyring waits for. */
export function endKeyringQuestions(): void {
  for (const program of questions) program.kill("SIGKILL");
}

async function ask(question: KeyringQuestion): Promise<Uint8Array | null> {
  const program = await spawnNode([PROGRAM], {
    stdio: ["ignore", "ignore", "inherit", "ipc"],
    serialization: "advanced",
    windowsHide: true,
  }).catch((error: unknown) => {
    throw KeyringFailure.missing(error);
  });
  questions.add(program);
  const timer = setTimeout(() => program.kill("SIGKILL"), LONGEST_QUESTION_MS);
  try {
    const answer = await new Promise<KeyringAnswer>((resolve, reject) => {
      program.once("message", (given) => resolve(given as KeyringAnswer));
      program.once("error", (error) => reject(KeyringFailure.missing(error)));
      // By itself it only ends where its library doesn't load.
      program.once("exit", (code) => {
        const { missing, closed } = KeyringFailure;
        reject((code === null ? closed : missing)("The program that asks the keyring has ended"));
      });
      program.send(question);
    });
    if ("secret" in answer) return answer.secret;
    const isMissing = process.platform === "linux" && answer.code === "PlatformFailure";
    throw isMissing ? KeyringFailure.missing(answer) : KeyringFailure.closed(answer);
  } finally {
    clearTimeout(timer);
    questions.delete(program);
    program.kill("SIGKILL");
  }
}
