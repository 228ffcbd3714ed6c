import { afterEach, describe, expect, test, vi } from "vitest";
import deviceUrl from "#resources/device-models/Iphone_17_pro.glb?url";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import * as resourceUrls from "#shared/resourceUrls.ts";
import { modelRequest } from "#test/drawing/modelRequest.ts";
import { pixelAt, surface } from "#test/drawing/pixels.ts";
import { loadImageBlob } from "./loadImage.ts";
import { loadSvg, renderableSvg } from "./loadSvg.ts";
import { createResourceLoader } from "./ResourceLoader.ts";
import { emptyRequests } from "./ResourceRequests.ts";

vi.mock(import("#shared/resourceUrls.ts"), { spy: true });
const projectResourceUrl = vi.mocked(resourceUrls.projectResourceUrl);

afterEach(() => {
  vi.restoreAllMocks();
  projectResourceUrl.mockReset();
});

async function png(width: number, height: number, color = "#000"): Promise<Blob> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  context.fillStyle = color;
  context.fillRect(0, 0, width, height);
  return canvas.convertToBlob();
}

function openProject(imageMaxDimension?: number) {
  return createResourceLoader("P", async () => [], imageMaxDimension);
}

function requesting(...images: string[]) {
  return { ...emptyRequests(), images: new Set(images) };
}

describe("project pictures", () => {
  test("are read once, and again only after they were forgotten", async () => {
    projectResourceUrl.mockReturnValue("blob:missing");
    const loader = openProject();
    await Promise.all([loader.load(requesting("a.png")), loader.load(requesting("a.png"))]);
    expect(loader.image("a.png")).toBeUndefined();
    expect(projectResourceUrl.mock.calls).toEqual([["P", "a.png"]]);

    projectResourceUrl.mockReturnValue(URL.createObjectURL(await png(30, 20)));
    await loader.load(requesting("a.png"));
    expect(loader.image("a.png")).toBeUndefined();
    const readByWorkers = loader.files!.addressOf("a.png");
    loader.forgetImages(["a.png"]);
    expect(loader.files!.addressOf("a.png")).not.toBe(readByWorkers);
    await loader.load(requesting("a.png"));
    expect(loader.image("a.png")).toMatchObject({ width: 30, height: 20 });
    await loader.onScreen.load(requesting("a.png"));
    loader.forgetImages(["a.png"]);
    expect([loader.image("a.png"), loader.onScreen.image("a.png")]).toEqual([undefined, undefined]);
  });

  test("keep their natural size where they are kept smaller", async () => {
    projectResourceUrl.mockReturnValue(URL.createObjectURL(await png(3000, 1500)));
    const loader = openProject(900);
    await loader.load(requesting("a.png"));
    expect(loader.image("a.png")).toMatchObject({
      width: 3000,
      height: 1500,
      source: { width: 900, height: 450 },
    });
  });

  test("have a known size also when a large drawing's pictures are let go", async () => {
    projectResourceUrl.mockReturnValue(URL.createObjectURL(await png(30, 20)));
    const loader = openProject();
    await loader.load(requesting("0.png"));
    const first = loader.image("0.png")?.source;
    for (let index = 1; index < 30; index += 1) await loader.load(requesting(`${index}.png`));
    expect(loader.image("0.png")).toBeUndefined();
    // Its pixels are gone, too.
    expect(first).toMatchObject({ width: 0, height: 0 });
    expect(loader.imageSize("0.png")).toEqual({ width: 30, height: 20 });
    loader.forgetImages(["0.png"]);
    expect(loader.imageSize("0.png")).toBeUndefined();
  });

  test("are read for the canvas once it shows again, if it was left before their turn", async () => {
    projectResourceUrl.mockReturnValue(URL.createObjectURL(await png(30, 20)));
    const loader = openProject();
    const names = Array.from({ length: 40 }, (_, index) => `${index}.png`);
    const load = loader.onScreen.load(requesting(...names));
    loader.deactivate();
    await load;
    expect(loader.onScreen.image("39.png")).toBeUndefined();
    loader.activate();
    await loader.onScreen.load(requesting(...names));
    expect(loader.onScreen.image("39.png")).toMatchObject({ width: 30, height: 20 });
  });

  test("lose their pixels when the project is left, once its last export has ended", async () => {
    projectResourceUrl.mockReturnValue(URL.createObjectURL(await png(30, 20)));
    const loader = openProject();
    let shown: unknown;
    await loader.keepActive(async () => {
      await loader.load(requesting("a.png"));
      loader.deactivate();
      shown = loader.image("a.png")?.source;
      expect(shown).toMatchObject({ width: 30, height: 20 });
    });
    expect(shown).toMatchObject({ width: 0, height: 0 });
    // What comes only then is closed as well.
    const closed = vi.spyOn(ImageBitmap.prototype, "close");
    const late = loader.load(requesting("late.png"));
    loader.deactivate();
    await late;
    expect(closed).toHaveBeenCalledOnce();
    loader.activate();
    await loader.load(requesting("a.png"));
    expect(loader.image("a.png")?.source).toMatchObject({ width: 30, height: 20 });
  });

  test("a decoded blob is a picture, anything else leaves no address behind", async () => {
    expect(await loadImageBlob(await png(30, 20))).toMatchObject({ width: 30, height: 20 });
    const revoke = vi.spyOn(URL, "revokeObjectURL");
    expect(await loadImageBlob("just text")).toBeUndefined();
    expect(revoke).toHaveBeenCalledOnce();
  });
});

describe("SVG artwork", () => {
  const svg = (attributes: string, content = "") =>
    `<svg xmlns="http://www.w3.org/2000/svg" ${attributes}>${content}</svg>`;

  test.each([
    ["its view box", 'viewBox="0 0 24 12"', [24, 12]],
    ["its view box, whatever its height", 'viewBox="0 0 24 12" height="100"', [24, 12]],
    ["the width it states", 'viewBox="0 0 24 12" width="48"', [48, 24]],
    ["its stated size without a view box", 'width="70" height="30"', [70, 30]],
  ])("takes %s", async (_, attributes, size) => {
    const image = await loadSvg(svg(attributes));
    expect([image?.width, image?.height]).toEqual(size);
  });

  test("leaves a canvas readable, also with foreign objects and letters of all kinds", async () => {
    const html = '<div xmlns="http://www.w3.org/1999/xhtml">100% #1 “é” 😀 \ud83d</div>';
    const rect = '<rect width="10" height="10" fill="#f00"/>';
    const content = `<foreignObject width="10" height="10">${html}</foreignObject>${rect}`;
    const image = await loadSvg(svg('viewBox="0 0 10 10"', content));
    const context = new OffscreenCanvas(40, 40).getContext("2d");
    if (!image || !context) throw new Error("nothing to draw");
    context.drawImage(image.source, 0, 0, 40, 40);
    expect([...context.getImageData(20, 20, 1, 1).data]).toEqual([255, 0, 0, 255]);
  });

  test("is cleaned before it enters a document, and refused when it doesn't draw", async () => {
    const unsafe = svg('viewBox="0 0 8 100" onload="alert(1)"', "<script>alert(1)</script><g/>");
    expect(await renderableSvg(` ${unsafe} `)).toEqual({
      markup: svg('viewBox="0 0 8 100"', "<g/>"),
      size: { width: 20, height: 250 },
    });
    expect(await renderableSvg("<svg><unclosed>")).toBeUndefined();
    // Must not search the whole rest from each tag.
    const tags = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><!--${"<svg ".repeat(90_000)}--></svg>`;
    expect(await loadSvg(tags)).toMatchObject({ width: 9, height: 9 });
  });
});

test("a 3D device keeps its picture when that gets its file, and has another once the file does", async () => {
  vi.spyOn(resourceUrls, "deviceModelUrl").mockReturnValue(deviceUrl);
  const device = modelRequest("iphone16model-default-portrait", { screenshotFileName: "a.png" });
  const loader = openProject();
  const load = () =>
    loader.onScreen.load({ ...requesting("a.png"), deviceModels: new Set([device]) });
  const middle = () => {
    const picture = loader.onScreen.deviceModel(device);
    if (!picture) return undefined;
    const context = surface(150, 300);
    context.drawImage(picture, 0, 0);
    return pixelAt(context, 75, 150);
  };
  loader.showUnwritten("a.png", { file: await png(100, 200, "#f00") });
  await load();
  expect(middle()).toEqual([255, 0, 0, 255]);
  loader.showUnwritten("a.png", undefined);
  expect(middle()).toEqual([255, 0, 0, 255]);

  projectResourceUrl.mockReturnValue(URL.createObjectURL(await png(100, 200, "#00f")));
  loader.forgetImages(["a.png"]);
  await load();
  expect(middle()).toEqual([0, 0, 255, 255]);
});

test("a device frame's picture is loaded by its name", async () => {
  const { imageName = "", spec } = DeviceFrameCatalog.firstFrame("iphone", false)!;
  const loader = openProject();
  await loader.load({ ...emptyRequests(), deviceFrames: new Set([imageName]) });
  const size = { width: spec.frameWidth, height: spec.frameHeight };
  expect(loader.deviceFrame(imageName)).toMatchObject(size);
});

test("a load ends well when nothing that was asked for exists", async () => {
  projectResourceUrl.mockReturnValue("blob:missing");
  const loader = openProject();
  await loader.load({
    images: new Set(["none.png"]),
    svgs: new Set(["no markup"]),
    deviceFrames: new Set(["no frame"]),
    deviceModels: new Set(),
    fonts: new Map([
      ["400 10px 'No font'", "abc"],
      ["no shorthand", "abc"],
    ]),
    fontNames: new Set(["No font"]),
  });
  expect(loader.deviceFrame("no frame") ?? loader.svg("no markup")).toBeUndefined();
});
