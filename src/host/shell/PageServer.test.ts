/*
 * Starts one real server over a temporary folder and talks to it through plain HTTP requests,
 * WebSockets and raw TCP connections. The file tests check which requests get an answer, and with
 * which content. The line tests connect a new line to the shared server before each test, then
 * play the page with the other end of the line. Order matters among the file tests: the last one
 * rewrites index.html, whose first text the table before it expects.
 */
import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { once } from "node:events";
import { type IncomingMessage, request } from "node:http";
import { connect } from "node:net";
import { tmpdir } from "node:os";
import path from "node:path";
import { buffer } from "node:stream/consumers";
import { setTimeout } from "node:timers/promises";
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from "vitest";
import { WebSocket } from "ws";
import { LineEnd } from "#shared/LineEnd.ts";
import { joinMessage, packMessage, unpackMessage } from "#shared/messageBytes.ts";
import { PageLine } from "./PageLine.ts";
import { PageServer } from "./PageServer.ts";
import { BRIDGE_PATH, BRIDGE_PROTOCOL, SECRET_HEADER } from "./wire.ts";

let folder = "";
let server: PageServer;
beforeAll(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "zentarro-page-"));
  await writeFile(path.join(folder, "index.html"), "the page");
  await writeFile(path.join(folder, "größe #1%.png"), "a picture");
  // This file exists, so the 404 for "/..secret" comes from the rule about names and not from a
  // missing file.
  await writeFile(path.join(folder, "..secret"), "hidden");
  // Without a former port the server picks one at random, so the requests below read
  // `server.port`.
  server = await PageServer.start({ port: undefined, pageFolder: folder });
  // The lookup gets the decoded parts after the prefix: "/pictures/missing.png" arrives as
  // ["missing.png"].
  server.serveFiles("pictures", ([name = ""]) => path.join(folder, name));
});
afterAll(async () => {
  server.close();
  await rm(folder, { recursive: true });
});

interface Reply {
  readonly status: number | undefined;
  readonly body: Buffer;
  readonly headers: IncomingMessage["headers"];
}

/** Sends the address as it stands, which `fetch` would tidy. */
async function ask(address: string, headers = {}, body?: Uint8Array): Promise<Reply> {
  // Resolves as soon as the headers are in; the body is still to be read from the stream
  // afterwards.
  const response = await new Promise<IncomingMessage>((resolve, reject) => {
    request(
      {
        host: "127.0.0.1",
        port: server.port,
        path: address,
        headers,
        method: body ? "POST" : "GET",
      },
      resolve,
    )
      .on("error", reject)
      .end(body);
  });
  return {
    status: response.statusCode,
    body: await buffer(response),
    headers: response.headers,
  };
}

describe("files", () => {
  // "/%2e%2e/package.json" splits into two parts, of which the first decodes to "..".
  // "/..%2fpackage.json" is a single part until decoding puts a slash into it. "/%E0%A4%A" ends in
  // half an escape and can't be decoded at all. The same-site rows show that a move from another
  // port is let in for "/" as a whole document, but neither in a frame nor for a picture.
  test.each([
    ["/", {}, 200, "the page"],
    ["/?query", {}, 200, "the page"],
    [`/pictures/${encodeURIComponent("größe #1%.png")}`, {}, 200, "a picture"],
    ["/pictures/missing.png", {}, 404, "Not found"],
    ["/../package.json", {}, 404, "Not found"],
    ["/%2e%2e/package.json", {}, 404, "Not found"],
    ["/..%2fpackage.json", {}, 404, "Not found"],
    ["/..secret", {}, 404, "Not found"],
    ["/%E0%A4%A", {}, 404, "Not found"],
    ["/", { host: "zentarro.example" }, 403, "Forbidden"],
    ["/", { origin: "https://elsewhere.example" }, 403, "Forbidden"],
    ["/", { "sec-fetch-site": "same-site", "sec-fetch-dest": "document" }, 200, "the page"],
    ["/", { "sec-fetch-site": "same-site", "sec-fetch-dest": "iframe" }, 403, "Forbidden"],
    ["/pictures/index.html", { "sec-fetch-site": "cross-site" }, 403, "Forbidden"],
    ["/pictures/index.html", { "sec-fetch-site": "same-site" }, 403, "Forbidden"],
  ])("%s with %j answers %i", async (address, headers, status, text) => {
    const reply = await ask(address, headers);
    expect([reply.status, reply.body.toString()]).toEqual([status, text]);
    expect(reply.headers).not.toHaveProperty("access-control-allow-origin");
  });

  test("an unchanged file isn't sent again", async () => {
    const { etag } = (await ask("/pictures/index.html")).headers;
    expect((await ask("/pictures/index.html", { "if-none-match": etag })).status).toBe(304);
    // The length goes from 8 to 12 bytes, so the tag changes even if the clock gives both versions
    // the same time.
    await writeFile(path.join(folder, "index.html"), "the new page");
    const reply = await ask("/pictures/index.html", { "if-none-match": etag });
    expect(reply.body.toString()).toBe("the new page");
  });
});

describe("the line to the page", () => {
  let line: PageLine;
  let measured: number[];
  // The new line takes the place of the last test's line in the server. Vitest runs the returned
  // function after the test.
  beforeEach(() => {
    measured = [];
    line = new PageLine({
      opened: vi.fn(),
      // Notes each call as it runs, so that a test can tell a call that ran twice from an answer
      // that came twice.
      answer: async (name, [value]) => {
        const { length } = value as Uint8Array | string;
        measured.push(length);
        return [name, length];
      },
      take: vi.fn(),
    });
    server.connect(line);
    return () => {
      line.close();
    };
  });

  // The secret travels as a second subprotocol beside the real one. The server looks for it among
  // those offered, but names just `BRIDGE_PROTOCOL` in its reply.
  const dial = (secret: string, headers = {}): WebSocket =>
    new WebSocket(`ws://127.0.0.1:${server.port}${BRIDGE_PATH}`, [BRIDGE_PROTOCOL, secret], {
      headers,
    });

  /** Whether a page with this secret gets the line. */
  async function opens(secret: string, headers = {}): Promise<boolean> {
    const socket = dial(secret, headers);
    return await new Promise((resolve) => {
      socket.on("open", () => {
        resolve(true);
      });
      // A 403 in place of the upgrade reaches the client as an error.
      socket.on("error", () => {
        resolve(false);
      });
    });
  }

  /** A page's end of the line, which notes what it hears. */
  async function connectPage(secret: string, end = new LineEnd(), heard: unknown[] = []) {
    // The listener is there before the wait for "open", so a message that the host sends at once
    // isn't lost. Sending has to wait until the socket is open, which is why the end is connected
    // last.
    const socket = dial(secret);
    socket.on("message", (data) => {
      const content = end.hear(unpackMessage((data as Buffer).toString()));
      if (content) heard.push(content);
    });
    await once(socket, "open");
    end.connect(({ text }) => {
      socket.send(text);
    });
    return { end, heard, socket };
  }

  // The refused attempts leave the secret usable, as the third one shows. After it has opened the
  // line it is spent, and a renewed secret doesn't revive it.
  test("a secret opens it once, and not for pages from elsewhere", async () => {
    const secret = line.renew();
    expect(await opens("guessed")).toBe(false);
    expect(await opens(secret, { origin: "https://elsewhere.example" })).toBe(false);
    expect(await opens(secret)).toBe(true);
    expect(await opens(secret)).toBe(false);
    const next = line.renew();
    expect(await opens(secret)).toBe(false);
    expect(await opens(next)).toBe(true);
  });

  test("callers that are gone before their answer, or send what is no message, end nothing", async () => {
    // Joining puts one line break after the Origin header, and the last element adds the empty
    // line that ends the request. The foreign origin and the absent secret lead to the 403 that
    // the server writes by itself to the bare socket.
    const asked = [
      `GET ${BRIDGE_PATH} HTTP/1.1`,
      `Host: 127.0.0.1:${server.port}`,
      "Connection: Upgrade",
      "Upgrade: websocket",
      "Origin: https://elsewhere.example",
      "\r\n",
    ].join("\r\n");
    // Waits of 0 to 4 milliseconds let the reset fall before, during or after the answer.
    for (let time = 0; time < 100; time += 1) {
      const socket = connect(server.port, "127.0.0.1");
      await once(socket, "connect");
      socket.write(asked);
      await setTimeout(time % 5);
      // A reset, unlike an ordinary close, can raise an error on the server's socket. Unhandled,
      // it would end the process.
      socket.resetAndDestroy();
    }
    const page = dial(line.renew());
    const raw = once(page, "upgrade") as Promise<[IncomingMessage]>;
    // Writing to the socket underneath goes past the framing of `ws`, which would not produce such
    // bytes.
    const [{ socket }] = await raw;
    // A frame with reserved bits.
    socket.write(Buffer.from([0xff, 0xff, 0xff, 0xff]));
    await once(page, "close");
    expect((await ask("/")).status).toBe(200);
  });

  test("large messages are posted, with the secret of the open line", async () => {
    const message = packMessage([3, "measure", [new Uint8Array(1e6)]]);
    const bytes = Buffer.concat(joinMessage(message));
    const secret = line.renew();
    // The whole body is given to `end` at once, so Node announces its length. The server answers
    // 403 to a post without a usable Content-Length.
    const post = (headers = {}): Promise<Reply> => ask(BRIDGE_PATH, headers, bytes);
    // A renewed secret isn't enough for a post: a page must have opened the line with it first.
    expect((await post({ [SECRET_HEADER]: secret })).status).toBe(403);
    const page = await connectPage(secret);
    expect((await post()).status).toBe(403);
    expect((await post({ [SECRET_HEADER]: secret })).status).toBe(204);
    page.end.send(packMessage([3]));
    // The question went by post, but its answer comes back over the socket, some time after the
    // 204.
    await expect.poll(() => page.heard).toEqual([[3, "answer", ["measure", 1e6]]]);
  });

  test("what was under way when a connection broke arrives with the next, and once", async () => {
    const { end, heard, socket } = await connectPage(line.renew());
    // The number is also the length of the text, so `measured` tells which of the calls ran.
    const ask = (number: number): void => {
      end.send(packMessage([number, "measure", ["n".repeat(number)]]));
    };
    ask(1);
    await expect.poll(() => measured).toEqual([1]);
    ask(2);
    // Cuts the connection right after the second call, which may or may not have reached the host.
    // The notice and the third call then follow without a working connection.
    socket.terminate();
    line.notify("noticed", 0);
    ask(3);
    // The same end and the same list go on with a new socket and a new secret.
    await connectPage(line.renew(), end, heard);
    // Three answers and one notice. Together with the next check, which leaves the order open, the
    // count rules out duplicates.
    await expect.poll(() => heard).toHaveLength(4);
    expect(heard).toEqual(
      expect.arrayContaining([
        [0, "noticed", 0],
        ...[1, 2, 3].map((number) => [number, "answer", ["measure", number]]),
      ]),
    );
    // No call was lost or run again, and they ran in the order in which they were asked.
    expect(measured).toEqual([1, 2, 3]);
  });
});
