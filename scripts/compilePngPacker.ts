import { execFileSync } from "node:child_process";

export const PNG_PACKER = "src/render/exports/png/packer.wasm";

const COMPILER = "node_modules/assemblyscript/bin/asc.js";
const SOURCE = "src/render/exports/png/packer/packLines.ts";

/**
 * Writes the WebAssembly module of the packer's sources, which are AssemblyScript. It brings no
 * checks of array indexes, which would take as long as the packing, frees no memory, as all that it
 * needs it has from the start, and calls nothing of the page.
 */
export function compilePngPacker(file: string): void {
  const options = [
    "-O3",
    "--noAssert",
    "--uncheckedBehavior=always",
    "--runtime=stub",
    "--use=abort=",
  ];
  execFileSync(process.execPath, [COMPILER, SOURCE, "--outFile", file, ...options]);
}
