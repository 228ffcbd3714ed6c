import type { JsonValue } from "#domain/core/json.ts";
import { clamp } from "#domain/core/numbers.ts";

/** sRGB components and opacity, each from 0 to 1. */
export interface CodableColor {
  readonly red: number;
  readonly green: number;
  readonly blue: number;
  readonly opacity: number;
}

const HEX_BYTES = Array.from({ length: 256 }, (_, byte) =>
  byte.toString(16).toUpperCase().padStart(2, "0"),
);

export const CodableColor = {
  white: make(1, 1, 1),
  black: make(0, 0, 0),
  make,
  fromHex,
  decode,
  encode: hexKey,
  equals,
  hexKey,
  css,
};

function make(red: number, green: number, blue: number, opacity = 1): CodableColor {
  return { red, green, blue, opacity };
}

/** Reads "#RRGGBB" and "#RRGGBBAA"; the "#" may be missing. */
function fromHex(text: string): CodableColor | undefined {
  const digits = text.startsWith("#") ? text.slice(1) : text;
  return /^(?:[\da-f]{6}|[\da-f]{8})$/i.test(digits)
    ? fromBytes(parseInt(digits, 16), digits.length)
    : undefined;
}

/**
 * Reads a stored colour. A text that isn't one of the two usual forms still gives some colour, so
 * that a document opens: the leading digits count, laid out by the length of the whole text.
 */
function decode(value: JsonValue | undefined): CodableColor {
  if (typeof value !== "string" || !value.startsWith("#")) throw new Error("Invalid hex color");
  return fromHex(value) ?? fromBytes(leadingHexValue(value.slice(1)), value.length - 1);
}

/** Beyond 13 digits the lowest bits are lost. */
function leadingHexValue(text: string): number {
  const digits = /^[\da-f]{0,16}/i.exec(text)![0];
  return Number(`0x${digits || "0"}`);
}

function fromBytes(value: number, length: number): CodableColor {
  return length === 6
    ? make(channel(value, 16), channel(value, 8), channel(value, 0))
    : make(channel(value, 24), channel(value, 16), channel(value, 8), channel(value, 0));
}

function channel(value: number, shift: number): number {
  return ((value >>> shift) & 0xff) / 255;
}

/** Exact equality; `hexKey` tells whether two colours are the same to a user. */
function equals(a: CodableColor, b: CodableColor): boolean {
  return a.red === b.red && a.green === b.green && a.blue === b.blue && a.opacity === b.opacity;
}

/** "#RRGGBB", or "#RRGGBBAA" when the opacity is below 1 at the precision of a byte. */
function hexKey(color: CodableColor): string {
  const alpha = hexByte(color.opacity);
  const channels = hexByte(color.red) + hexByte(color.green) + hexByte(color.blue);
  return `#${channels}${alpha === "FF" ? "" : alpha}`;
}

function hexByte(component: number): string {
  return HEX_BYTES[Math.round(component * 255)]!;
}

/** The colour as a drawing surface takes it, its own opacity times the given one. */
function css(color: CodableColor, opacity = 1): string {
  const [red, green, blue] = [color.red, color.green, color.blue].map((component) =>
    Math.round(clamp(component, 0, 1) * 255),
  );
  return `rgba(${red}, ${green}, ${blue}, ${color.opacity * opacity})`;
}
