/** What the editor's canvas costs the page, in milliseconds. */
import type { ReactElement } from "react";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { useStore } from "zustand";
import { useEditor } from "#page/features/editor/EditorContext.ts";
import { BackgroundSection } from "#page/features/editor/inspector/BackgroundSection.tsx";
import "#page/ui/base.css";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { openEditor } from "#test/editor/openEditor.tsx";
import { drawings, SCREENSHOT, someDevice, someShape, untilQuiet } from "../support/largeRow.ts";
import { someCaptures } from "../support/someCaptures.ts";
import { median } from "../support/times.ts";
import { sliding } from "./sliding.tsx";

export interface CanvasTimes {
  /** Of 100 moves of a dragged shape, 95 take no longer. */
  readonly move: number;
  readonly medianMove: number;
  /** The same of a stop that is dragged in the gradient behind the row. */
  readonly gradientMove: number;
  readonly medianGradientMove: number;
  /** The screenshots that one move draws anew, at most. */
  readonly drawnPerMove: number;
  /** Of 100 ticks of a slider that changes 20 shapes, 95 take no longer. */
  readonly tick: number;
  readonly medianTick: number;
  /** From the end of the delay after a change until nothing is unsaved. */
  readonly autosave: number;
}

export async function measure(): Promise<CanvasTimes> {
  return {
    ...(await dragging()),
    ...(await draggingStop()),
    ...(await sliding()),
    autosave: await autosave(),
  };
}

/** A shape dragged over 10 screenshots of 50 shapes and a device each, from one into the next. */
async function dragging() {
  const devices = Array.from({ length: 10 }, (_, index) => someDevice(index));
  const shapes = Array.from({ length: 500 }, (_, index) => someShape(index, 50));
  const dragged = { ...someShape(5, 50), id: "dragged" };
  const row = makeRow({
    templateCount: 10,
    templateWidth: SCREENSHOT.width,
    templateHeight: SCREENSHOT.height,
    backgroundStyle: "gradient",
    shapes: [...devices, ...shapes, dragged],
  });
  const editor = openEditor(makeDocument([row]), { images: await someCaptures(10) });
  const page = document.createElement("div");
  document.body.append(page);
  const root = createRoot(page);
  flushSync(() => root.render(editor.element));
  await untilQuiet();

  const canvases = [...page.querySelectorAll("canvas")];
  const strip = canvases[0]!.parentElement!;
  // The events are made here, so there is no pointer to capture.
  strip.setPointerCapture = () => {};
  const { left, top } = strip.getBoundingClientRect();
  const scale = canvases[0]!.getBoundingClientRect().width / SCREENSHOT.width;
  const startX = left + (dragged.x + dragged.width / 2) * scale;
  const startY = top + (dragged.y + dragged.height / 2) * scale;
  const send = (type: string, x: number, y: number) =>
    strip.dispatchEvent(
      new PointerEvent(type, { pointerId: 1, clientX: x, clientY: y, bubbles: true }),
    );

  send("pointerdown", startX, startY);
  const times: number[] = [];
  let drawnPerMove = 0;
  for (let step = 1; step <= 120; step++) {
    const drawn = new Set<HTMLCanvasElement>();
    const marks = new MutationObserver((changes) => {
      for (const { target } of changes) drawn.add(target as HTMLCanvasElement);
    });
    for (const canvas of canvases) marks.observe(canvas, { attributeFilter: ["data-rendered"] });
    const start = performance.now();
    send("pointermove", startX + 10 + 2 * step, startY + 3 * step);
    await drawings();
    // Drawing is only noted down until someone looks.
    for (const canvas of drawn) canvas.getContext("2d")!.getImageData(0, 0, 1, 1);
    // The first moves warm the page up, and one that a snap swallows costs nothing.
    if (step > 20 && drawn.size > 0) times.push(performance.now() - start);
    marks.disconnect();
    drawnPerMove = Math.max(drawnPerMove, drawn.size);
    await new Promise(requestAnimationFrame);
  }
  send("pointerup", startX, startY);
  root.unmount();
  page.remove();
  times.sort((a, b) => a - b);
  if (times.length < 80) throw new Error(`Only ${times.length} moves drew the shape`);
  const share = (part: number) => times[Math.floor(times.length * part)]!;
  return { move: share(0.95), medianMove: share(0.5), drawnPerMove };
}

/** A stop of the gradient behind 10 screenshots, each with a device and a headline. */
async function draggingStop() {
  const headline = { type: "text", text: "Plan every trip", fontSize: 110 } as const;
  const shapes = Array.from({ length: 10 }, (_, index) => {
    const x = index * SCREENSHOT.width + 145;
    return [someDevice(index), makeShape({ ...headline, x, y: 160, width: 1000, height: 400 })];
  });
  const row = makeRow({
    templateCount: 10,
    templateWidth: SCREENSHOT.width,
    templateHeight: SCREENSHOT.height,
    backgroundStyle: "gradient",
    spanBackgroundAcrossRow: true,
    shapes: shapes.flat(),
  });
  const images = await someCaptures(10);
  const editor = openEditor(makeDocument([row]), { images, panel: <RowBackground /> });
  const page = document.createElement("div");
  document.body.append(page);
  const root = createRoot(page);
  flushSync(() => root.render(editor.element));
  await untilQuiet();

  const canvases = [...page.querySelectorAll("canvas")];
  const stop = page.querySelector<HTMLElement>('[aria-label="0%"]')!;
  // The events are made here, so there is no pointer to capture.
  stop.setPointerCapture = () => {};
  stop.hasPointerCapture = () => true;
  const { left } = stop.getBoundingClientRect();
  const send = (type: string, x: number) =>
    stop.dispatchEvent(new PointerEvent(type, { clientX: left + x, buttons: 1, bubbles: true }));
  send("pointerdown", 0);
  const times: number[] = [];
  for (let step = 1; step <= 120; step++) {
    const start = performance.now();
    send("pointermove", 10 + step);
    await drawings();
    for (const canvas of canvases) canvas.getContext("2d")!.getImageData(0, 0, 1, 1);
    if (step > 20) times.push(performance.now() - start);
    await new Promise(requestAnimationFrame);
  }
  root.unmount();
  page.remove();
  times.sort((a, b) => a - b);
  return { gradientMove: times[95]!, medianGradientMove: times[50]! };
}

function RowBackground(): ReactElement {
  const row = useStore(useEditor().store, ({ document }) => document.rows[0]!);
  return <BackgroundSection row={row} />;
}

/** 50 screenshots with 1,000 shapes, all of them translated into 9 more languages. */
async function autosave(): Promise<number> {
  const rows = Array.from({ length: 5 }, (_, row) =>
    makeRow({
      id: `row ${row}`,
      templateCount: 10,
      templateWidth: SCREENSHOT.width,
      templateHeight: SCREENSHOT.height,
      shapes: Array.from({ length: 200 }, (_, index) => someShape(index, 20)),
    }),
  );
  const codes = ["en", "de", "fr", "es", "it", "pt", "ja", "ko", "zh", "ar"];
  const ids = rows.flatMap(({ shapes }) => shapes.map(({ id }) => id));
  const translated = Object.fromEntries(
    codes
      .slice(1)
      .map((code) => [
        code,
        Object.fromEntries(
          ids.map((id) => [id, { text: `${code} ${id}`, offsetX: 12, fontSize: 40 }]),
        ),
      ]),
  );
  const { store, saves } = openEditor(makeDocument(rows, makeLocaleState(codes, translated)));
  const times: number[] = [];
  for (let round = 0; round < 60; round++) {
    store.getState().updateShape("row 0", ids[0]!, (shape) => ({ ...shape, x: round + 0.5 }));
    const count = saves.length;
    // The delay is not part of the cost: the same work starts at once.
    const start = performance.now();
    const isSaved = await store.getState().flush();
    times.push(performance.now() - start);
    if (!isSaved || saves.length !== count + 1) throw new Error("The document wasn't saved");
  }
  return median(times.slice(-15));
}
