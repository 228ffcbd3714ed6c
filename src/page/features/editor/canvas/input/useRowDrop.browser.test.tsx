/*
 * Checks what dropping files on a row's canvas does, by sending made-up drag events to a mounted
 * editor and polling its steps, shapes and error text. What happens depends on the kinds of file,
 * on their number and on the shape under the pointer: a picture fills a shape or becomes one,
 * several fill the row, and artwork is laid out in a cascade. Files are read after the drop event
 * has returned, so results are polled for and not read at once.
 */
import { afterEach, expect, test, vi } from "vitest";
import { box, openCanvas, type ScreenPoint } from "#test/editor/openCanvas.tsx";

const DRAWING = '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 60 40"></svg>';
const artwork = (name: string, markup = DRAWING) =>
  new File([markup], name, { type: "image/svg+xml" });

/**
 * Encodes a real, blank picture, since the drop has to be able to decode it. The type must be one
 * that the canvas can write.
 */
async function pictureFile(name: string, type = "image/png"): Promise<File> {
  const canvas = new OffscreenCanvas(40, 20);
  canvas.getContext("2d");
  return new File([await canvas.convertToBlob({ type })], name, { type });
}

/**
 * Sends the event to whatever element is topmost at the point, from where it bubbles to the
 * canvas. It is returned so that a test can see whether the page took it, which shows in
 * defaultPrevented only because the event is cancelable.
 */
function drag(type: "dragover" | "dragleave" | "drop", [x, y]: ScreenPoint, files: File[]) {
  const dataTransfer = new DataTransfer();
  for (const file of files) dataTransfer.items.add(file);
  const event = new DragEvent(type, {
    dataTransfer,
    clientX: x,
    clientY: y,
    bubbles: true,
    cancelable: true,
  });
  document.elementFromPoint(x, y)?.dispatchEvent(event);
  return event;
}

afterEach(() => vi.restoreAllMocks());

/**
 * Matches part of the class name, as CSS modules may add to it.
 */
const highlight = () => document.querySelectorAll("svg [class*=dropTarget]").length;

test("a picture goes into the shape under it, which the drag points out", async () => {
  const { at, shape, steps, store } = await openCanvas([
    box("image", 50, 50, { type: "image" }),
    box("locked", 250, 50, { type: "device", isLocked: true }),
  ]);
  const files = [await pictureFile("a.png"), artwork("b.svg"), await pictureFile("c.png")];
  drag("dragover", at(100, 100), files);
  await expect.poll(highlight).toBe(1);
  // A locked shape is no target, so the highlight goes away.
  drag("dragover", at(300, 100), files);
  await expect.poll(highlight).toBe(0);
  expect(drag("dragover", at(100, 100), []).defaultPrevented).toBe(false);
  drag("dragover", at(100, 100), files);
  // An image shape takes just the first picture: the artwork and the second picture add no step.
  drag("drop", at(100, 100), files);
  await expect.poll(steps).toEqual(["Assign Screenshot"]);
  await expect.poll(highlight).toBe(0);
  expect(shape("image").imageFileName).toBeDefined();

  drag("drop", at(300, 100), [await pictureFile("a.jpg", "image/jpeg")]);
  await expect.poll(steps).toEqual(["Assign Screenshot", "Add Image"]);
  const added = store.getState().document.rows[0]!.shapes.at(-1)!;
  // Over the locked shape the picture becomes a shape of its own, centred on the drop at x = 300.
  expect(added.x + added.width / 2).toBe(300);
  expect(document.activeElement).toHaveAttribute("data-canvas");
});

test("several pictures fill the row from the phone on which they are dropped", async () => {
  const phone = (id: string, x: number) =>
    box(id, x, 50, { type: "device", deviceCategory: "invisible" });
  const { at, shape, steps } = await openCanvas([
    phone("first", 50),
    phone("second", 550),
    phone("third", 1050),
  ]);
  // The drop hits the second phone, so the two pictures go to the second and third, and the first
  // stays empty.
  drag("drop", at(600, 100), [await pictureFile("a.png"), await pictureFile("b.png")]);
  await expect.poll(steps).toEqual(["Import Screenshots"]);
  expect(shape("first").screenshotFileName).toBeUndefined();
  expect(shape("second").screenshotFileName).toBeDefined();
  expect(shape("third").screenshotFileName).toBeDefined();
});

test("what is dropped while one writes a text leaves the keys to it", async () => {
  const { at, store, steps } = await openCanvas([
    box("text", 50, 50, { type: "text", text: "Hi" }),
  ]);
  store.getState().beginTextEdit("row", "text");
  await expect.poll(() => document.activeElement?.role).toBe("textbox");
  drag("drop", at(300, 200), [await pictureFile("a.png")]);
  await expect.poll(steps).toEqual(["Add Image"]);
  // Focus normally moves to the canvas on a drop, but an open text edit keeps it.
  expect(document.activeElement?.role).toBe("textbox");
});

test("artwork lies in a cascade from the place of the drop; what can't be used is told", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const { at, shapes, steps, store, selected } = await openCanvas([]);
  const text = new File(["no"], "notes.txt", { type: "text/plain" });
  drag("drop", at(100, 200), [
    artwork("a.SVG"),
    text,
    artwork("broken.svg", "<p>no</p>"),
    artwork("c.svg"),
  ]);
  await expect.poll(steps).toEqual(["Add Shape", "Add Shape"]);
  // Only artwork counts for the cascade, and a broken file keeps its place in it. The text file is
  // skipped, so c.svg is third and lies 2 × 60 = 120 further: (220, 320).
  expect(shapes().map((svg) => [svg.x + svg.width / 2, svg.y + svg.height / 2])).toEqual([
    [100, 200],
    [220, 320],
  ]);
  expect(selected()).toEqual([shapes()[1]!.id]);
  expect(store.getState().editError).toBe(
    "Couldn't add the SVG: Not a valid SVG \u2014 must contain an <svg> element",
  );
  // A new drop of artwork clears the message that an earlier one left.
  drag("drop", at(100, 200), [artwork("whole.svg")]);
  await expect.poll(() => store.getState().editError).toBeUndefined();
});

test("several pictures fill the row's screenshots", async () => {
  const { at, steps, shapes } = await openCanvas([]);
  drag("drop", at(100, 100), [await pictureFile("a.png"), await pictureFile("b.png")]);
  await expect.poll(steps).toEqual(["Import Screenshots"]);
  // One picture lands in each 500-unit column.
  expect(shapes().map(({ x }) => Math.floor(x / 500))).toEqual([0, 1]);
});

test("a file that is neither picture nor artwork is refused in words", async () => {
  const { at, steps, store } = await openCanvas([]);
  // With nothing usable in the drop, the first file is still read as a picture, because that
  // reading yields the message.
  drag("drop", at(100, 100), [new File(["ftypheic"], "photo.heic", { type: "image/heic" })]);
  await expect.poll(() => store.getState().editError).toMatch("isn't a picture that can be read");
  expect(steps()).toEqual([]);
});
