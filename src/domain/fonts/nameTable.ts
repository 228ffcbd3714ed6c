const RECORD_SIZE = 12;
const MACINTOSH = 1;
const UNICODE = 0;
const WINDOWS = 3;
const ENGLISH_US = 0x0409;

/**
 * The strings of a face by name id, each in the language most widely understood: English where the
 * font has it. Records whose string lies outside the file are passed over.
 */
export function readNameTable(view: DataView, offset: number): Map<number, string> {
  const count = view.getUint16(offset + 2);
  const storage = offset + view.getUint16(offset + 4);
  const names = new Map<number, string>();
  const priorities = new Map<number, number>();
  for (let index = 0; index < count; index++) {
    const record = offset + 6 + index * RECORD_SIZE;
    const platform = view.getUint16(record);
    const priority = recordPriority(
      platform,
      view.getUint16(record + 2),
      view.getUint16(record + 4),
    );
    const id = view.getUint16(record + 6);
    const length = view.getUint16(record + 8);
    const start = storage + view.getUint16(record + 10);
    if (priority === undefined || start + length > view.byteLength) continue;
    if (priority < (priorities.get(id) ?? 0)) continue;
    const decode = platform === MACINTOSH ? decodeMacRoman : decodeUtf16;
    names.set(id, decode(view, start, length));
    priorities.set(id, priority);
  }
  return names;
}

function recordPriority(platform: number, encoding: number, language: number): number | undefined {
  if (platform === UNICODE) return 3;
  if (platform === WINDOWS && (encoding === 1 || encoding === 10)) {
    return language === ENGLISH_US ? 4 : 1;
  }
  if (platform === MACINTOSH && encoding === 0) return language === 0 ? 2 : 0;
  return undefined;
}

function decodeUtf16(view: DataView, start: number, length: number): string {
  let text = "";
  for (let index = 0; index + 1 < length; index += 2) {
    text += String.fromCharCode(view.getUint16(start + index));
  }
  return text;
}

function decodeMacRoman(view: DataView, start: number, length: number): string {
  const bytes = new Uint8Array(view.buffer, view.byteOffset + start, length);
  return new TextDecoder("macintosh").decode(bytes);
}
