/*
 * Checks the frames that dragging a resize handle gives: free, with locked proportions, snapped to
 * lines, and as a crop window over a picture. Expected frames are worked out from one base shape
 * of 200 by 100, mostly unturned. For turned shapes the tests compare where the pinned point or
 * the picture shows on the canvas, since the frame's own x and y shift as its centre moves.
 */
import { describe, expect, it } from "vitest";
import { makeShape } from "#test/documents.ts";
import type { Point, Rect, Size } from "../core/geometry.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { ImageCrop } from "../document/shapes/ImageCrop.ts";
import { ShapeRotation } from "../document/shapes/ShapeRotation.ts";
import {
  RESIZE_EDGES,
  type ResizeEdge,
  ResizeGeometry,
  type ResizeSnap,
} from "./ResizeGeometry.ts";

const shape = makeShape({ x: 500, y: 400, width: 200, height: 100 });

/** Where the point opposite the handle shows on the canvas. */
function anchorOnCanvas(frame: Rect, edge: ResizeEdge, rotation: number): Point {
  // A frame turns about its own centre, and resizing moves that centre. So the anchor is taken
  // from the centre, turned, and added back to the centre of the frame at hand.
  const anchor = ResizeGeometry.anchorPoint(edge, frame.width, frame.height);
  const turned = ShapeRotation.toCanvas(
    { x: anchor.x - frame.width / 2, y: anchor.y - frame.height / 2 },
    rotation,
  );
  return { x: frame.x + frame.width / 2 + turned.x, y: frame.y + frame.height / 2 + turned.y };
}

describe("resize", () => {
  // A middle handle ignores travel along the other axis, so `top` drops the 30. Dragging `left` by
  // 900 asks for a width of -700, which becomes the least size of 20; the right edge stays at 700,
  // so x is 680.
  it.each([
    ["bottomRight", { dx: 30, dy: 10 }, { x: 500, y: 400, width: 230, height: 110 }],
    ["topLeft", { dx: 30, dy: 10 }, { x: 530, y: 410, width: 170, height: 90 }],
    ["top", { dx: 30, dy: 10 }, { x: 500, y: 410, width: 200, height: 90 }],
    ["left", { dx: 900, dy: 0 }, { x: 680, y: 400, width: 20, height: 100 }],
  ] as const)("drags %s by %o", (edge, travel, frame) => {
    expect(ResizeGeometry.resize(shape, edge, travel, false)).toEqual(frame);
  });

  // The anchor of `right` is the middle of the left side, so the height grows from 10 to 20 evenly
  // both ways and y goes from 100 to 95.
  it("raises a side below the least size, though the handle doesn't drag it", () => {
    const thin = makeShape({ y: 100, width: 200, height: 10 });
    const frame = ResizeGeometry.resize(thin, "right", { dx: 5, dy: 0 }, false);
    expect(frame).toEqual({ x: 0, y: 95, width: 205, height: 20 });
  });

  it("keeps the proportions by projecting a corner onto the diagonal", () => {
    // The target of 240 by 80 is projected onto the diagonal: (240 * 200 + 80 * 100) / (200² +
    // 100²) is 1.12, which gives 224 by 112.
    const frame = ResizeGeometry.resize(shape, "bottomRight", { dx: 40, dy: -20 }, true);
    expect(frame.width).toBeCloseTo(224);
    expect(frame.height).toBeCloseTo(112);
  });

  it("keeps the proportions at the least size", () => {
    const device = makeShape({ type: "device", width: 400, height: 800 });
    // The pull goes far past the top edge, yet both sides stop together at half their size. The
    // top middle is pinned, so the width shrinks evenly about x 200.
    const frame = ResizeGeometry.resize(device, "bottom", { dx: 0, dy: -2000 }, true);
    expect(frame).toEqual({ x: 100, y: 0, width: 200, height: 400 });
  });

  it.each(RESIZE_EDGES)("pins the point opposite %s of a turned shape", (edge) => {
    const turned = { ...shape, rotation: 37 };
    for (const isLocked of [false, true]) {
      const frame = ResizeGeometry.resize(turned, edge, { dx: 33, dy: -21 }, isLocked);
      const before = anchorOnCanvas(turned, edge, 37);
      const after = anchorOnCanvas(frame, edge, 37);
      expect(after.x).toBeCloseTo(before.x);
      expect(after.y).toBeCloseTo(before.y);
      expect(ResizeGeometry.movedFrom(frame, turned)).toBe(true);
    }
  });

  it("takes a click on a handle of a turned shape for no move", () => {
    // Adding half the width to 0.1 and taking it off again doesn't give exactly 0.1. `movedFrom`
    // has to put up with such round-off, or a mere click would count as an edit.
    const turned = { ...shape, x: 0.1, y: 1234.7, rotation: 33.3 };
    for (const edge of RESIZE_EDGES) {
      const frame = ResizeGeometry.resize(turned, edge, { dx: 0, dy: 0 }, false);
      expect(ResizeGeometry.movedFrom(frame, turned)).toBe(false);
    }
  });
});

describe("snapped resize", () => {
  // A snap that asks for the same correction whatever the frame. Its guides lie where the right
  // and bottom edges would land; `start` and `end` play no part in which guides are kept.
  const snapsBy =
    (dx: number, dy: number): ResizeSnap =>
    (frame) => ({
      delta: { dx, dy },
      guides: [
        { axis: "vertical", position: frame.x + frame.width + dx, start: 0, end: 1 },
        { axis: "horizontal", position: frame.y + frame.height + dy, start: 0, end: 1 },
      ],
    });

  it("lands the moving edges on the lines", () => {
    const snap = snapsBy(2, -3);
    // The free frame is 210 by 110. The correction is added to the travel, making it 12 and 7, and
    // both edges then lie on their guides at 712 and 507.
    const { frame, guides } = ResizeGeometry.snappedResize(
      shape,
      "bottomRight",
      { dx: 10, dy: 10 },
      false,
      snap,
    );
    expect(frame).toEqual({ x: 500, y: 400, width: 212, height: 107 });
    expect(guides).toHaveLength(2);
  });

  it("follows the nearer line when the proportions are locked, and drops the other guide", () => {
    const { frame, guides } = ResizeGeometry.snappedResize(
      shape,
      "bottomRight",
      { dx: 20, dy: 10 },
      true,
      snapsBy(2, 3),
    );
    expect(frame.width).toBeCloseTo(222);
    expect(frame.height).toBeCloseTo(111);
    expect(guides.map((guide) => guide.axis)).toEqual(["vertical"]);
  });

  it("leaves a turned shape alone", () => {
    // Half a degree already counts as turned, so the result is the plain resize without guides.
    const turned = { ...shape, rotation: 0.5 };
    const travel = { dx: 10, dy: 10 };
    const free = ResizeGeometry.resize(turned, "right", travel, false);
    const result = ResizeGeometry.snappedResize(turned, "right", travel, false, snapsBy(2, 2));
    expect(result).toEqual({ frame: free, guides: [] });
  });
});

describe("crop resize", () => {
  // A picture of 4 : 1 covers the frame from x 400 to 800 when it is zoomed to the frame's height.
  const wide = { width: 4000, height: 1000 };

  function cropped(
    base: CanvasShapeModel,
    edge: ResizeEdge,
    dx: number,
    dy: number,
    picture: Size = wide,
  ) {
    // The crop step takes the free frame, not a locked one. The picture's place is then worked
    // back from the new frame and crop, which shows whether the two still agree.
    const raw = ResizeGeometry.resize(base, edge, { dx, dy }, false);
    const { frame, imageCrop } = ResizeGeometry.cropResize(raw, base, edge, picture);
    const place = ImageCrop.uncroppedFrame(imageCrop, frame, base.rotation, picture);
    return { frame, place };
  }

  it("closes a window over a picture that stays where it is", () => {
    for (const rotation of [0, 30]) {
      const base = { ...shape, rotation };
      const { place } = cropped(base, "right", -50, 10);
      // The base has no crop of its own, so the picture's place before the drag follows from the
      // identity crop.
      const before = ImageCrop.uncroppedFrame(ImageCrop.identity, base, rotation, wide);
      for (const side of ["x", "y", "width", "height"] as const) {
        expect(place[side]).toBeCloseTo(before[side]);
      }
    }
  });

  it("ends at the edges of the picture", () => {
    // The drag asks for a right edge at 1600, but the picture ends at 800, which leaves a width of
    // 300.
    const { frame } = cropped(shape, "right", 900, 0);
    expect(frame).toEqual({ x: 500, y: 400, width: 300, height: 100 });
  });

  it("covers at least a fifth of the picture on one axis", () => {
    // Both sides would close to 20: a fifth of the picture's height, less of its width.
    const zoomed = { ...shape, imageCrop: { scale: 2, offsetX: 0, offsetY: 0 } };
    // At scale 2 the picture is 800 by 200, so a window of 20 by 20 covers 0.025 of its width and
    // 0.1 of its height. Both are below a fifth; the height is closer and grows to 40, while the
    // width stays at 20.
    const { frame } = cropped(zoomed, "bottomRight", -500, -500);
    expect(frame).toEqual({ x: 500, y: 400, width: 20, height: 40 });
  });

  it("moves the pinned side where the picture stops the dragged one", () => {
    // A narrow window at the right end of a picture that lies from 300 to 1100 across.
    const narrow = makeShape({
      x: 1060,
      width: 40,
      height: 400,
      imageCrop: { scale: 2, offsetX: -9.5, offsetY: 0 },
    });
    // The window of 40 by 20 covers 0.05 and 0.025 of a picture of 800 by 800, so the width must
    // grow to 160. From 1060 that would end at 1220, past the picture's end at 1100, so the left
    // side moves back to 940.
    const { frame } = cropped(narrow, "bottomRight", 0, -380, { width: 1000, height: 1000 });
    expect(frame).toEqual({ x: 940, y: 0, width: 160, height: 20 });
  });
});
