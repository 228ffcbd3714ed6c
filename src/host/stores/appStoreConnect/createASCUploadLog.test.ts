import { mkdir, readFile, stat, writeFile } from "node:fs/promises";
import path from "node:path";
import { expect, test } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { createASCUploadLog } from "./createASCUploadLog.ts";
import { scrubber } from "./scrubber.ts";

const HEADER = `Zentarro · App Store Connect upload log
1.0 · Linux 6 · Direct
Local diagnostics; shared only when you save this file.
`;
const NOW = "2025-01-31T09:05:07.042Z";

async function makeLog(maxBytes?: number) {
  const directory = await temporaryFolder();
  const log = createASCUploadLog({
    directory: path.join(directory, "Logs"),
    build: "1.0 · Linux 6 · Direct",
    home: "/home/ann",
    clock: () => new Date(NOW),
    ...(maxBytes !== undefined && { maxBytes }),
  });
  const copy = path.join(directory, "copy.txt");
  const content = async (): Promise<string> => {
    await log.exportTo(copy);
    return await readFile(copy, "utf8");
  };
  return { log, content, directory };
}

test.each([
  ["GET https://a.b/c?x=1 Bearer abc.def", "GET [URL omitted] Bearer [omitted]"],
  ['"HTTPS://A.B/c" bearer  x"', '"[URL omitted]" Bearer [omitted]"'],
  ["/home/ann/a.png /Users/ben/b.png", "~/a.png /Users/~/b.png"],
  [String.raw`C:\Users\Ann\a d:/users/ben/b`, String.raw`C:\Users\~\a d:/users/~/b`],
  [
    "a -----BEGIN EC PRIVATE KEY-----\nMII\n-----END EC PRIVATE KEY----- b",
    "a [private key omitted] b",
  ],
  ["a -----BEGIN PRIVATE KEY-----\nMII\nb", "a [private key omitted]"],
])("%j is logged as %j", (text, logged) => {
  expect(scrubber("/home/ann")(text)).toBe(logged);
});

test.skipIf(process.platform === "win32")("nobody but its owner reads it", async () => {
  const { log, content, directory } = await makeLog(1000);
  const logs = path.join(directory, "Logs");
  const file = path.join(logs, "asc-upload-log.txt");
  const modes = async () => [(await stat(logs)).mode & 0o777, (await stat(file)).mode & 0o777];
  // Earlier versions left them like this.
  await mkdir(logs, { mode: 0o755 });
  await writeFile(file, "", { mode: 0o644 });
  await content();
  expect(await modes()).toEqual([0o700, 0o600]);
  log.note("x".repeat(2000));
  await content();
  expect(await modes()).toEqual([0o700, 0o600]);
});

test("each run begins with a header, and each entry with its time", async () => {
  const { log, content } = await makeLog();
  expect(await content()).toBe(`\n${HEADER}`);
  log.note("Plan built", [
    ["sets", 2],
    ["demo", false],
  ]);
  log.note("Apply failed", [], new TypeError("No line"));
  const cause = Object.assign(new AggregateError([]), { code: "ECONNREFUSED" });
  log.note("GET /v1/apps", [], new TypeError("fetch failed", { cause }));
  expect(await content()).toBe(
    `\n${HEADER}${NOW} Plan built · sets=2 · demo=false\n${NOW} Apply failed · TypeError: No line
${NOW} GET /v1/apps · TypeError: fetch failed (ECONNREFUSED)\n`,
  );
});

test("of a refusal the start of its body is kept, and what it says of limits", async () => {
  const { log, content } = await makeLog();
  const exchange = { method: "GET", path: "/v1/apps", elapsedMilliseconds: 7 };
  const headers = new Headers({ "Retry-After": "5", "X-Request-Id": "" });
  const respond = (status: number, text: string): void => {
    const body = new TextEncoder().encode(text);
    log.record({ ...exchange, outcome: { kind: "response", status, headers, body } });
  };
  respond(204, "");
  respond(429, "");
  respond(500, `one\n${"x".repeat(4996)}`);
  log.record({ ...exchange, outcome: { kind: "failed", error: new Error("closed") } });
  const entry = `${NOW} GET /v1/apps ·`;
  expect((await content()).slice(HEADER.length + 1)).toBe(
    `${entry} HTTP 204 · 7 ms
${entry} HTTP 429 · 7 ms · Retry-After=5
${entry} HTTP 500 · 7 ms
    one
    ${"x".repeat(3996)}
    … (5000 bytes total) · Retry-After=5
${entry} failed · 7 ms · Error: closed
`,
  );
});

test("a log that grows too long loses its older half, and never a part of a line", async () => {
  const { log, content } = await makeLog(1000);
  for (let entry = 0; entry < 40; entry++) log.note(`entry ${entry}`);
  const text = await content();
  expect(text.length).toBeLessThanOrEqual(1100);
  expect(text.startsWith(`${HEADER}${NOW} entry `)).toBe(true);
  expect(text.endsWith(`${NOW} entry 39\n`)).toBe(true);
});

test("a log that can't be written is nobody's trouble but that of who wants a copy", async () => {
  const { log, content, directory } = await makeLog();
  await writeFile(path.join(directory, "Logs"), "");
  log.note("lost");
  await expect(content()).rejects.toThrow("EEXIST");
});
