/** Builds the 3D device models into resources: `npx tsx scripts/make-device-models.ts`. */
import { mkdirSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { buildModels } from "./make-device-models/buildModels.ts";

const folder = fileURLToPath(new URL("../resources/device-models/", import.meta.url));
mkdirSync(folder, { recursive: true });
for (const [fileName, glb] of buildModels()) {
  writeFileSync(folder + fileName, glb);
  console.log(`${fileName}: ${Math.ceil(glb.length / 1024)} KB`);
}
