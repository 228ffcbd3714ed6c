/** Compiles the packer of PNG files: run it when its sources change. */
import { compilePngPacker, PNG_PACKER } from "./compilePngPacker.ts";

compilePngPacker(PNG_PACKER);
