import { repeatsTooMuch } from "./repeatsTooMuch.ts";

/** The address of markup as a picture; none for one that could keep the browser busy for ever. */
export function svgAddress(markup: string): string | undefined {
  if (repeatsTooMuch(markup)) return undefined;
  // A picture from a blob: address would make a canvas unreadable if it held foreign objects.
  return `data:image/svg+xml;charset=utf-8,${encodeURIComponent(markup.toWellFormed())}`;
}
