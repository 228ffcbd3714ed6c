/*
 * Answers a request with a file from disk or with a short text. The file is opened once, and its
 * size, tag and content all come from that one handle. A browser that already has the same version
 * gets a 304 without content.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import path from "node:path";
import { pipeline } from "node:stream/promises";
import { openPlainFile } from "../files/openPlainFile.ts";

/**
 * Keys are in lower case with their dot, as the lookup lowers the file's ending first: "A.PNG" is
 * found under ".png". Other endings go out as plain bytes.
 */
const TYPES: Readonly<Record<string, string>> = {
  ".css": "text/css; charset=utf-8",
  ".glb": "model/gltf-binary",
  ".html": "text/html; charset=utf-8",
  ".jpeg": "image/jpeg",
  ".jpg": "image/jpeg",
  ".js": "text/javascript; charset=utf-8",
  ".json": "application/json",
  ".otf": "font/otf",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".ttc": "font/collection",
  ".ttf": "font/ttf",
  ".wasm": "application/wasm",
  ".webp": "image/webp",
  ".woff2": "font/woff2",
};

/** Streams the file; the browser keeps it for as long as it is unchanged. */
export async function answerWithFile(
  request: IncomingMessage,
  response: ServerResponse,
  file: string,
): Promise<void> {
  // Whatever keeps the file from being opened, the caller sees the same 404.
  const handle = await openPlainFile(file).catch(() => undefined);
  if (!handle) {
    answerWithText(response, 404, "Not found");
    return;
  }
  try {
    const facts = await handle.stat();
    // Size, time of change and inode, so a file put in this one's place usually gets a new tag
    // even at equal length. The numbers are in base 36: a size of 12 reads "c".
    const tag = `"${facts.size.toString(36)}-${facts.mtimeMs.toString(36)}-${facts.ino.toString(36)}"`;
    response.setHeader("ETag", tag);
    // Lets the browser keep a copy, but makes it ask with the tag before each use.
    response.setHeader("Cache-Control", "no-cache");
    if (request.headers["if-none-match"] === tag) {
      response.writeHead(304).end();
      return;
    }
    response.writeHead(200, {
      "Content-Type": TYPES[path.extname(file).toLowerCase()] ?? "application/octet-stream",
      "Content-Length": facts.size,
    });
    // No further than the length that was announced, should the file grow meanwhile.
    if (facts.size === 0 || request.method === "HEAD") response.end();
    else await pipeline(handle.createReadStream({ end: facts.size - 1 }), response);
  } finally {
    // Runs after a 304 and a failed transfer too, so no handle stays open.
    await handle.close();
  }
}

/**
 * Ends the response, so it must come before other headers or content are sent.
 */
export function answerWithText(response: ServerResponse, status: number, text: string): void {
  response.writeHead(status, { "Content-Type": "text/plain; charset=utf-8" }).end(text);
}
