/**
 * The form in which values cross between page and host: a JSON text, followed by the byte arrays
 * that it names. Values are plain data: texts, finite numbers, booleans, null, absent values, byte
 * arrays, and lists and records of these.
 */

export interface PackedMessage {
  readonly text: string;
  readonly parts: readonly Bytes[];
}

type Bytes = Uint8Array | Uint8ClampedArray;

// A list that begins with this text stands for what JSON has no word for: alone for an absent
// value, before a length for the next byte array, before a list for a list that begins with it. A
// length with TEXT after it is that of a long text, which JSON would escape and parse once more.
const MARK = "\u0000";
const TEXT = 1;
const LONG_TEXT = 10_000;
/** Half an emoji, which has no bytes of its own. */
const HALF_PAIR = /\p{Surrogate}/u;

export function packMessage(value: unknown): PackedMessage {
  const parts: Bytes[] = [];
  return { text: JSON.stringify(toJson(value, parts)), parts };
}

function toJson(value: unknown, parts: Bytes[]): unknown {
  if (value === undefined) return [MARK];
  if (typeof value === "function" || typeof value === "symbol" || typeof value === "bigint") {
    throw new TypeError(`A ${typeof value} can't be sent between page and host`);
  }
  if (typeof value === "string" && value.length >= LONG_TEXT && !HALF_PAIR.test(value)) {
    const bytes = encodeText(value);
    parts.push(bytes);
    return [MARK, bytes.byteLength, TEXT];
  }
  if (typeof value !== "object" || value === null) return value;
  if (value instanceof Uint8Array || value instanceof Uint8ClampedArray) {
    parts.push(value);
    return [MARK, value.byteLength];
  }
  if (Array.isArray(value)) {
    const list = value.map((entry) => toJson(entry, parts));
    return value[0] === MARK ? [MARK, list] : list;
  }
  return Object.fromEntries(
    Object.entries(value)
      .filter(([, entry]) => entry !== undefined)
      .map(([key, entry]) => [key, toJson(entry, parts)]),
  );
}

/** With room for the most bytes made before, a browser takes a third of `encode`'s time. */
function encodeText(text: string): Uint8Array<ArrayBuffer> {
  const room = new Uint8Array(text.length * 3);
  return room.subarray(0, new TextEncoder().encodeInto(text, room).written);
}

export function unpackMessage(text: string, bytes: Uint8Array = new Uint8Array()): unknown {
  let position = 0;
  const fromJson = (value: unknown): unknown => {
    if (typeof value !== "object" || value === null) return value;
    if (!Array.isArray(value)) {
      return Object.fromEntries(
        Object.entries(value).map(([key, entry]) => [key, fromJson(entry)]),
      );
    }
    if (value[0] !== MARK) return value.map(fromJson);
    const [, meant, kind] = value;
    if (meant === undefined) return undefined;
    if (Array.isArray(meant)) return meant.map(fromJson);
    const start = position;
    position += Number(meant);
    if (position > bytes.byteLength) throw new RangeError("A message lacks some of its bytes");
    const part = bytes.subarray(start, position);
    return kind === TEXT ? new TextDecoder("utf-8", { ignoreBOM: true }).decode(part) : part;
  };
  return fromJson(JSON.parse(text));
}

/** One run of bytes for both: the text's length in four bytes, the text, the byte arrays. */
export function joinMessage({ text, parts }: PackedMessage): Uint8Array<ArrayBuffer>[] {
  const encoded = encodeText(text);
  const length = new Uint8Array(4);
  new DataView(length.buffer).setUint32(0, encoded.byteLength, true);
  return [length, encoded, ...(parts as readonly Uint8Array<ArrayBuffer>[])];
}

export function splitMessage(bytes: Uint8Array): unknown {
  const length = new DataView(bytes.buffer, bytes.byteOffset).getUint32(0, true);
  const text = new TextDecoder().decode(bytes.subarray(4, 4 + length));
  return unpackMessage(text, bytes.subarray(4 + length));
}
