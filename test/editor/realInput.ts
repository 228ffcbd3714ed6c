/** Mouse, wheel and input method as the browser gets them from the system, at points of the page. */
import { cdp } from "vitest/browser";

export interface Modifiers {
  readonly alt?: boolean;
  readonly ctrl?: boolean;
  readonly shift?: boolean;
}

interface Held extends Modifiers {
  readonly button?: "left" | "right";
  readonly clicks?: number;
}

let isDown = false;

const session = () =>
  cdp() as unknown as { send(method: string, parameters: object): Promise<unknown> };

async function dispatch(type: string, x: number, y: number, held: Held & object = {}) {
  const { alt, ctrl, shift, button = "left", clicks = 1, ...rest } = held;
  // The page of a test is a frame of the runner's page.
  const frame = window.frameElement?.getBoundingClientRect() ?? new DOMRect();
  const scale = frame.width > 0 ? frame.width / window.innerWidth : 1;
  const isMove = type === "mouseMoved";
  await session().send("Input.dispatchMouseEvent", {
    type,
    x: frame.x + x * scale,
    y: frame.y + y * scale,
    modifiers: (alt ? 1 : 0) + (ctrl ? 2 : 0) + (shift ? 8 : 0),
    button: isMove && !isDown ? "none" : button,
    buttons: isDown ? 1 : 0,
    clickCount: isMove ? 0 : clicks,
    ...rest,
  });
}

export const mouse = {
  move: (x: number, y: number, held?: Held) => dispatch("mouseMoved", x, y, held),
  async down(x: number, y: number, held?: Held): Promise<void> {
    await dispatch("mouseMoved", x, y, held);
    await dispatch("mousePressed", x, y, held);
    isDown = true;
  },
  async up(x: number, y: number, held?: Held): Promise<void> {
    isDown = false;
    await dispatch("mouseReleased", x, y, held);
  },
  async click(x: number, y: number, held?: Held): Promise<void> {
    await mouse.down(x, y, held);
    await mouse.up(x, y, held);
  },
  async doubleClick(x: number, y: number, held?: Held): Promise<void> {
    await mouse.click(x, y, held);
    await mouse.click(x, y, { ...held, clicks: 2 });
  },
  /** Drags from the first point over the others. */
  async drag(points: readonly (readonly [number, number])[], held?: Held): Promise<void> {
    const [first, ...others] = points;
    await mouse.down(...first!, held);
    for (const point of others) await mouse.move(...point, held);
    await mouse.up(...points.at(-1)!, held);
  },
  wheel: (x: number, y: number, deltaX: number, deltaY: number) =>
    dispatch("mouseWheel", x, y, { deltaX, deltaY } as Held),
};

/** What an input method composes before it is confirmed, and the text that it ends with. */
export const inputMethod = {
  compose: (text: string) =>
    session().send("Input.imeSetComposition", {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    }),
  confirm: (text: string) => session().send("Input.insertText", { text }),
};
