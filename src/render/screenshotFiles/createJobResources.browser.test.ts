import { expect, test } from "vitest";
import { makeRow } from "#test/documents.ts";
import { emptyRequests } from "../resources/ResourceRequests.ts";
import { createJobResources } from "./createJobResources.ts";

async function pictureAddress(): Promise<string> {
  const canvas = new OffscreenCanvas(6, 4);
  canvas.getContext("2d")!.fillRect(0, 0, 6, 4);
  return URL.createObjectURL(await canvas.convertToBlob());
}

test("a picture stays for the next screenshot, and is closed once one doesn't show it", async () => {
  const { load } = createJobResources();
  const job = {
    input: { row: makeRow(), index: 0, localeCode: "en" },
    product: "png",
    artwork: new Map(),
    models: new Map(),
    fonts: new Map(),
  } as const;
  const [first, both] = [await pictureAddress(), await pictureAddress()];
  const before = await load(
    {
      ...job,
      images: new Map([
        ["first", first],
        ["both", both],
      ]),
    },
    emptyRequests(),
  );
  const [closed, kept] = [before.image("first")!.source, before.image("both")!.source];
  const after = await load({ ...job, images: new Map([["both", both]]) }, emptyRequests());
  expect(after.image("both")!.source).toBe(kept);
  expect(kept).toMatchObject({ width: 6, height: 4 });
  expect(closed).toMatchObject({ width: 0, height: 0 });
});
