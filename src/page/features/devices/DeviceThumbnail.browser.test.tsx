/*
 * Loads the thumbnails of the whole catalog in a browser and compares their orientation with that
 * of their frames.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { DeviceThumbnail } from "./DeviceThumbnail.tsx";

test("every frame of the catalog has its picture, turned as the frame is", async () => {
  const { container } = await render(
    DeviceFrameCatalog.allFrames.map(({ id }) => <DeviceThumbnail key={id} frameId={id} />),
  );
  const pictures = [...container.querySelectorAll("img")];
  // A picture set to load lazily may wait until it is near the view, which would hold up the
  // decoding below.
  for (const picture of pictures) picture.loading = "eager";
  // Rejects if a picture is missing or broken, which fails the test.
  await Promise.all(pictures.map((picture) => picture.decode()));
  expect(pictures.map(({ naturalWidth, naturalHeight }) => naturalWidth > naturalHeight)).toEqual(
    DeviceFrameCatalog.allFrames.map(({ spec }) => spec.frameWidth > spec.frameHeight),
  );
});
