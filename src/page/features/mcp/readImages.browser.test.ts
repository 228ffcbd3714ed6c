/*
 * Checks `readImages` with a real PNG from a canvas and with the first half of the same bytes. The
 * whole file comes back with its size and its bytes unchanged, the cut one as a text that says
 * why.
 */
import { expect, test, vi } from "vitest";
import { readImages } from "./readImages.ts";

test("of a capture that isn't written to its end yet, the agent hears why", async () => {
  const canvas = new OffscreenCanvas(60, 40);
  canvas.getContext("2d")!.fillRect(0, 0, 60, 40);
  const whole = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  const files: Readonly<Record<string, Uint8Array<ArrayBuffer>>> = {
    "/whole.png": whole,
    "/half.png": whole.slice(0, whole.length / 2),
  };
  vi.stubGlobal("host", { readMcpFile: async (_: string, path: string) => files[path] });
  const pictures = await readImages("1", Object.keys(files));
  vi.unstubAllGlobals();
  expect(pictures.get("/whole.png")).toEqual({ width: 60, height: 40, data: whole });
  expect(pictures.get("/half.png")).toBe("the file is damaged, or not copied to its end yet");
});
