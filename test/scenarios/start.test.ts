/*
 * Checks the list of licences in the built page against the dependencies, and the environment that
 * the start script hands on. Paths are relative, so the tests have to run from the root of the
 * repository, with the page already built.
 */
import { spawnSync } from "node:child_process";
import { readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import { expect, test } from "vitest";
import { temporaryFolder } from "../temporaryFolder.ts";

test("the licences that ship name every package that does", async () => {
  const { dependencies } = JSON.parse(await readFile("package.json", "utf8")) as {
    readonly dependencies: Readonly<Record<string, string>>;
  };
  const licences = await readFile("dist/page/licences.md", "utf8");
  const named = Array.from(licences.matchAll(/^## (\S+) - (\S+)/gm), ([, name, version]) => [
    name,
    version,
  ]);
  // Versions are compared as text, so "^1.2.0" in package.json wouldn't match "1.2.0". Further
  // packages in the list are allowed.
  expect(named).toEqual(expect.arrayContaining(Object.entries(dependencies)));
});

test.skipIf(process.platform === "win32")(
  "`npm start` leads the host through a company's proxy, unless it is told otherwise",
  async () => {
    const folder = await temporaryFolder();
    const told = path.join(folder, "told");
    const browser = path.join(folder, "browser");
    // It has its surroundings from the host.
    const script = `#!/bin/sh\necho "$NODE_USE_ENV_PROXY $NODE_USE_SYSTEM_CA" > "${told}"\n`;
    await writeFile(browser, script, { mode: 0o755 });
    // Taken out so that the settings of whoever runs the tests don't decide the result.
    const { NODE_USE_SYSTEM_CA: _, NODE_USE_ENV_PROXY: __, ...environment } = process.env;
    const env = { ...environment, ZENTARRO_BROWSER: browser, ZENTARRO_USER_DIR: folder };
    for (const [values, expected] of [
      [{}, "1 1\n"],
      [{ NODE_USE_ENV_PROXY: "0" }, "0 1\n"],
    ] as const) {
      // The script in the browser's place writes its line and ends, so the start fails as expected
      // and the file is complete once this returns.
      const run = spawnSync(process.execPath, ["scripts/start.js"], { env: { ...env, ...values } });
      expect(run.stderr.toString()).toContain("ended before it showed the window");
      expect(await readFile(told, "utf8")).toBe(expected);
    }
  },
);
