import { expect, test } from "vitest";
import { drawingTurn } from "./drawingTurn.ts";

test("what shows nothing yet is drawn first, what is out of view last", async () => {
  const order: string[] = [];
  const turns = (
    [
      ["out of view", 0, "-500px"],
      ["old picture", 10, "0"],
      ["empty", 0, "0"],
    ] as const
  ).map(async ([name, width, top]) => {
    const canvas = document.createElement("canvas");
    canvas.width = width;
    canvas.style.cssText = `position: fixed; top: ${top}; left: 0; width: 50px; height: 50px`;
    document.body.append(canvas);
    await drawingTurn(canvas);
    order.push(name);
    canvas.remove();
  });
  await Promise.all(turns);
  expect(order).toEqual(["empty", "old picture", "out of view"]);
});
