/*
 * Runs a real MCP server and connects a real client to it, with a scripted window as the page that
 * carries out the calls. A call travels from `agent` over HTTP to the server, on to the handler
 * that the page set with `setMcpHandler`, and back the same way. Most tests act from inside such a
 * call, because the page's rights to files, exports and jobs depend on its call id. The server has
 * to be enabled before the agent connects.
 */
import { readdir, writeFile } from "node:fs/promises";
import { devNull } from "node:os";
import path from "node:path";
import { Client, StreamableHTTPClientTransport } from "@modelcontextprotocol/client";
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { makeDocument } from "#test/documents.ts";
import { freePort } from "#test/freePort.ts";
import { ScriptedShell, type ScriptedWindow } from "#test/ScriptedShell.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import type { MCPToolCall } from "#shared/MCPToolCall.ts";
import type { Host } from "#shared/Host.ts";
import { createMcp } from "../mcp/createMcp.ts";
import type { McpServer } from "../mcp/createMcpServer.ts";
import { KeyringFailure } from "../secrets/KeyringFailure.ts";
import { registerExportHandlers } from "./registerExportHandlers.ts";
import { registerMcpHandlers } from "./registerMcpHandlers.ts";
import { registerProjectHandlers } from "./registerProjectHandlers.ts";

/**
 * Behaves like a machine without a keyring, so the tests neither need nor touch the user's own,
 * and the server has to manage without it.
 */
const noKeyring = () => Promise.reject(KeyringFailure.missing("No keyring"));
const noCipher = { encrypt: noKeyring, decrypt: noKeyring };

let folder: string;
let shell: ScriptedShell;
let mcp: McpServer;
let window: ScriptedWindow;
let host: Host;
let agent: Client;

beforeEach(async () => {
  // Set before the server is created; a free port keeps it clear of other servers on the machine.
  vi.stubEnv("ZENTARRO_MCP_PORT", String(await freePort()));
  folder = await temporaryFolder();
  shell = new ScriptedShell(folder);
  mcp = createMcp(shell, noCipher);
  // All three families are needed: an agent's export goes through the export handlers, and a saved
  // project tells the server of a change.
  registerMcpHandlers(shell, mcp);
  registerExportHandlers(shell);
  registerProjectHandlers(shell, mcp);
  window = shell.openWindow();
  ({ host } = window);
  await host.setMcpEnabled(true);
  agent = await connectAgent();
  return async () => {
    // The client goes first, while the server is still there to end the connection with.
    await agent.close();
    await mcp.stop();
    vi.unstubAllEnvs();
  };
});

/** Connects an agent as its user does: with the copied configuration. */
async function connectAgent(): Promise<Client> {
  // Copying leaves the configuration as the last deed, from which the address and the headers with
  // the token are taken. The copied text itself is thus tested by every connection.
  await host.copyMcpSetup("configuration");
  const { zentarro } = JSON.parse(shell.deeds.at(-1)![1] as string).mcpServers;
  const client = new Client({ name: "test", version: "1" });
  const { url, headers } = zentarro;
  await client.connect(
    new StreamableHTTPClientTransport(new URL(url), { requestInit: { headers } }),
  );
  return client;
}

const text = (shown: string): MCPToolResult => ({ content: [{ type: "text", text: shown }] });

test("an agent lists the tools, calls them, and gets pictures and errors", async () => {
  const picture = { type: "image", data: "iVBORw==", mimeType: "image/png" } as const;
  host.setMcpHandler(async ({ name, arguments: args }) => {
    if (name === "render_preview") return { content: [picture] };
    throw new Error(`No ${name} for ${JSON.stringify(args)}`);
  });
  expect(agent.getServerVersion()).toEqual({ name: "zentarro", version: "1.2.3" });
  const { tools } = await agent.listTools();
  // A fixed count, so adding or removing a tool has to be acknowledged here.
  expect(tools).toHaveLength(53);
  // Gathers the keys of all tools into one set, so a single tool with an extra, internal field
  // would fail the test.
  expect(new Set(tools.flatMap((tool) => Object.keys(tool)))).toEqual(
    new Set(["name", "description", "inputSchema", "annotations"]),
  );

  expect(await agent.callTool({ name: "render_preview" })).toMatchObject({ content: [picture] });
  // What the page throws comes back as a tool result marked as an error, not as a failed request,
  // so the agent can read the reason.
  expect(await agent.callTool({ name: "fly", arguments: { to: "Rome" } })).toMatchObject({
    isError: true,
    content: [{ type: "text", text: 'Error: No fly for {"to":"Rome"}' }],
  });
  // The server answers this one itself. Had it reached the page, the handler above would have
  // thrown "No get_sync_job_status for…" instead.
  expect(
    await agent.callTool({ name: "get_sync_job_status", arguments: { job_id: "job_1" } }),
  ).toMatchObject({
    isError: true,
    content: [{ text: "Error: Job job_1 not found — call get_project for current ids" }],
  });
});

test("answers find their calls in any order", async () => {
  const answers = new Map<string, () => void>();
  host.setMcpHandler(
    ({ name }) =>
      new Promise((resolve) => {
        answers.set(name, () => {
          resolve(text(name));
        });
      }),
  );
  const calls = ["undo", "redo"].map((name) => agent.callTool({ name }));
  // Both calls have to be pending at once; otherwise the reversed answers below would prove
  // nothing.
  await expect.poll(() => answers.size).toBe(2);
  // The later call is answered first. The results still stand in the order of the calls, so each
  // answer has found its own.
  answers.get("redo")!();
  answers.get("undo")!();
  expect((await Promise.all(calls)).map(({ content }) => content)).toEqual([
    text("undo").content,
    text("redo").content,
  ]);
});

test("a call ends with the page that runs it", async () => {
  const started = new Promise((resolve) => {
    host.setMcpHandler((call) => {
      resolve(call);
      // This promise stays pending for good, so nothing but the reload can end the call.
      return new Promise(() => undefined);
    });
  });
  const call = agent.callTool({ name: "undo" });
  // Without this wait the page might reload before the call reaches it, which is a different case.
  await started;
  window.reload();
  const reloaded = "Error: The app window reloaded or closed during the call; retry it";
  expect(await call).toMatchObject({ isError: true, content: [{ text: reloaded }] });

  const closed = "Error: The Zentarro window is closed; open the app to use its tools";
  // With no page left, a new call is answered at once and with another text: retrying doesn't help
  // until the app is open.
  window.crash();
  expect(await agent.callTool({ name: "undo" })).toMatchObject({ content: [{ text: closed }] });
});

/** What the page may do while it runs a call. */
async function during<Result>(
  call: Omit<MCPToolCall, "callId">,
  act: (callId: string) => Promise<Result>,
): Promise<Result> {
  return await new Promise((resolve, reject) => {
    host.setMcpHandler(async ({ callId }) => {
      // The call stays open while `act` runs, since the answer is sent afterwards. A failure of
      // `act` goes to the caller of `during`, and the agent still gets its answer.
      await act(callId).then(resolve, reject);
      return text("Done");
    });
    // Reports a call that fails before the handler runs; once the promise is settled, this has no
    // effect.
    agent.callTool({ name: call.name, arguments: { ...call.arguments } }).catch(reject);
  });
}

test("the page reads what the call names, and only while it runs", async () => {
  const file = path.join(folder, "shot.png");
  await writeFile(file, "PNG");
  const call = {
    name: "batch",
    arguments: { operations: [{ paths: [file, "mcp.json", devNull] }] },
  };
  let endedCall = "";
  await during(call, async (callId) => {
    endedCall = callId;
    expect(Buffer.from(await host.readMcpFile(callId, file)).toString()).toBe("PNG");
    // The call does name this path, but it is a device and no regular file.
    await expect(host.readMcpFile(callId, devNull)).rejects.toThrow("is no file");
    // A relative path is refused although the call names it. The other two aren't named as
    // written: one differs in letter case, the other is the relative name made absolute.
    for (const other of ["mcp.json", file.toUpperCase(), path.join(folder, "mcp.json")]) {
      await expect(host.readMcpFile(callId, other)).rejects.toThrow("Not a file this call names");
    }
  });
  // `during` returns as soon as `act` is done, which is before the server has closed the call, so
  // its end has to be waited for.
  await expect.poll(() => mcp.callName(endedCall)).toBeUndefined();
  await expect(host.readMcpFile(endedCall, file)).rejects.toThrow("Not a file this call names");
});

describe("an agent's export", () => {
  const image = { format: "jpeg", bytes: new Uint8Array([1, 2]) } as const;

  test("can be fetched with the token when the agent names no folder", async () => {
    const session = await during({ name: "export_project" }, async (callId) => {
      // No folder is passed, so the session comes with an address to download from.
      const opened = await host.beginMcpExport(callId, "My App");
      await host.writeExportFile(opened.exportId, ["de/1.jpg"], image);
      await host.finishExport(opened.exportId, true, false);
      return opened;
    });
    const url = `${session.downloadBaseUrl}/de/1.jpg`;
    // Takes the header out of the prompt that users give to their agent, which shows that its
    // words are enough to fetch the files.
    const Authorization = / (Bearer \S+)$/m.exec(mcp.agentPrompt())![1]!;
    const response = await fetch(url, { headers: { Authorization } });
    expect(new Uint8Array(await response.arrayBuffer())).toEqual(image.bytes);
    // The same address without the token is refused.
    expect((await fetch(url)).status).toBe(401);
  });

  test("that outlasts its caller is joined by the same call, and by no other", async () => {
    // Holds a release function for each export that the page is still running, oldest first.
    const ends: (() => void)[] = [];
    host.setMcpHandler(async ({ name, callId, arguments: args }) => {
      // Other tools are answered at once, so `end` deals with exports alone.
      if (name !== "export_project") return text("Done");
      const { folder: root } = await host.beginMcpExport(
        callId,
        "App",
        args!["folder_path"] as string,
      );
      await new Promise<void>((resolve) => ends.push(resolve));
      return { content: [], structuredContent: { folder: root } };
    });
    // Starts an export and gives its folder relative to the temporary one, with forward slashes on
    // every platform. The long default timeout keeps a joining call from giving up.
    const start = (name = "Out", timeout = 60_000) =>
      agent
        .callTool(
          { name: "export_project", arguments: { folder_path: path.join(folder, name) } },
          { timeout },
        )
        .then(({ structuredContent }) => {
          const answer = structuredContent as { readonly folder: string };
          return path.relative(folder, answer.folder).replaceAll(path.sep, "/");
        });
    const end = async () => {
      // Waits until an export has reached the page, then lets the oldest one finish.
      await expect.poll(() => ends).not.toEqual([]);
      ends.shift()!();
      // By then the server has the answer.
      await agent.listTools();
    };

    const giveUp = async () => {
      await expect(start("Out", 200)).rejects.toThrow("timed out");
      // By then the server has heard of it.
      await agent.listTools();
    };
    await giveUp();
    // Names the same folder as the call that timed out, so it joins the export still running.
    // "Other" differs and starts its own, which makes two exports to end for three calls.
    const joined = start();
    const other = start("Other");
    await end();
    await end();
    // Had the repeated call started afresh, its folder would be "Out/App (2)".
    expect(await Promise.all([joined, other])).toEqual(["Out/App", "Other/App"]);

    // Heard by nobody, it still waits for its agent; what has changed since needs another one.
    const document = DocumentEncoder.projectJson(makeDocument([]));
    const project = await host.createProject("App", document);
    // The numbers follow from the exports begun. The first round begins (2) and its repeat
    // collects that one. The second begins (3), then a tool call changes the project, so the
    // repeat begins (4). The third begins (5), the page saves, and the repeat begins (6).
    const changes = {
      "Out/App (2)": undefined,
      "Out/App (4)": () => agent.callTool({ name: "add_row" }),
      "Out/App (6)": () => host.saveProject(project.id, document),
    };
    for (const [expected, change] of Object.entries(changes)) {
      await giveUp();
      await end();
      await change?.();
      const again = start();
      // After a change the repeat is a new export that has to be released. Without one nothing is
      // running, and `end` would wait in vain.
      if (change) await end();
      expect(await again).toBe(expected);
    }
  });

  test("leaves nothing when its window closes", async () => {
    const call = { name: "export_project", arguments: { folder_path: folder } };
    const session = await during(call, (callId) => host.beginMcpExport(callId, "App", folder));
    // The export now has a file but isn't finished, so closing the window has something to remove.
    await host.writeExportFile(session.exportId, ["1.jpg"], image);
    window.close();
    await expect.poll(() => readdir(folder)).not.toContain("App");
  });

  test("goes into the folder that the agent names, the home folder as ~ too", async () => {
    // Windows has another name for it.
    for (const name of ["HOME", "USERPROFILE"]) vi.stubEnv(name, folder);
    const call = { name: "export_project", arguments: { folder_path: "~/Out" } };
    // The page passes the folder just as the agent wrote it; the host expands the ~ when it makes
    // the session.
    const session = await during(call, (callId) => host.beginMcpExport(callId, "App", "~/Out"));
    expect(session).toEqual({
      exportId: session.exportId,
      folder: path.join(folder, "Out", "App"),
    });
    expect(await readdir(path.join(folder, "Out"))).toEqual(["App"]);
  });

  test.runIf(process.platform === "linux")("fails where no folder can be made", async () => {
    // Not even root can create folders in Linux's /proc, so this fails whoever runs the tests. The
    // message names the first folder that couldn't be made.
    const folder_path = "/proc/missing/out";
    await during({ name: "export_project", arguments: { folder_path } }, (callId) =>
      expect(host.beginMcpExport(callId, "App", folder_path)).rejects.toThrow("'/proc/missing'"),
    );
  });

  // The calls are made without arguments. One comes from a tool that exports nothing, one names a
  // folder that its call doesn't, and one has a root name that would lead out of the folder.
  test.each([
    ["get_project", "App", undefined, "Not an export call"],
    ["export_project", "App", "/tmp", "Not a folder this call names"],
    ["export_project", "../App", undefined, "Invalid export folder name"],
  ])("of %s as %j into %s is refused", async (name, root, target, message) => {
    await during({ name }, (callId) =>
      expect(host.beginMcpExport(callId, root, target)).rejects.toThrow(message),
    );
  });
});

test("a page's job is cancelled by the agent, and ends when the page says so", async () => {
  // Listens before the job begins, so the cancellation can't be missed.
  const cancelled = new Promise((resolve) => void host.onMcpJobCancel(resolve));
  // The call ends here with the job's id as its result, while the job itself goes on.
  const begun = await during({ name: "upload_play_screenshots" }, (callId) =>
    host.beginMcpJob(callId, 3),
  );
  const job_id = begun.structuredContent!["job_id"] as string;
  await host.updateMcpJob(job_id, { completed: 1, total: 3, phase: "uploading" });
  // Another window of the same application may not finish the job, even with the right id.
  const other = shell.openWindow();
  await expect(other.host.finishMcpJob(job_id, { phase: "failed" })).rejects.toThrow(
    "Not a job owned by this window",
  );

  const asked = await agent.callTool({ name: "cancel_sync_job", arguments: { job_id } });
  // Cancelling is a request: the phase stays as it was until the page itself reports the end.
  expect(asked.structuredContent).toMatchObject({ phase: "uploading", cancel_requested: true });
  expect(await cancelled).toBe(job_id);
  await host.finishMcpJob(job_id, { phase: "cancelled" });
  const status = await agent.callTool({ name: "get_sync_job_status", arguments: { job_id } });
  // The page sent no count when it finished, so the one from its last update is kept.
  expect(status.structuredContent).toMatchObject({ phase: "cancelled", completed: 1 });
});

test("settings follow the server, and hand out its setup as words too", async () => {
  const states: string[] = [];
  // Subscribing returns the function that unsubscribes, which is run when the test ends.
  onTestFinished(host.onMcpStatus(({ state }) => states.push(state)));
  await host.regenerateMcpToken();
  // A new token takes the running server down and up again, and the page hears of the states on
  // the way.
  expect(states).toEqual(["stopped", "starting", "running", "running"]);
  expect(await host.mcpStatus()).toMatchObject({ enabled: true, state: "running" });
  await host.copyMcpSetup("prompt");
  expect(shell.deeds.at(-1)).toEqual(["copyText", mcp.agentPrompt()]);
});

test("a setup that was copied before the server's first start works once it runs", async () => {
  const fresh = new ScriptedShell(await temporaryFolder());
  // A second server that hasn't been started. It shares the stubbed port with the first one, which
  // has to matter further down.
  const server = createMcp(fresh, noCipher);
  onTestFinished(() => server.stop());
  registerMcpHandlers(fresh, server);
  const settings = fresh.openWindow().host;
  await settings.copyMcpSetup("configuration");
  const { zentarro } = JSON.parse(fresh.deeds.at(-1)![1] as string).mcpServers;
  // Copying the setup has created the token, although the server has not run yet.
  expect(await settings.mcpStatus()).toMatchObject({ state: "stopped", hasToken: true });

  // Frees the port, which the second server needs for the address in the copied setup.
  await host.setMcpEnabled(false);
  await settings.setMcpEnabled(true);
  const { url, headers } = zentarro;
  // An empty batch asks for nothing, so 202 merely says that the request was accepted. It is sent
  // with the headers copied before the start, so the token has outlived it.
  expect((await fetch(url, { method: "POST", headers, body: "[]" })).status).toBe(202);
});
