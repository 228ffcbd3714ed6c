import { createHash, verify } from "node:crypto";
import { createWriteStream, readFileSync } from "node:fs";
import { chmod, mkdir, readFile } from "node:fs/promises";
import { basename, join } from "node:path";
import { Readable } from "node:stream";
import { pipeline } from "node:stream/promises";
import type { ReadableStream } from "node:stream/web";
import { WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import { removeFolder } from "../files/removeFolder.ts";
import { secureFetch } from "../secureFetch.ts";
import { startProgram } from "../shell/systems/runProgram.ts";
import type { AvailableUpdate, UpdateSource } from "./createUpdateService.ts";
import { isNewerVersion } from "./isNewerVersion.ts";

const FEED_TIMEOUT_MS = 30_000;

export interface FeedSourceOptions {
  readonly feedUrl: string;
  /** A PEM file with the publisher's public Ed25519 key. */
  readonly keyFile: string;
  readonly currentVersion: string;
  /** It is emptied before each download. */
  readonly folder: string;
}

/** The feed: one JSON object that describes the newest version. */
export interface UpdateFeed extends AvailableUpdate {
  /** The installer's address, relative to the feed's. */
  readonly installer: string;
  /** The hash of the installer's bytes, in hexadecimal digits. */
  readonly sha512: string;
  /** The signature over `signedBytes`, in Base64. */
  readonly signature: string;
}

/** The version is signed with the digest: no older installer can pass for a new one. */
export function signedBytes({ version, sha512 }: Pick<UpdateFeed, "version" | "sha512">): Buffer {
  return Buffer.from(`${version}\n${sha512}`);
}

export interface FeedSource extends UpdateSource {
  /** Starts the downloaded installer, which outlives this process. */
  install(isRelaunching: boolean): Promise<void>;
}

/** Reads versions from a feed. Only an installer whose digest the publisher has signed ever runs. */
export function createFeedSource(options: FeedSourceOptions): FeedSource {
  const { feedUrl, keyFile, currentVersion, folder } = options;
  let found: UpdateFeed | undefined;
  let downloaded: { readonly file: string; readonly sha512: string } | undefined;

  return {
    async check() {
      const signal = AbortSignal.timeout(FEED_TIMEOUT_MS);
      const response = await secureFetch(feedUrl, { signal }).catch(connectionFailed(feedUrl));
      if (!response.ok) throw new Error(`The update feed answered with status ${response.status}`);
      const feed: unknown = await response.json().catch(() => undefined);
      if (!isFeed(feed)) throw new Error("The update feed can't be read");
      const signature = Buffer.from(feed.signature, "base64");
      if (!verify(null, signedBytes(feed), await readFile(keyFile), signature)) {
        throw new Error("The update isn't signed by its publisher");
      }
      found = isNewerVersion(feed.version, currentVersion) ? feed : undefined;
      return found;
    },

    async download(onProgress) {
      if (!found) throw new Error("There is no update to download");
      const { installer, sha512 } = found;
      const url = new URL(installer, feedUrl);
      const response = await secureFetch(url).catch(connectionFailed(url));
      if (!response.ok || !response.body) {
        throw new Error(`The update's download answered with status ${response.status}`);
      }
      await removeFolder(folder);
      await mkdir(folder, { recursive: true });
      const file = join(folder, basename(url.pathname));
      const total = Number(response.headers.get("content-length"));
      const hash = createHash("sha512");
      let received = 0;
      const counted = async function* (body: AsyncIterable<Uint8Array>) {
        for await (const part of body) {
          hash.update(part);
          received += part.length;
          if (total > 0) onProgress(Math.min(received / total, 1));
          yield part;
        }
      };
      const body = Readable.fromWeb(response.body as ReadableStream<Uint8Array>);
      await pipeline(body, counted, createWriteStream(file)).catch(connectionFailed(url));
      if (hash.digest("hex") !== sha512) {
        await removeFolder(folder);
        throw new Error("The downloaded update is damaged");
      }
      await chmod(file, 0o755);
      downloaded = { file, sha512 };
    },

    async install(isRelaunching) {
      if (!downloaded) return;
      // Read once more: the file has lain on the disk since, perhaps for days.
      const digest = createHash("sha512").update(readFileSync(downloaded.file)).digest("hex");
      if (digest !== downloaded.sha512) throw new Error("The downloaded update is damaged");
      const values = isRelaunching ? ["/S", "/relaunch"] : ["/S"];
      await startProgram(downloaded.file, values);
    },
  };
}

/** `fetch` itself says no more than "fetch failed" or "terminated". */
function connectionFailed(address: string | URL): (error: unknown) => never {
  return (error) => {
    const isTimeout = error instanceof Error && error.name === "TimeoutError";
    if (!isTimeout && !(error instanceof TypeError)) throw error;
    throw new WordedError(wording("The connection to %@ failed.", new URL(address).host));
  };
}

function isFeed(value: unknown): value is UpdateFeed {
  return (
    typeof value === "object" &&
    value !== null &&
    ["version", "installer", "sha512", "signature"].every(
      (key) => key in value && typeof (value as Record<string, unknown>)[key] === "string",
    )
  );
}
