/*
 * Checks in a real browser which canvases of a row are drawn anew after an edit, a scroll, a zoom
 * or a lost picture, and which pixels they then show. A spy on reset, which clearedContext calls
 * once for each picture, notes the canvas by its index in the page; drawings() waits until the
 * page is quiet, returns the indexes and starts afresh. A step without a look of its own leaves
 * its indexes to the next one, so some tests call drawings() just to empty the set. Pixels are
 * read from the canvas or, where it matters what the page lets through, from a screenshot.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { EditorZoom } from "#page/settings/editorZoom.ts";
import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { pixelAt } from "#test/drawing/pixels.ts";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { mouse } from "#test/editor/realInput.ts";

vi.mock(import("#shared/resourceUrls.ts"), { spy: true });
// Every picture of a project is a black one.
const svg =
  '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><path d="M0 0h9v9H0"/></svg>';
vi.mocked(projectResourceUrl).mockReturnValue(`data:image/svg+xml,${encodeURIComponent(svg)}`);

/** The screenshots drawn since the last look, each once, by their place in the page. */
let drawn = new Set<number>();
/**
 * Indexes noted before the call are returned too, so an edit that draws at once isn't missed.
 */
const drawings = async (): Promise<readonly number[]> => {
  // What scrolls into view is noticed with the next frames. A slow machine draws one in each of them.
  for (let quietFrames = 0, seen = drawn.size; quietFrames < 4; quietFrames += 1) {
    await new Promise(requestAnimationFrame);
    // The loop raises this 0 to 1 at once, so three quiet frames must follow the last one that
    // added a canvas; if none is added, it takes four. Only the set's size is watched: a canvas
    // already in it doesn't prolong the wait when it is drawn again.
    if (drawn.size > seen) quietFrames = 0;
    seen = drawn.size;
  }
  const indexes = [...drawn].sort((a, b) => a - b);
  // The spy looks the variable up at each call, so later drawings go into the new set.
  drawn = new Set();
  return indexes;
};

beforeEach(() => {
  drawn = new Set();
  const { reset } = CanvasRenderingContext2D.prototype;
  // The real reset is taken before the spy replaces it and still runs, or old pixels would remain
  // under the next picture. Scratch surfaces aren't counted, because an OffscreenCanvas has a
  // context class of its own.
  vi.spyOn(CanvasRenderingContext2D.prototype, "reset").mockImplementation(function (
    this: CanvasRenderingContext2D,
  ) {
    drawn.add([...document.querySelectorAll("canvas")].indexOf(this.canvas));
    reset.call(this);
  });
});
// The zoom and stubbed globals outlive a test. restoreAllMocks takes back the spies, but not a
// devicePixelRatio set by stubGlobal.
afterEach(() => {
  EditorZoom.reset();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** How many of its pixels a canvas shows: it has room for more. */
function shownPixels(canvas: HTMLCanvasElement): { width: number; height: number } {
  const shown = canvas.style.getPropertyValue("object-view-box");
  // The browser gives the inset back with units, as in inset(0px 125px 125px 0px): a canvas 625
  // wide then shows 500. Before the first picture there is no inset to match, and this throws.
  const [, right, bottom] = /^inset\(\S+ (\d+)px (\d+)px/.exec(shown)!;
  return { width: canvas.width - Number(right), height: canvas.height - Number(bottom) };
}

/**
 * Reaches past the shape: for the box at 890 across the border at 1000, where the third screenshot
 * begins.
 */
const shadow = { enabled: true, radius: 30, offsetX: 0, offsetY: 0 };

test("only the screenshots that an edit touches are drawn again", async () => {
  const shapes = [
    box("inside", 600, 100),
    box("glowing", 890, 300, { shadow }),
    box("wandering", 300, 100),
  ];
  const { at, store } = await openCanvas(shapes);
  const { selectShape, selectRow, nudge, updateRow, setActiveLocale } = store.getState();
  expect(await drawings()).toEqual([0, 1, 2]);

  selectShape("row", "inside");
  nudge(1, 0);
  // Screenshots are 500 wide, so the box at 600 lies within the second.
  expect(await drawings()).toEqual([1]);
  selectShape("row", "glowing");
  nudge(1, 0);
  expect(await drawings()).toEqual([1, 2]);
  selectRow("row");
  await mouse.move(...at(350, 150));
  await mouse.drag([at(10, 10), at(340, 400)]);
  // Pointing at a shape and dragging from an empty place change no shape, so no canvas is drawn.
  expect(await drawings()).toEqual([]);

  await mouse.down(...at(350, 150));
  await mouse.move(...at(365, 150));
  // The pointer has gone 15, which takes the box from 300 to about 315, still within the first
  // screenshot.
  expect(await drawings()).toEqual([0]);
  await mouse.move(...at(480, 150));
  // At about 430 the box reaches across the border at 500, so both screenshots have to follow.
  expect(await drawings()).toEqual([0, 1]);
  await mouse.move(...at(485, 160));
  expect(await drawings()).toEqual([0, 1]);
  await mouse.up(...at(485, 160));
  // Empties the set of whatever the release drew, so that the next look tells of the label alone.
  await drawings();

  updateRow("row", "Name", (row) => ({ ...row, label: "Other" }));
  // A change to the row itself reaches all three, even one that moves no shape.
  expect(await drawings()).toEqual([0, 1, 2]);
  EditorZoom.set(0.5);
  expect(await drawings()).toEqual([0, 1, 2]);
  setActiveLocale("en");
  expect(await drawings()).toEqual([]);
});

// The font registry is a dependency of the drawing effect, so new fonts void the pictures though
// the row is the same.
test("every screenshot in view is drawn again when a font comes or goes", async () => {
  const { loader } = await openCanvas([]);
  expect(await drawings()).toEqual([0, 1, 2]);
  await loader.reloadFonts();
  expect(await drawings()).toEqual([0, 1, 2]);
});

test("shapes keep their look while the background behind them changes, and show their own edits", async () => {
  const { store } = await openCanvas([box("box", 100, 100, { opacity: 0.5 })]);
  const { updateRow, updateShape } = store.getState();
  const canvas = document.querySelector("canvas")!;
  const shown = async () => {
    await drawings();
    return [pixelAt(canvas.getContext("2d")!, 50, 50), pixelAt(canvas.getContext("2d")!, 150, 150)]
      .map(([red, green]) => `${red} ${green}`)
      .join(", ");
  };
  // The box stays the same object through these changes, so it can come from a picture, and it
  // takes several in a row to see one reused. That picture must hold the box alone: with an old
  // background in it the red would stay below 255.
  for (const red of [0.2, 0.4, 1]) {
    const backgroundColor = CodableColor.make(red, 0, 0);
    updateRow("row", "Background", (row) => ({ ...row, backgroundColor }), true);
    await drawings();
  }
  // Half of the box's full green over a background without green gives 127 or 128, depending on
  // rounding.
  expect(await shown()).toMatch(/^255 0, 255 12[78]$/);
  // The edit makes a new shape object, which isn't among the unchanged ones, so it is drawn and
  // not taken from a picture.
  updateShape("row", "box", (shape) => ({ ...shape, opacity: 1 }));
  expect(await shown()).toBe("255 0, 255 255");
});

test("a shape that moves keeps its place between those below and above it", async () => {
  const [red, green, blue] = [0, 1, 2].map((part) =>
    CodableColor.make(Number(part === 0), Number(part === 1), Number(part === 2)),
  );
  const { store } = await openCanvas([
    box("below", 0, 0, { width: 400, height: 400, colorData: red }),
    box("moving", 0, 100, { colorData: green }),
    box("above", 200, 0, { width: 100, height: 400, colorData: blue, opacity: 0.5 }),
  ]);
  const context = document.querySelector("canvas")!.getContext("2d")!;
  // Each move leaves the shapes below and above as they were, yet they can't share one picture:
  // the moving box has to be drawn between them.
  for (const x of [50, 100, 150]) {
    store.getState().updateShape("row", "moving", (shape) => ({ ...shape, x }));
    await drawings();
  }
  const shown = [75, 175, 225, 275].map((x) => pixelAt(context, x, 150).slice(0, 3).join(" "));
  // At 75 the box has left and red shows again; at 175 it is green. At 225 half blue lies over
  // green, and at 275, past the box's end at 250, over red.
  expect(shown.join(", ")).toMatch(/^255 0 0, 0 255 0, 0 12[78] 12[78], 12[78] 0 12[78]$/);
});

test("in another language an edit still leaves the untouched screenshots alone", async () => {
  const row = makeRow({
    templateWidth: 500,
    templateHeight: 500,
    shapes: [box("a", 100, 100), box("b", 600, 100)],
  });
  // In "de" the shapes are at 120 and 620, each still within its own screenshot.
  const state = makeLocaleState(["en", "de"], { de: { a: { offsetX: 20 }, b: { offsetX: 20 } } });
  const { store } = await openCanvas(makeDocument([row], state));
  await drawings();
  store.getState().setActiveLocale("de");
  expect(await drawings()).toEqual([0, 1, 2]);
  store.getState().updateShape("row", "b", (shape) => ({ ...shape, y: 200 }));
  expect(await drawings()).toEqual([1]);
});

test("a screenshot out of view keeps its old picture, unmarked, until it is scrolled in", async () => {
  const row = makeRow({ templateCount: 8, templateWidth: 500, templateHeight: 500 });
  const { store } = await openCanvas(makeDocument([row]));
  const canvases = [...document.querySelectorAll("canvas")];
  // The effect's cleanup deletes the mark when a screenshot leaves the view, though its pixels may
  // stay.
  const marked = () => canvases.flatMap((canvas, i) => ("rendered" in canvas.dataset ? [i] : []));
  expect(await drawings()).toEqual([0, 1, 2, 3]);
  expect(marked()).toEqual([0, 1, 2, 3]);
  store.getState().insertShape("rectangle", { rowId: "row", center: { x: 3750, y: 250 } });
  // 3750 lies in the screenshot with index 7, from 3500 to 4000, which is out of view.
  expect(await drawings()).toEqual([]);
  store.getState().focusOnSelection();
  expect(await drawings()).toEqual([5, 6, 7]);
  expect(marked()).toEqual([5, 6, 7]);
  expect(store.getState().rowViewport("row")?.visibleCenterX()).toBeGreaterThan(3000);
  // Of those that come back only the one that was edited meanwhile is drawn anew.
  store.getState().insertShape("rectangle", { rowId: "row", center: { x: 750, y: 250 } });
  canvases[0]!.scrollIntoView();
  // 750 lies in the second screenshot, whose picture the edit voided while it was out of view. The
  // other three still hold theirs and are only marked again.
  expect(await drawings()).toEqual([1]);
  expect(marked()).toEqual([0, 1, 2, 3]);
});

test("of many large screenshots scrolled past only the last keep their pictures", async () => {
  EditorZoom.set(4);
  // At zoom 4 each shows 2000 by 2000 pixels, too many to get spare room. At 4 bytes a pixel that
  // is 16 MB, and 256 MB for all 16.
  const size = { templateWidth: 1000, templateHeight: 1000, templateCount: 16 };
  await openCanvas(makeDocument([makeRow(size)]));
  const canvases = [...document.querySelectorAll("canvas")];
  for (const canvas of canvases) {
    canvas.scrollIntoView({ inline: "center" });
    // Scrolled past before its turn, a screenshot might not be drawn at all, so each is waited
    // for.
    await expect.poll(() => canvas.dataset).toHaveProperty("rendered");
  }
  const held = canvases.flatMap(({ width }, index) => (width > 0 ? [index] : []));
  const megabytes = canvases.reduce(
    (sum, { width, height }) => sum + (4 * width * height) / 1e6,
    0,
  );
  // At 16 MB each, more than 100 and less than 200 MB means that 7 to 12 canvases hold a picture.
  expect([held[0]! > 0, held.at(-1), megabytes > 100, megabytes < 200]).toEqual([
    true,
    15,
    true,
    true,
  ]);
  // There is no gap up to the last, so those scrolled past first were given up first.
  expect(held).toEqual([...canvases.keys()].slice(held[0]));
  await drawings();
  // One that is kept shows its picture at once; another is drawn anew.
  canvases[held[0]! + 1]!.scrollIntoView({ inline: "center" });
  // The second of those held has a held neighbour on either side, so even one that comes near
  // needs no drawing.
  expect(await drawings()).toEqual([]);
  canvases[1]!.scrollIntoView({ inline: "center" });
  // Neighbours that come near may be drawn as well, so the list need only contain this one.
  expect(await drawings()).toContain(1);
  expect(pixelAt(canvases[1]!.getContext("2d")!, 1000, 1000)).toEqual([255, 255, 255, 255]);
});

test("a screenshot whose pixels the graphics driver lost is drawn anew", async () => {
  await openCanvas([]);
  await drawings();
  // The event alone leaves the pixels as they are; the count that useRestorations raises is what
  // voids the picture.
  document.querySelectorAll("canvas")[1]!.dispatchEvent(new Event("contextrestored"));
  expect(await drawings()).toEqual([1]);
});

test("a window that moves to a denser screen shows its screenshots as sharp as that", async () => {
  const density = new EventTarget();
  // With a plain EventTarget as the media query the test itself decides when the density changes.
  vi.spyOn(window, "matchMedia").mockReturnValue(density as MediaQueryList);
  await openCanvas([]);
  await drawings();
  // The new ratio has to be in place before the event tells of it.
  vi.stubGlobal("devicePixelRatio", 2);
  density.dispatchEvent(new Event("change"));
  expect(await drawings()).toEqual([0, 1, 2]);
  const canvas = document.querySelector("canvas")!;
  // 500 wide at a ratio of 2 takes 1000 pixels. With its spare room the canvas has 1250, so its
  // own width wouldn't tell.
  expect([shownPixels(canvas).width, canvas.getBoundingClientRect().width]).toEqual([1000, 500]);
});

test("screenshots join at whole pixels of the screen, opaque up to the last", async () => {
  // Shown 500 high, a screenshot is 1290 · 500 / 2796 = 230.69 wide. The borders are rounded to
  // 231, 461 and 692, so the canvases show 231, 230 and 231 columns.
  const line = box("line", 0, 2700, { width: 3 * 1290, height: 50, colorData: CodableColor.black });
  const size = { templateWidth: 1290, templateHeight: 2796 };
  await openCanvas(makeDocument([makeRow({ ...size, shapes: [line] })]));
  await drawings();
  const lineTops: number[] = [];
  for (const canvas of document.querySelectorAll("canvas")) {
    const { width, height } = shownPixels(canvas);
    expect(canvas.getBoundingClientRect().width * devicePixelRatio).toBeCloseTo(width, 1);
    // 230.69 covers the last of 231 columns only in part; it must be filled all the same, or a
    // seam would show.
    const corner = canvas.getContext("2d")!.getImageData(width - 1, height - 1, 1, 1);
    expect([...corner.data]).toEqual([255, 255, 255, 255]);
    const { data } = canvas.getContext("2d")!.getImageData(5, 0, 1, height);
    // The four bytes of a pixel are read as one number, and opaque white is the same in either
    // byte order.
    lineTops.push(new Uint32Array(data.buffer).findIndex((pixel) => pixel !== 0xffffffff));
  }
  // 2700 · 500 / 2796 is 482.83, so row 482 is the first that the line touches. One scale for all
  // three keeps it unbroken across the borders.
  expect(lineTops).toEqual([482, 482, 482]);
});

test("areas of a background's artwork join without a hairline, also while a shape is moved", async () => {
  // Each red area sticks out 2 beyond its black one, and the next stripe's black covers that.
  // Drawn well, no red is left; a soft edge at a join would let it through.
  const stripes = Array.from({ length: 9 }, (_, i) => {
    const x = 400 * i;
    return `<path fill="#f00" d="M${x} 0h402v2400h-402z"/><path d="M${x} 0h400v2400h-400z"/>`;
  });
  const svgContent = `<svg xmlns="http://www.w3.org/2000/svg" width="3600" height="2400" viewBox="0 0 3600 2400">${stripes.join("")}</svg>`;
  const row = makeRow({
    templateWidth: 1200,
    templateHeight: 2400,
    spanBackgroundAcrossRow: true,
    backgroundStyle: "image",
    backgroundImageConfig: { ...BackgroundImageConfig.make(), svgContent },
    shapes: [box("moving", 0, 0, { colorData: CodableColor.black })],
  });
  const { store } = await openCanvas(makeDocument([row]));
  const reddest = (canvas: HTMLCanvasElement) => {
    const shownWidth = Math.round(canvas.getBoundingClientRect().width * devicePixelRatio);
    const { data } = canvas.getContext("2d")!.getImageData(0, 300, shownWidth, 1);
    // Every fourth byte is the red of a pixel, so a single red or white hairline lifts the maximum
    // above 0.
    return Math.max(...data.filter((_, i) => i % 4 === 0));
  };
  // At zoom 1 a stripe is 400 · 500 / 2400 = 83.33 pixels wide, so joins fall within a pixel,
  // where hairlines arise.
  for (const zoom of [0.5, 0.75, 1, 1.5]) {
    EditorZoom.set(zoom);
    await drawings();
    for (const x of [1, 2, 3]) {
      store.getState().updateShape("row", "moving", (shape) => ({ ...shape, x }));
      await drawings();
      expect([...document.querySelectorAll("canvas")].map(reddest)).toEqual([0, 0, 0]);
    }
  }
});

test("at near zooms a canvas keeps its size, and it shows no more than the screenshot", async () => {
  await openCanvas([box("corner", 400, 400, { colorData: CodableColor.make(1, 0, 0) })]);
  await drawings();
  const canvas = document.querySelector("canvas")!;
  // The first picture of 500 gets 1.25 times the room, 625. Zoom 0.5 shows 250 by 250, and 625 by
  // 625 is 6.25 times that, below the limit of 7; zoom 1.25 needs exactly 625. Zoom 0.25 shows 125
  // by 125, a 25th of the canvas, so it shrinks to 156.25, rounded up to 157.
  for (const [zoom, size] of [
    [0.5, 625],
    [1.25, 625],
    [0.25, 157],
  ] as const) {
    EditorZoom.set(zoom);
    expect(await drawings()).toEqual([0, 1, 2]);
    expect(canvas.width).toBe(size);
    const seen = new Image();
    // Only a screenshot of the page shows what object-view-box lets through; the canvas's own
    // pixels include the spare room.
    const base64 = await page.screenshot({ element: canvas, save: false });
    seen.src = `data:image/png;base64,${base64}`;
    await seen.decode();
    const context = new OffscreenCanvas(seen.width, seen.height).getContext("2d")!;
    context.drawImage(seen, 0, 0);
    // The box covers each side from 0.8 to 1. If spare room were shown too, it would end earlier
    // and 0.99 would miss it. Red is told from the white ground by its lack of green.
    const isRed = [0.77, 0.83, 0.99].map((part) => {
      const at = Math.floor(part * seen.width);
      return pixelAt(context, at, at)[1]! < 128;
    });
    expect(isRed).toEqual([false, true, true]);
  }
});

test("of two edits that come while pictures load only the last is drawn", async () => {
  const { store, loader } = await openCanvas([box("a", 100, 100)]);
  await drawings();
  let finish = () => {};
  // Both loads get this one promise, so a single finish() ends them together.
  const load = vi.spyOn(loader.onScreen, "load").mockReturnValue(
    new Promise((resolve) => {
      finish = resolve;
    }),
  );
  store.getState().selectShape("row", "a");
  store.getState().nudge(10, 0);
  expect(await drawings()).toEqual([]);
  store.getState().nudge(10, 0);
  expect(await drawings()).toEqual([]);
  expect(load).toHaveBeenCalledTimes(2);
  // The set holds a canvas once however often it is drawn, so the calls themselves are counted.
  const draws = vi.mocked(CanvasRenderingContext2D.prototype.reset).mock.calls.length;
  finish();
  await drawings();
  // The second edit ran the cleanup of the first one's effect, so that one finds isCurrent false
  // after its load and returns before it clears the canvas.
  expect(vi.mocked(CanvasRenderingContext2D.prototype.reset).mock.calls).toHaveLength(draws + 1);
});

test("many large screenshots that come into view at once all show their pictures", async () => {
  // The pictures of all are there before the first is drawn.
  const { requestAnimationFrame: nextFrame } = window;
  // nextFrame was taken before the spy, so it leads to the real function and not back here.
  vi.spyOn(window, "requestAnimationFrame").mockImplementation((callback) =>
    Number(setTimeout(() => nextFrame(callback), 500)),
  );
  const indexes = Array.from({ length: 30 }, (_, index) => index);
  const look = { type: "image", width: 50, height: 2400 } as const;
  // Each shape fills one screenshot and names a file of its own, so 30 pictures have to be loaded
  // though all look the same.
  const shapes = indexes.map((index) =>
    box(`${index}`, 50 * index, 0, { ...look, imageFileName: `${index}.png` }),
  );
  const size = { templateWidth: 50, templateHeight: 2400, templateCount: 30 };
  EditorZoom.set(2.5);
  await openCanvas(makeDocument([makeRow({ ...size, shapes })]));
  await expect.poll(() => document.querySelectorAll("canvas[data-rendered]")).toHaveLength(30);
  const canvases = [...document.querySelectorAll("canvas")];
  expect(shownPixels(canvases[0]!).height).toBe(1250);
  // A screenshot is 50 · 1250 / 2400 = 26 pixels wide here, so this is about its middle. Any other
  // colour would mean that it was drawn without its picture.
  const middles = canvases.map((canvas) => pixelAt(canvas.getContext("2d")!, 12, 600).join(" "));
  expect(new Set(middles)).toEqual(new Set(["0 0 0 255"]));
});
