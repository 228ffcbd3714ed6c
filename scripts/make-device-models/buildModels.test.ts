/*
 * Builds the models afresh and compares them with the shipped files byte for byte, so any change
 * in geometry or encoding needs those files written again.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { buildModels } from "./buildModels.ts";

test("the models that ship are what the script builds", () => {
  const models = buildModels();
  expect([...models.keys()]).toEqual(["Iphone_17_pro.glb", "iphone_17_pro_max.glb"]);
  for (const [fileName, glb] of models) {
    const shipped = readFileSync(
      new URL(`../../resources/device-models/${fileName}`, import.meta.url),
    );
    expect(glb.equals(shipped), fileName).toBe(true);
  }
});
