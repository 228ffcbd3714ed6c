import { expect, test } from "vitest";
import { loadReducedPicture } from "./loadReducedPicture.ts";

const picture = async (width: number, height: number): Promise<string> => {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  context.fillStyle = "#0a0";
  context.fillRect(0, 0, width, height);
  return URL.createObjectURL(await canvas.convertToBlob());
};

test("a picture is as small as asked for, and keeps its natural size", async () => {
  const large = await loadReducedPicture(await picture(300, 1200), 200);
  expect(large).toMatchObject({ width: 300, height: 1200 });
  expect(large!.source).toMatchObject({ width: 50, height: 200 });
  const small = await loadReducedPicture(await picture(30, 20), 200);
  expect(small!.source).toMatchObject({ width: 30, height: 20 });
});

test("what a worker can't decode, the page does; and what is no picture is none", async () => {
  const svg = '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"/>';
  const address = URL.createObjectURL(new Blob([svg], { type: "image/svg+xml" }));
  expect(await loadReducedPicture(address, 200)).toMatchObject({ width: 40, height: 20 });
  const text = URL.createObjectURL(new Blob(["no picture"], { type: "image/png" }));
  expect(await loadReducedPicture(text, 200)).toBeUndefined();
});
