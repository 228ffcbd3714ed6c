/*
 * Compiles the packer anew into a temporary folder and compares it with the shipped module byte
 * for byte. The shipped file is only read.
 */
import { readFileSync } from "node:fs";
import path from "node:path";
import { expect, test } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { compilePngPacker, PNG_PACKER } from "./compilePngPacker.ts";

test("the shipped packer is what its sources compile to", async () => {
  const file = path.join(await temporaryFolder(), "packer.wasm");
  compilePngPacker(file);
  expect(readFileSync(file).equals(readFileSync(PNG_PACKER)), "run build-png-packer.ts").toBe(true);
});
