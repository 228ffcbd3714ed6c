/** The few globals that the rules share with both the page and Node. */

declare const console: { warn(...values: unknown[]): void; error(...values: unknown[]): void };
declare const crypto: { randomUUID(): string };
declare function atob(base64: string): string;
declare function btoa(binary: string): string;

declare class TextDecoder {
  constructor(label?: string, options?: { fatal?: boolean; ignoreBOM?: boolean });
  decode(bytes?: Uint8Array): string;
}
declare class TextEncoder {
  encode(text?: string): Uint8Array<ArrayBuffer>;
}
