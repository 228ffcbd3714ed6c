import { LARGEST_STORED } from "./numbers.ts";

const DECIMAL = /^[+-]?(?:\d+\.?\d*|\.\d+)(?:[eE][+-]?\d+)?$/;

/** A whole number exactly as typed, without blanks around it. */
export function parseInteger(text: string): number | undefined {
  return /^[+-]?\d+$/.test(text) ? decimalValue(text) : undefined;
}

/** A typed number, with a point or a comma before its fraction. */
export function parseDecimal(text: string): number | undefined {
  return decimalValue(text.trim().replace(",", "."));
}

/** The value of a text that is a decimal number in full; none where it is too large for one. */
export function decimalValue(text: string): number | undefined {
  const value = DECIMAL.test(text) ? Number(text) : NaN;
  return Math.abs(value) <= LARGEST_STORED ? value : undefined;
}
