/*
 * Runs the real start scripts in child processes and checks what they print. The first test makes
 * Node.js claim an old version and expects a refusal. The others set up a small project in a
 * temporary folder, with a builder and an npm of a few lines each, copy the scripts into it and
 * start it there. That way neither a real build nor a real installation takes place.
 */
import { spawnSync } from "node:child_process";
import { cp, mkdir, writeFile } from "node:fs/promises";
import path from "node:path";
import { describe, expect, test } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";

test.for(["start", "test", "dev", "bench"])(
  "`npm run %s` asks an old Node.js for a newer one first",
  (name) => {
    // 20.18.3 and 22.11.0 lie below the two limits in the message; 21.7.0 is above 20.19, but that
    // limit holds for version 20 alone.
    for (const version of ["18.19.0", "20.18.3", "21.7.0", "22.11.0"]) {
      const versions = `{ value: { ...process.versions, node: "${version}" } }`;
      // Loaded through `--import`, this replaces the version before the script itself runs.
      const old = `data:text/javascript,Object.defineProperty(process, "versions", ${versions})`;
      const script = path.resolve(import.meta.dirname, `${name}.js`);
      // Without a browser and packages: neither is looked for before.
      const run = spawnSync(process.execPath, ["--import", old, script], {
        encoding: "utf8",
        env: { PATH: "" },
      });
      expect(run).toMatchObject({ status: 1, stdout: "" });
      expect(run.stderr).toBe(
        `Zentarro needs Node.js 22.12 or later (or 20.19 of version 20); this is ${version}.\n`,
      );
    }
  },
);

describe("`npm start`", () => {
  const isWindows = process.platform === "win32";
  const HERE = { os: [process.platform], cpu: [process.arch] };
  /** Stands in for the builder: what it makes is an application that says so. */
  const BUILDER = `
    import { mkdirSync, writeFileSync } from "node:fs";
    mkdirSync("dist/host", { recursive: true });
    writeFileSync("dist/host/main.js", "console.log('It runs')");`;

  /** Starts an application of one package, installed for that machine; npm only says what it is asked. */
  async function start(name: string, machine: object): Promise<string> {
    const folder = path.join(await temporaryFolder(), name);
    // Only the installed list names a machine. The lock file holds just the version, which is the
    // same, so a mismatch can come from `os` or `cpu` alone.
    const packages = { "node_modules/vite": { version: "8.0.0", ...machine } };
    const files = {
      "package.json": { type: "module" },
      "package-lock.json": { packages: { "": {}, "node_modules/vite": { version: "8.0.0" } } },
      "node_modules/.package-lock.json": { packages },
      "node_modules/vite/package.json": { type: "module", bin: { vite: "bin/vite.js" } },
      "node_modules/vite/bin/vite.js": BUILDER,
      "programs/npm": '#!/bin/sh\necho "npm $@"',
      "programs/npm.cmd": "@echo npm %*",
    };
    for (const [file, content] of Object.entries(files)) {
      const text = typeof content === "string" ? content : JSON.stringify(content);
      await mkdir(path.dirname(path.join(folder, file)), { recursive: true });
      // The shell script called npm has to be executable to be started by its name.
      await writeFile(path.join(folder, file), text, { mode: 0o755 });
    }
    for (const file of ["scripts", "src/host/shell/browser/findBrowser.js"]) {
      await cp(file, path.join(folder, file), { recursive: true });
    }
    const { stdout, stderr } = spawnSync(process.execPath, ["scripts/start.js"], {
      cwd: folder,
      encoding: "utf8",
      env: {
        ...process.env,
        NODE_ENV: "production",
        ZENTARRO_BROWSER: process.execPath,
        PATH: `${path.resolve(folder, "programs")}${path.delimiter}${process.env["PATH"]}`,
      },
    });
    return stdout + stderr;
  }

  test("builds and runs in folders whose names a command line or a search path would part", async () => {
    // There is no dist yet, so the build has to run; the packages match, so npm must stay silent.
    // Windows allows no colon in a folder's name.
    for (const name of ["R&D", "50% (new)", ...(isWindows ? [] : ["10:30"])]) {
      expect(await start(name, HERE), name).toBe("Building…\nIt runs\n");
    }
  });

  test("says why it can't build in a folder whose name an address would part", async () => {
    // The refusal comes before "Building…" is printed, so the output starts with it.
    expect(await start("C#", HERE)).toMatch(/^Zentarro can't be built in a folder with .*C#\n$/);
  });

  test("installs the packages anew that came from another machine, and all of them", async () => {
    const processor = process.arch === "arm64" ? "x64" : "arm64";
    for (const machine of [{ cpu: [processor] }, { os: ["aix"] }]) {
      // On an arm64 machine the first case has the right system and version 8.0.0, but `cpu` is
      // x64: that alone has to start npm. `start` sets `NODE_ENV` to production, where npm leaves
      // development packages out unless `--include=dev` asks for them.
      const said = await start("zentarro", { ...HERE, ...machine });
      expect(said).toMatch(/^Installing packages…\r?\nnpm ci --include=dev /);
    }
  });
});
