/*
 * Runs real servers on a free local port, with settings and token in a temporary folder and a
 * cipher that needs no keyring. Tests flip the switch, read the token from the agent prompt and
 * send a request with it; the recorded statuses show the order of starts and stops. A second
 * server made with the same file stands for the next start of the application.
 */
import { readFile, writeFile } from "node:fs/promises";
import { createServer } from "node:http";
import path from "node:path";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { freePort } from "#test/freePort.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import type { MCPServerStatus } from "#shared/services/agentServices.ts";
import { KeyringFailure } from "../secrets/KeyringFailure.ts";
import type { SecretCipher } from "../secrets/SecretCipher.ts";
import { createMcpServer, type McpServer, type McpServerOptions } from "./createMcpServer.ts";

/** Turns the bytes around. */
const cipher: SecretCipher = {
  encrypt: async (text) => Buffer.from(text).reverse(),
  decrypt: async (bytes) => Buffer.from(bytes).reverse().toString(),
};
/**
 * This kind of failure makes the access token last for the run, where another error on saving a
 * new token is passed on.
 */
const noKeyring = () => Promise.reject(KeyringFailure.missing("No keyring"));
const noCipher: SecretCipher = { encrypt: noKeyring, decrypt: noKeyring };

let folder: string;
let file: string;
let port: number;
const statuses: MCPServerStatus[] = [];
/**
 * Takes the recorded states out of the list, so each call returns those since the last one.
 */
const states = (): string[] => statuses.splice(0).map(({ state }) => state);

beforeEach(async () => {
  folder = await temporaryFolder();
  file = path.join(folder, "mcp.json");
  port = await freePort();
  statuses.length = 0;
});

function makeServer(options: Partial<McpServerOptions> = {}): McpServer {
  const server = createMcpServer({
    file,
    version: "1.2.3",
    release: true,
    portOverride: port,
    cipher,
    forward: async () => ({ content: [] }),
    onStatus: (status) => statuses.push(status),
    ...options,
  });
  // Tests may stop a server themselves, so stopping must work twice.
  onTestFinished(() => server.stop());
  return server;
}

function tokenOf(server: McpServer): string | undefined {
  return / Bearer (\S+)$/m.exec(server.agentPrompt())?.[1];
}

/**
 * An empty batch asks for nothing: 202 means that the token was accepted, 401 that it wasn't.
 */
async function pingStatus(token: string | undefined): Promise<number> {
  const headers = { Authorization: `Bearer ${token}` };
  const response = await fetch(`http://127.0.0.1:${port}/mcp`, {
    method: "POST",
    headers,
    body: "[]",
  });
  return response.status;
}

test("an installed build waits for the user's switch, and remembers it", async () => {
  const server = makeServer();
  await server.load();
  const off = { enabled: false, state: "stopped", url: `http://127.0.0.1:${port}/mcp` };
  expect(server.status()).toEqual({ ...off, hasToken: false });
  expect(server.agentPrompt()).not.toContain("Authorization");

  await server.setEnabled(true);
  expect(states()).toEqual(["starting", "running"]);
  const token = tokenOf(server);
  // 32 random bytes are 256 bits; at 6 bits a character, that makes 43 characters without padding.
  expect(token).toMatch(/^[\w-]{43}$/);
  expect(await pingStatus(token)).toBe(202);
  await server.stop();

  const next = makeServer();
  await next.load();
  expect(next.status()).toMatchObject({ enabled: true, state: "running", hasToken: true });
  expect(await pingStatus(token)).toBe(202);
  // The token must not turn up in the settings, which are plain text.
  expect(await readFile(file, "utf8")).toBe('{\n  "enabled": true\n}');
});

test("a development run starts by itself", async () => {
  const server = makeServer({ release: false });
  await server.load();
  expect(server.status()).toMatchObject({ enabled: true, state: "running" });
});

// The override wins over the file. A port that is text or a fraction counts as absent, and so does
// a file that isn't JSON; then 8722 applies.
test.each([
  ['{"port": 9000}', undefined, 9000],
  ['{"port": 9000}', 9001, 9001],
  ['{"port": "9000"}', undefined, 8722],
  ['{"port": 0.5}', undefined, 8722],
  ["[", undefined, 8722],
])("with settings %s and override %s the port is %d", async (settings, portOverride, expected) => {
  await writeFile(file, settings);
  // An explicit undefined replaces the helper's own port, because the options are spread last.
  const server = makeServer({ portOverride });
  await server.load();
  expect(server.status().url).toBe(`http://127.0.0.1:${expected}/mcp`);
});

test("a new token replaces the old one at once, and leaves jobs alone", async () => {
  const server = makeServer();
  await server.setEnabled(true);
  const old = tokenOf(server);
  const jobId = server.jobs.register("upload_play_screenshots", 1);
  // Without a controller, the job would be passed over when jobs are cancelled, and the last check
  // on it would fail.
  server.jobs.attach(new AbortController(), jobId);
  states();

  await server.regenerateToken();
  expect(states()).toEqual(["stopped", "starting", "running", "running"]);
  expect(await Promise.all([pingStatus(old), pingStatus(tokenOf(server))])).toEqual([401, 202]);
  expect(server.jobs.job(jobId)?.cancelRequested).toBe(false);

  await server.setEnabled(false);
  expect(server.jobs.job(jobId)?.cancelRequested).toBe(true);
  states();
  await server.regenerateToken();
  // With the switch off, a new token is made but nothing starts.
  expect(states()).toEqual(["stopped", "stopped"]);
  expect(server.status().hasToken).toBe(true);
});

test("switches in quick succession run one after another", async () => {
  const server = makeServer();
  // The three calls begin without waiting for each other; the states must still read as if they
  // had.
  await Promise.all([true, false, true].map((on) => server.setEnabled(on)));
  expect(states()).toEqual(["starting", "running", "stopped", "starting", "running"]);
  expect(await pingStatus(tokenOf(server))).toBe(202);
});

test("a start that fails says why, until the switch is off", async () => {
  const other = createServer();
  // Occupies the port, so that the server's own attempt to listen fails.
  await new Promise<void>((resolve) => other.listen(port, "127.0.0.1", resolve));
  onTestFinished(() => void other.close());
  const server = makeServer();
  await server.setEnabled(true);
  expect(server.status()).toMatchObject({
    enabled: true,
    state: "failed",
    error: expect.stringMatching(`^Could not start on port ${port}: .*EADDRINUSE`),
    notice: "portTaken",
  });
  const old = tokenOf(server);
  await new Promise((closed) => other.close(closed));
  // The switch is still on, so a new token brings another attempt, now that the port is free.
  await server.regenerateToken();
  expect(server.status()).toMatchObject({ state: "running", notice: undefined });
  expect(await Promise.all([pingStatus(old), pingStatus(tokenOf(server))])).toEqual([401, 202]);
  await server.setEnabled(false);
  expect(server.status()).toMatchObject({ state: "stopped", error: undefined });

  // Ports end at 65535, so this one is refused before anything listens.
  const impossible = makeServer({ portOverride: 70_000 });
  await impossible.setEnabled(true);
  expect(impossible.status().error).toMatch("Could not start on port 70000: ");

  // The new folder matters: a token kept in the shared one would be loaded, and `encrypt` never
  // asked.
  const unsaved = makeServer({
    file: path.join(await temporaryFolder(), "mcp.json"),
    cipher: { ...cipher, encrypt: () => Promise.reject(new Error("The keyring is gone")) },
  });
  await unsaved.setEnabled(true);
  expect(unsaved.status().error).toMatch("The keyring is gone");
});

test("a keyring that doesn't open leaves the token as it is, and the server can be switched off", async () => {
  const first = makeServer();
  await first.setEnabled(true);
  const token = tokenOf(first);
  await first.stop();

  let answer: (bytes: Promise<string>) => void = () => undefined;
  // The keyring's question stays open until the test calls `answer`.
  const decrypt = vi.fn(() => new Promise<string>((resolve) => (answer = resolve)));
  const server = makeServer({ cipher: { ...cipher, decrypt } });
  // Not awaited, because the kept token can't be read before that answer.
  void server.load();
  await expect.poll(() => server.status().notice).toBe("keyringAsks");
  await server.setEnabled(false);
  expect(server.status()).toMatchObject({ state: "stopped", notice: undefined });

  const on = server.setEnabled(true);
  await expect.poll(() => server.status().notice).toBe("keyringAsks");
  answer(Promise.reject(KeyringFailure.closed("Cancelled")));
  await on;
  // Switching on again joined the open question instead of asking the user twice.
  expect(decrypt).toHaveBeenCalledTimes(1);
  const error = "The keyring doesn't open. Unlock the keyring, then try again.";
  expect(server.status()).toMatchObject({ state: "failed", error, hasToken: true });

  // The failed attempt has neither replaced nor deleted the kept token, so a working keyring
  // yields the same one.
  decrypt.mockImplementation(cipher.decrypt as never);
  await server.setEnabled(true);
  expect(tokenOf(server)).toBe(token);
  expect(await pingStatus(token)).toBe(202);
});

test("where nothing can be encrypted, the token lasts for the run, and its user is told", async () => {
  const server = makeServer({ cipher: noCipher });
  await server.setEnabled(true);
  expect(server.status()).toMatchObject({ state: "running", notice: "temporaryToken" });
  const token = tokenOf(server);
  expect(await pingStatus(token)).toBe(202);
  await server.stop();
  const next = makeServer({ cipher: noCipher });
  await next.load();
  // The switch was saved although the token couldn't be, so the next run starts with a new token.
  expect(next.status().state).toBe("running");
  expect(tokenOf(next)).not.toBe(token);
});

// The last column says whether the next start still has the old token. A failed save doesn't throw
// here, since the adopted value is already in use.
test.each([
  ["kept encrypted", cipher, true],
  ["in force for this run only", noCipher, false],
  [
    "in force though it can't be saved",
    { ...cipher, encrypt: () => Promise.reject(new Error("The disk is full")) },
    false,
  ],
])(
  "a readable token of an earlier version is %s, and gone from the file",
  async (_, kind, isKept) => {
    vi.spyOn(console, "error").mockReturnValue();
    await writeFile(file, '{"token":"old","theme":1}');
    const server = makeServer({ cipher: kind });
    await server.load();
    expect(tokenOf(server)).toBe("old");
    expect(await readFile(file, "utf8")).toBe('{\n  "theme": 1\n}');
    const next = makeServer({ cipher: kind });
    await next.load();
    // Checked before `ensureToken`, which may itself make a token.
    expect(next.status().hasToken).toBe(isKept);
    // With the full disk, a newly made token can't be saved and the call fails; what counts is
    // that "old" doesn't come back.
    await next.ensureToken().catch(() => undefined);
    expect(tokenOf(next) === "old").toBe(isKept);
  },
);
