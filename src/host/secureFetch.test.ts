import { spawnSync } from "node:child_process";
import { writeFile } from "node:fs/promises";
import path from "node:path";
import tls from "node:tls";
import { expect, test } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";

/** How long the first connection holds up everything else. */
const MEASURE = `
  const { secureFetch } = await import(process.argv[1]);
  const asked = process.argv[2] === "plain" ? fetch : secureFetch;
  let longest = 0;
  let last = performance.now();
  const clock = setInterval(() => {
    longest = Math.max(longest, performance.now() - last);
    last = performance.now();
  }, 1);
  await asked("https://127.0.0.1:65535").catch(() => undefined);
  setTimeout(() => {
    clearInterval(clock);
    console.log(longest);
  }, 5);`;

// Only there can a file stand in for the system's certificates, and only newer Node.js reads them.
test.runIf(process.platform === "linux" && "getCACertificates" in tls)(
  "the first connection doesn't wait for the system's many certificates",
  async () => {
    const certificates = path.join(await temporaryFolder(), "certificates.pem");
    await writeFile(certificates, Array(60).fill(tls.rootCertificates.join("\n")).join("\n"));
    const env = { ...process.env, NODE_USE_SYSTEM_CA: "1", SSL_CERT_FILE: certificates };
    const module = path.resolve(import.meta.dirname, "secureFetch.ts");
    const [plain, secure] = ["plain", "secure"].map((kind) => {
      const values = ["--input-type=module", "--eval", MEASURE, module, kind];
      return Number(spawnSync(process.execPath, values, { encoding: "utf8", env }).stdout);
    });
    expect(secure).toBeLessThan(plain! / 2);
  },
);
