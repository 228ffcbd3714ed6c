import { appendFile, chmod, mkdir, readFile, stat } from "node:fs/promises";
import path from "node:path";
import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import { copyFileAtomic, writeFileAtomic } from "#host/files/writeFileAtomic.ts";
import type { StoreExchange } from "../storeHttp.ts";
import { transportFailure } from "../transportFailure.ts";
import { scrubber } from "./scrubber.ts";

const MAX_BYTES = 4_000_000;
const EXCERPT_BYTES = 4000;
const TOLD_HEADERS = ["Retry-After", "X-Rate-Limit", "X-Request-Id"];

interface LogOptions {
  readonly directory: string;
  /** Names the build and its system. */
  readonly build: string;
  /** The user's own folder, which the log doesn't name. */
  readonly home: string;
  readonly maxBytes?: number;
  readonly clock?: () => Date;
}

type Detail = readonly [key: string, value: string | number | boolean];

export type ASCUploadLog = ReturnType<typeof createASCUploadLog>;

/**
 * Tells what happened between this machine and App Store Connect, for support. It stays here until
 * the user saves a copy, and holds no secret. A write that fails is never the caller's trouble.
 */
export function createASCUploadLog(options: LogOptions) {
  const { directory, build, home, maxBytes = MAX_BYTES, clock = () => new Date() } = options;
  const file = path.join(directory, "asc-upload-log.txt");
  const scrubbed = scrubber(home);
  const header = [
    "Zentarro · App Store Connect upload log",
    scrubbed(build),
    "Local diagnostics; shared only when you save this file.",
    "",
  ].join("\n");
  const inTurn = createSerialQueue();
  let hasHeader = false;

  async function write(entry: string): Promise<void> {
    await mkdir(directory, { recursive: true });
    await appendFile(file, hasHeader ? entry : `\n${header}${entry}`);
    hasHeader = true;
    if ((await stat(file)).size > maxBytes) await dropOlderHalf();
    // Some disks know no owners.
    await Promise.allSettled([chmod(directory, 0o700), chmod(file, 0o600)]);
  }

  async function dropOlderHalf(): Promise<void> {
    const rest = (await readFile(file)).subarray(-Math.floor(maxBytes / 2));
    const lineEnd = rest.indexOf("\n");
    const wholeLines = lineEnd === -1 ? "" : rest.subarray(lineEnd + 1);
    await writeFileAtomic(file, Buffer.concat([Buffer.from(header), Buffer.from(wholeLines)]));
  }

  function note(message: string, details: readonly Detail[] = [], error?: unknown): void {
    const pairs = details.map(([key, value]) => `${key}=${value}`);
    const text = [message, ...pairs, ...(error === undefined ? [] : [errorText(error)])];
    const entry = `${clock().toISOString()} ${scrubbed(text.join(" · "))}\n`;
    void inTurn(() => write(entry)).catch(() => undefined);
  }

  return {
    note,
    record({ method, path: target, elapsedMilliseconds, outcome }: StoreExchange): void {
      const request = `${method} ${target}`;
      const duration = `${elapsedMilliseconds} ms`;
      if (outcome.kind === "failed") {
        note(`${request} · failed · ${duration}`, [], outcome.error);
        return;
      }
      const { status, headers, body } = outcome;
      const message = `${request} · HTTP ${status} · ${duration}`;
      if (status >= 200 && status < 300) {
        note(message);
        return;
      }
      const told = TOLD_HEADERS.map((name) => [name, headers.get(name) ?? ""] as const);
      note(
        message + excerptOf(body),
        told.filter(([, value]) => value !== ""),
      );
    },
    /** Everything noted before is in the copy. */
    exportTo: (destination: string): Promise<void> =>
      inTurn(async () => {
        await write("");
        await copyFileAtomic(file, destination);
      }),
  };
}

/** The body's lines, each set in below the entry. */
function excerptOf(body: Uint8Array): string {
  if (body.length === 0) return "";
  const lines = new TextDecoder().decode(body.subarray(0, EXCERPT_BYTES)).split("\n");
  if (body.length > EXCERPT_BYTES) lines.push(`… (${body.length} bytes total)`);
  return lines.map((line) => `\n    ${line}`).join("");
}

/** The error with what lies behind it: `fetch` itself says only "fetch failed". */
function errorText(error: unknown): string {
  if (!(error instanceof Error)) return String(error);
  const text = `${error.name}: ${error.message}`;
  return error.cause === undefined ? text : `${text} (${transportFailure(error).message})`;
}
