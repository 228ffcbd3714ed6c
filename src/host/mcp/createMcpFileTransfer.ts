import { randomUUID } from "node:crypto";
import { mkdir, readFile, realpath, stat, writeFile } from "node:fs/promises";
import path from "node:path";

import { isInside } from "../files/isInside.ts";
import { removeFolder } from "../files/removeFolder.ts";
import { plainFileName } from "./plainFileName.ts";

export interface FileResponse {
  readonly status: number;
  readonly type: string;
  readonly body: string | Uint8Array;
}

/**
 * Files that agents send and fetch, for those that don't share the user's disk. Uploads and exports
 * lie below "mcp-files" until the server starts anew; only these exports can be fetched.
 */
export interface McpFileTransfer {
  clear(): Promise<void>;
  /** A new folder for one export that agents may fetch. */
  makeExportFolder(): Promise<string>;
  /** Where agents fetch a file or folder of such an export; nothing for any other path. */
  downloadUrl(file: string): Promise<string | undefined>;
  /** Answers a request to "/files/…". */
  respond(
    method: string,
    route: string,
    body: Uint8Array,
    origin: string | undefined,
  ): Promise<FileResponse>;
}

export const FILES_ROUTE = "/files/";

const TYPES: Readonly<Record<string, string>> = {
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".jpeg": "image/jpeg",
  ".webp": "image/webp",
  ".zip": "application/zip",
  ".json": "application/json",
};

export function createMcpFileTransfer(root: string, port: () => number): McpFileTransfer {
  const transferFolder = path.join(root, "mcp-files");

  /** The folder's own path, or nothing when a link leads it elsewhere. */
  async function ownFolder(name: "uploads" | "exports"): Promise<string | undefined> {
    await mkdir(path.join(transferFolder, name), { recursive: true });
    const folder = path.join(await realpath(root), "mcp-files", name);
    return (await realpath(path.join(transferFolder, name))) === folder ? folder : undefined;
  }

  async function exportsFolder(): Promise<string> {
    const folder = await ownFolder("exports");
    if (!folder) throw new Error("Invalid export directory");
    return folder;
  }

  async function store(name: string, body: Uint8Array): Promise<FileResponse> {
    if (!plainFileName(name)) return failure(400, "Expected one file name after /files/");
    if (body.length === 0) return failure(400, "The request has no body");
    try {
      const uploads = await ownFolder("uploads");
      if (!uploads) return failure(500, "Invalid upload directory");
      const folder = path.join(uploads, randomUUID());
      await mkdir(folder);
      const file = path.join(folder, name);
      await writeFile(file, body, { flag: "wx" });
      return json(200, { path: file, bytes: body.length });
    } catch (error) {
      console.error("An agent's upload could not be stored", error);
      return failure(500, "Could not store the upload");
    }
  }

  async function fetchExport(name: string): Promise<FileResponse> {
    try {
      const folder = await exportsFolder();
      const file = await realpath(path.resolve(folder, name));
      if (isInside(folder, file) && (await stat(file)).isFile()) {
        const type = TYPES[path.extname(file).toLowerCase()] ?? "application/octet-stream";
        return { status: 200, type, body: await readFile(file) };
      }
    } catch {
      // Whatever can't be read isn't there for an agent.
    }
    return failure(404, "No such export");
  }

  return {
    clear: () => removeFolder(transferFolder),

    makeExportFolder: async () => {
      const folder = path.join(await exportsFolder(), randomUUID());
      await mkdir(folder);
      return folder;
    },

    downloadUrl: async (file) => {
      try {
        const folder = await exportsFolder();
        const target = await realpath(file);
        if (!isInside(folder, target)) return undefined;
        const parts = path.relative(folder, target).split(path.sep).map(encodeURIComponent);
        return `http://127.0.0.1:${port()}${FILES_ROUTE}${parts.join("/")}`;
      } catch {
        return undefined;
      }
    },

    respond: async (method, route, body, origin) => {
      if (origin !== undefined) return failure(403, "Browser requests are refused");
      const name = decoded(route.slice(FILES_ROUTE.length));
      if (name === undefined) return failure(400, "Malformed path");
      if (method === "POST") return store(name, body);
      if (method === "GET") return fetchExport(name);
      return failure(405, "Use POST to upload or GET to download");
    },
  };
}

function decoded(text: string): string | undefined {
  try {
    return decodeURIComponent(text);
  } catch {
    return undefined;
  }
}

function json(status: number, value: object): FileResponse {
  return { status, type: "application/json", body: JSON.stringify(value) };
}

/** A refusal in the form of a protocol error, which agents know how to read. */
function failure(status: number, message: string): FileResponse {
  return json(status, { jsonrpc: "2.0", id: null, error: { code: -32_600, message } });
}
