import { spawnSync } from "node:child_process";
import path from "node:path";
import { expect, test } from "vitest";

test.for(["start", "test", "dev", "bench"])(
  "`npm run %s` asks an old Node.js for a newer one first",
  (name) => {
    for (const version of ["18.19.0", "20.18.3", "21.7.0", "22.11.0"]) {
      const versions = `{ value: { ...process.versions, node: "${version}" } }`;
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
