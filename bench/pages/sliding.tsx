/** What a slider of the properties bar costs the page, in milliseconds. */
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { makeDocument, makeRow } from "#test/documents.ts";
import { openEditor } from "#test/editor/openEditor.tsx";
import { PropertiesBar } from "#page/features/editor/properties/PropertiesBar.tsx";
import { drawings, SCREENSHOT, someDevice, someShape, untilQuiet } from "../support/largeRow.ts";
import { someCaptures } from "../support/someCaptures.ts";

/** The opacity of 20 shapes, two in each of 10 screenshots of 50 shapes, is moved from step to step. */
export async function sliding(): Promise<{ tick: number; medianTick: number }> {
  const devices = Array.from({ length: 10 }, (_, index) => someDevice(index));
  // Spread first, so that the type replaces whatever someShape chose.
  const shapes = Array.from({ length: 500 }, (_, index) => ({
    ...someShape(index, 50),
    type: "rectangle" as const,
  }));
  const row = makeRow({
    templateCount: 10,
    templateWidth: SCREENSHOT.width,
    templateHeight: SCREENSHOT.height,
    backgroundStyle: "gradient",
    shapes: [...devices, ...shapes],
  });
  const images = await someCaptures(10);
  const editor = openEditor(makeDocument([row]), { images, panel: <PropertiesBar /> });
  const page = document.createElement("div");
  document.body.append(page);
  const root = createRoot(page);
  flushSync(() => root.render(editor.element));
  // Indexes 0, 25, 50 up to 475, which makes 20 shapes.
  const selected = shapes.filter((_, index) => index % 25 === 0).map(({ id }) => id);
  // Selecting has to come before the search for the slider, and `flushSync` puts the resulting
  // change into the page at once.
  flushSync(() => editor.store.getState().selectShapes(row.id, new Set(selected)));
  await untilQuiet();

  const slider = page.querySelector<HTMLElement>('input[type="range"][aria-label="Opacity"]')!;
  const canvases = [...page.querySelectorAll("canvas")];
  const times: number[] = [];
  for (let step = 0; step < 120; step++) {
    const start = performance.now();
    // Browsers don't move a slider for a key event made by a script, so the change has to come
    // from the page's own key handler.
    slider.dispatchEvent(new KeyboardEvent("keydown", { key: "ArrowLeft", bubbles: true }));
    await drawings();
    // Drawing is only noted down until someone looks.
    for (const canvas of canvases) canvas.getContext("2d")!.getImageData(0, 0, 1, 1);
    // The first ticks warm the page up.
    if (step >= 20) times.push(performance.now() - start);
    // Starts the next tick in a new frame, outside the measured time.
    await new Promise(requestAnimationFrame);
  }
  const [first] = editor.store.getState().selectedShapes();
  // 120 presses must end at 0.4, which from a full opacity of 1 is 0.005 a press. With nothing
  // selected, the fallback of 1 is off by 0.6 and fails too.
  if (Math.abs((first?.opacity ?? 1) - 0.4) > 0.001) throw new Error("The slider didn't move");
  root.unmount();
  page.remove();
  // Without a comparator, numbers would be sorted as text, with 10 before 9.
  times.sort((a, b) => a - b);
  // Steps 20 to 119 leave 100 times, so index 95 has 95 before it that are no longer.
  return { tick: times[95]!, medianTick: times[50]! };
}
