/*
 * Tries the divider in a browser, inside a small owner that holds the width and passes it back.
 * The width is read from `aria-valuenow`, so each check covers the whole round through `onChange`.
 * The same course runs for both sides, with `wider` as the horizontal direction that widens the
 * panel.
 */
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { mouse } from "#test/editor/realInput.ts";
import "./base.css";
import { ResizableDivider } from "./ResizableDivider.tsx";

/** A panel of 200 to 300 pixels on the right of the window, or on its left. */
async function open(reverse: boolean) {
  const onReset = vi.fn();
  function Owner() {
    const [width, setWidth] = useState(250);
    return (
      <aside style={{ position: "fixed", left: 300, width, height: 100 }}>
        <ResizableDivider
          label="Sidebar"
          value={width}
          min={200}
          max={300}
          reverse={reverse}
          onChange={setWidth}
          onReset={onReset}
        />
      </aside>
    );
  }
  const screen = await render(<Owner />);
  const divider = screen.getByRole("separator", { name: "Sidebar" });
  const width = () => Number(divider.element().getAttribute("aria-valuenow"));
  return { onReset, width };
}

test.each([
  ["its left edge", false, -1],
  ["its right edge, in a right-to-left interface", true, 1],
])("a panel is dragged wider and narrower by %s, within its bounds", async (_, reverse, wider) => {
  const { width, onReset } = await open(reverse);
  await mouse.down(300, 50);
  // Each offset counts from the press, not from the step before: 250 + 90 stops at 300, and 250 -
  // 10 is 240 even after a stop at 200.
  for (const [moved, expected] of [
    [20, 270],
    [90, 300],
    [-90, 200],
    [-10, 240],
  ] as const) {
    await mouse.move(300 + wider * moved, 50);
    await expect.poll(width).toBe(expected);
  }
  // The release counts as a last move: 250 + 5.
  await mouse.up(300 + wider * 5, 50);
  await expect.poll(width).toBe(255);
  // The drag is over, so this move mustn't count: the keys start from 255, and 255 + 1 + 10 is
  // 266.
  await mouse.move(300 + wider * 40, 50);

  const [widen, narrow] = reverse ? ["ArrowRight", "ArrowLeft"] : ["ArrowLeft", "ArrowRight"];
  await userEvent.keyboard(`{${widen}}{Shift>}{${widen}}{/Shift}`);
  await expect.poll(width).toBe(266);
  // Home goes to 200, narrowing stays there, and widening gives 201.
  await userEvent.keyboard(`{Home}{${narrow}}{${widen}}`);
  await expect.poll(width).toBe(201);
  await mouse.doubleClick(300, 50);
  expect(onReset).toHaveBeenCalledOnce();
  expect(width()).toBe(201);
});
