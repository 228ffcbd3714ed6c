import { createHash } from "node:crypto";
import type { StoreAnswer, StoreRequest } from "./StandInServer.ts";

interface ReceivedFile {
  readonly size: number;
  readonly parts: (Buffer | undefined)[];
}

/** The pictures that a store receives in parts, at addresses that need no token. */
export class ReceivedFiles {
  /** Each file has at least two parts. */
  partSize = 4_000_000;
  readonly #files = new Map<string, ReceivedFile>();

  /** Where the parts of a new file go, in the form in which the store tells it. */
  expect(id: string, size: number, origin: string): readonly object[] {
    const count = Math.max(2, Math.ceil(size / this.partSize));
    const length = Math.ceil(size / count);
    this.#files.set(id, { size, parts: Array.from({ length: count }) });
    return Array.from({ length: count }, (_, part) => ({
      method: "PUT",
      url: `${origin}/upload/${id}/${part}?signature=abc`,
      offset: Math.min(part * length, size),
      length: Math.max(0, Math.min(length, size - part * length)),
      requestHeaders: [
        { name: "Content-Type", value: "image/png" },
        // Real answers name these too; whoever sends them on sends nothing at all.
        { name: "Content-Length", value: "1" },
        { name: "Host", value: "elsewhere.example" },
      ],
    }));
  }

  /** Takes a file that was always there. */
  add(id: string, bytes: Buffer): void {
    this.#files.set(id, { size: bytes.length, parts: [bytes] });
  }

  /** The whole file; undefined while a part is missing. */
  bytes(id: string): Buffer | undefined {
    const file = this.#files.get(id);
    const parts = file?.parts.filter((part) => part !== undefined) ?? [];
    if (!file || parts.length < file.parts.length) return undefined;
    const bytes = Buffer.concat(parts);
    return bytes.length === file.size ? bytes : undefined;
  }

  md5(id: string): string | undefined {
    const bytes = this.bytes(id);
    return bytes && createHash("md5").update(bytes).digest("hex");
  }

  answer({ method, url, headers, body }: StoreRequest): StoreAnswer {
    if (headers.authorization !== undefined) return { status: 400 };
    const [, kind, id = "", part = ""] = url.pathname.split("/");
    if (kind === "image" && method === "GET") {
      const bytes = this.bytes(id);
      return bytes ? { status: 200, body: bytes } : { status: 404 };
    }
    const file = this.#files.get(id);
    const isExpected =
      kind === "upload" &&
      method === "PUT" &&
      file !== undefined &&
      Number(part) < file.parts.length;
    if (!isExpected || headers["content-type"] !== "image/png") return { status: 403 };
    file.parts[Number(part)] = body;
    return { status: 200 };
  }
}
