import { isJsonRecord, type JsonRecord } from "#domain/core/json.ts";
import { readJson } from "../files/readJson.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";

/**
 * "mcp.json": `enabled`, the user's switch, and `port`, which only the user writes there. Other
 * members stay as they are.
 */
export class McpSettings {
  readonly #file: string;
  #stored: JsonRecord = {};

  constructor(file: string) {
    this.#file = file;
  }

  get enabled(): boolean | undefined {
    const enabled = this.#stored["enabled"];
    return typeof enabled === "boolean" ? enabled : undefined;
  }

  get port(): number | undefined {
    const port = this.#stored["port"];
    return Number.isInteger(port) && (port as number) > 0 ? (port as number) : undefined;
  }

  /** The access token, which earlier versions kept here for all to read. */
  get readableToken(): string | undefined {
    const token = this.#stored["token"];
    return typeof token === "string" ? token : undefined;
  }

  async load(): Promise<void> {
    // A missing or damaged file counts as one without members.
    const stored = await readJson(this.#file).catch(() => null);
    this.#stored = isJsonRecord(stored) ? stored : {};
  }

  async setEnabled(enabled: boolean): Promise<void> {
    await this.#write({ ...this.#stored, enabled });
  }

  async removeReadableToken(): Promise<void> {
    const { token: _, ...kept } = this.#stored;
    await this.#write(kept);
  }

  async #write(settings: JsonRecord): Promise<void> {
    this.#stored = settings;
    await writeFileAtomic(this.#file, JSON.stringify(settings, null, 2));
  }
}
