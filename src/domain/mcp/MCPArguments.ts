/*
 * Wraps the raw record of a call so that readers go through `value`, which checks the key against
 * the schema before it looks the key up. Typed readers narrow what comes back; ids, choices,
 * colours and sizes start from `string` or `stringArray` and then have their form checked, failing
 * with an error that names the key. Nested objects become further instances that carry their own
 * part of the schema, so the key check holds at depth.
 */
import type { Size } from "../core/geometry.ts";
import { isJsonRecord } from "../core/json.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { parseSizeString } from "../document/rows/ScreenshotSize.ts";
import { MCPToolError } from "./MCPToolError.ts";
import type { Schema, SchemaProperties } from "./Schema.ts";

type RawArguments = Readonly<Record<string, unknown>>;

/**
 * Anchored at both ends, so an id in braces is refused; either case is accepted.
 */
const UUID_PATTERN = /^[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12}$/i;

/**
 * Reads the arguments of a call, or an object within them. A reader answers undefined for what is
 * absent, null or of another type, and fails with words for the agent where a value has a form to
 * keep. Ids come back in upper case, as documents have them.
 */
export class MCPArguments {
  readonly raw: RawArguments;
  /** What may be read; anything without this. */
  readonly declared: SchemaProperties | undefined;

  constructor(raw: RawArguments = {}, schema?: Schema) {
    this.raw = raw;
    this.declared = schema?.properties;
  }

  value(key: string): unknown {
    // A plain error, as the fault lies in the handler and not in what the agent sent. It comes
    // even when the key is absent, so any call that reaches the read shows it.
    if (this.declared && !Object.hasOwn(this.declared, key)) {
      throw new Error(`MCP handler reads "${key}", which its schema does not declare`);
    }
    // Only own keys count; otherwise a key such as "constructor" would answer with what every
    // object inherits.
    return Object.hasOwn(this.raw, key) ? this.raw[key] : undefined;
  }

  /** Whether the agent sent null, which some arguments take as "remove". */
  isNull(key: string): boolean {
    return this.value(key) === null;
  }
  /**
   * False, 0 and an empty text count as there.
   */
  has(key: string): boolean {
    const value = this.value(key);
    return value !== undefined && value !== null;
  }

  string(key: string): string | undefined {
    const value = this.value(key);
    return typeof value === "string" ? value : undefined;
  }
  /** An empty text counts as missing. */
  requiredString(key: string): string {
    return required(key, this.string(key));
  }
  /**
   * Other items are dropped, so positions can differ from the raw array: ["a", 7, "b"] gives ["a",
   * "b"].
   */
  stringArray(key: string): string[] | undefined {
    const value = this.value(key);
    return Array.isArray(value) ? value.filter((item) => typeof item === "string") : undefined;
  }
  oneOf<Value extends string>(key: string, allowed: readonly Value[]): Value | undefined {
    const text = this.string(key);
    if (text === undefined) return undefined;
    // Returns the listed candidate instead of the text, which gives the narrow type without a
    // cast.
    const value = allowed.find((candidate) => candidate === text);
    if (value === undefined) throw MCPToolError.invalidArgument(key, `unsupported value: ${text}`);
    return value;
  }

  number(key: string): number | undefined {
    const value = this.value(key);
    // `Number.isFinite` converts nothing, so the text "3" reads as undefined, as do NaN and
    // infinities.
    return Number.isFinite(value) ? (value as number) : undefined;
  }
  int(key: string): number | undefined {
    const value = this.number(key);
    return Number.isInteger(value) ? value : undefined;
  }
  bool(key: string): boolean | undefined {
    const value = this.value(key);
    return typeof value === "boolean" ? value : undefined;
  }

  uuid(key: string): string {
    return required(key, this.optionalUUID(key));
  }
  optionalUUID(key: string): string | undefined {
    const text = this.string(key);
    // An empty text is taken as absent, so `uuid` reports it as missing and not as malformed.
    return text ? asUUID(key, text) : undefined;
  }
  /**
   * Items that aren't texts are dropped first; then a single malformed text, even an empty one,
   * fails the whole read.
   */
  uuidArray(key: string): string[] | undefined {
    return this.stringArray(key)?.map((text) => asUUID(key, text));
  }

  color(key: string): CodableColor | undefined {
    return this.#parsed(key, CodableColor.fromHex, "#RRGGBB or #RRGGBBAA");
  }
  screenshotSize(key: string): Size | undefined {
    return this.#parsed(key, positiveSize, '"WIDTHxHEIGHT" like "1242x2688"');
  }

  object(key: string): MCPArguments | undefined {
    const value = this.value(key);
    // Where no schema is known for the key, the nested object lets any key be read.
    return isJsonRecord(value) ? new MCPArguments(value, this.declared?.[key]) : undefined;
  }
  /**
   * Stricter than `object` and `stringArray`: a value of another type fails, and so does one
   * element that isn't an object. Null and absent still give undefined.
   */
  objectArray(key: string): MCPArguments[] | undefined {
    if (!this.has(key)) return undefined;
    const value = this.value(key);
    if (!Array.isArray(value)) {
      throw MCPToolError.invalidArgument(key, "expected an array of objects");
    }
    return value.map((element: unknown) => {
      if (isJsonRecord(element)) return new MCPArguments(element, this.declared?.[key]?.items);
      throw MCPToolError.invalidArgument(key, "every element must be an object");
    });
  }

  /** A copy less these keys, to hand on; any key of it may be read. */
  without(...keys: readonly string[]): MCPArguments {
    const kept = Object.entries(this.raw).filter(([key]) => !keys.includes(key));
    return new MCPArguments(Object.fromEntries(kept));
  }

  /**
   * Shared by readers whose text has a form. `parse` signals a bad text with undefined, which
   * becomes an error quoting `form`; an absent text never reaches it. `parse` is called on its
   * own, so it can't depend on `this`.
   */
  #parsed<Value>(
    key: string,
    parse: (text: string) => Value | undefined,
    form: string,
  ): Value | undefined {
    const text = this.string(key);
    if (text === undefined) return undefined;
    const value = parse(text);
    if (value === undefined) {
      throw MCPToolError.invalidArgument(key, `expected ${form}, got ${text}`);
    }
    return value;
  }
}

/**
 * Tests for a falsy text, so an empty one fails like an absent one.
 */
function required(key: string, text: string | undefined): string {
  if (!text) throw MCPToolError.missingArgument(key);
  return text;
}

function asUUID(key: string, text: string): string {
  if (!UUID_PATTERN.test(text)) throw MCPToolError.invalidArgument(key, `not a UUID: ${text}`);
  return text.toUpperCase();
}

/**
 * Both sides must be above zero: "0x5" gives undefined, which `#parsed` turns into a refusal.
 */
function positiveSize(text: string): Size | undefined {
  const size = parseSizeString(text);
  return size && size.width > 0 && size.height > 0 ? size : undefined;
}
