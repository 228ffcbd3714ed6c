/*
 * Tests the macOS dialogs and error texts without showing anything. A fake `osascript`, found
 * first on PATH, runs the script that `chooseFolder` wrote in a Node.js context with imitated
 * scripting objects. It takes the script from `process.argv[5]`, so the order of the arguments in
 * `choose` matters here. The variable USER decides whether the imitated dialog returns a path, is
 * cancelled or is forbidden.
 */
import { writeFile } from "node:fs/promises";
import path from "node:path";
import { expect, test, vi } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { macos } from "./macos.ts";

/** The system's `osascript`: it runs the script, and ends with code 1 for whatever that throws. */
const OSASCRIPT = `#!${process.execPath}
const { runInNewContext } = require("node:vm");
const { USER, ...texts } = process.env;
const failed = (message, errorNumber) => Object.assign(new Error(message), { errorNumber });
const app = {
  activate() {},
  chooseFolder({ defaultLocation }) {
    if (USER === "cancels") throw failed("User canceled.", -128);
    if (USER === "may not") throw failed("Not authorized to send Apple events.", -1743);
    return defaultLocation + "/New";
  },
};
const objectForKey = (name) => ({ js: texts[name] });
const $ = { NSProcessInfo: { processInfo: { environment: { objectForKey } } } };
const world = { $, ObjC: { import() {} }, Path: String, Application: { currentApplication: () => app } };
console.log(runInNewContext(process.argv[5], world));
`;

// Windows takes no script for a program.
test.skipIf(process.platform === "win32")(
  "a folder is chosen from the last one, unless the system forbids the question",
  async () => {
    const folder = await temporaryFolder();
    // The file must be executable, since it is started directly, without a shell.
    await writeFile(path.join(folder, "osascript"), OSASCRIPT, { mode: 0o755 });
    vi.stubEnv("PATH", `${folder}:${process.env["PATH"]}`);
    for (const [user, choice] of [
      ["chooses", ["/Last ü/New"]],
      ["cancels", []],
      ["may not", "none"],
    ] as const) {
      vi.stubEnv("USER", user);
      // A choice prints "/Last ü/New"; a cancelled dialog prints an empty line with code 0, hence
      // the empty list; error -1743 is thrown on and ends with code 1, hence "none". The "ü" shows
      // that text survives the way through the environment and back.
      expect(await macos.chooseFolder({ title: "Export", button: "" }, "/Last ü")).toEqual(choice);
    }
    vi.unstubAllEnvs();
  },
);

test("a folder that the system's privacy forbids is told as that, and no other failure", () => {
  const refused = (code: string): Error =>
    Object.assign(new Error(`${code}, scandir`), { code, path: "/Users/jo/Desktop" });
  expect(macos.explained(refused("EPERM"))).toMatchObject({
    message: expect.stringMatching(/^macOS doesn't let Zentarro use \/Users\/jo\/Desktop\./),
  });
  const ofAnotherUser = refused("EACCES");
  // `toBe` asks for the very same error object, not an equal one.
  expect(macos.explained(ofAnotherUser)).toBe(ofAnotherUser);
});
