import { existsSync } from "node:fs";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";

interface PatientExport {
  readonly answer: Promise<MCPToolResult>;
  /** Where its files lie, once it has ended and nobody heard its answer. */
  folder?: string;
}

/** After that, the agent has turned to other things. */
const KEPT_MS = 5 * 60_000;

/**
 * An export may outlast its agent's patience, which mostly ends after a minute. The same call again
 * gets the answer of the first one, also when that has ended unheard.
 */
export class PatientExports {
  readonly #exports = new Map<string, PatientExport>();

  /** `isHeard` says in the end whether the agent still waits. */
  async answer(
    args: object,
    isHeard: () => boolean,
    start: () => Promise<MCPToolResult>,
  ): Promise<MCPToolResult> {
    const key = JSON.stringify(args);
    const earlier = this.#exports.get(key);
    const isOfUse = earlier && (earlier.folder === undefined || existsSync(earlier.folder));
    const current = isOfUse ? earlier : { answer: start() };
    this.#exports.set(key, current);
    const drop = (): void => {
      if (this.#exports.get(key) === current) this.#exports.delete(key);
    };
    let folder: unknown;
    try {
      const result = await current.answer;
      folder = result.structuredContent?.["folder"];
      return result;
    } finally {
      if (typeof folder === "string" && !isHeard()) {
        current.folder = folder;
        setTimeout(drop, KEPT_MS).unref();
      } else {
        drop();
      }
    }
  }

  /** The agent changes a project: its next export is to show that. */
  forget(): void {
    this.#exports.clear();
  }

  /** The user does. An export that runs still saves the agent from a second one beside it. */
  forgetEnded(): void {
    for (const [key, { folder }] of this.#exports) {
      if (folder !== undefined) this.#exports.delete(key);
    }
  }
}
