/**
 * A user who knows the application by heart: presses and keys follow each other without a look at
 * what they did, while pictures are taken in, saves are slow and an agent edits the same project.
 */
import type { Page } from "playwright";
import { makeRow, makeShape } from "../documents.ts";
import { dropFile } from "./captures.ts";
import type { RunningAgent } from "./connectAgent.ts";

export interface Shape {
  readonly id: string;
  readonly type: string;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly text?: string | undefined;
  /** The texts by language. */
  readonly translations?: Readonly<Record<string, string>> | undefined;
}

/** Each screenshot has a text and two boxes; the last two are empty, for pictures. */
const FILLED = 3;
const EMPTY = 2;
export const WIDTH = 500;

/** Agents name shapes by such ids only. */
const agentsId = (index: number, kind: "text" | "left" | "right"): string =>
  `0000000${index}-0000-4000-8000-00000000000${{ text: "A", left: "B", right: "C" }[kind]}`;

export const ROW = makeRow({
  templateWidth: WIDTH,
  templateHeight: 1000,
  templateCount: FILLED + EMPTY,
  shapes: Array.from({ length: FILLED }, (_, index) => {
    const x = index * WIDTH + 50;
    return [
      makeShape({
        id: agentsId(index, "text"),
        type: "text",
        x,
        y: 50,
        width: 400,
        height: 200,
        text: `Title ${index}`,
        fontSize: 50,
      }),
      makeShape({ id: agentsId(index, "left"), x, y: 350, width: 150, height: 150 }),
      makeShape({ id: agentsId(index, "right"), x: x + 250, y: 650, width: 150, height: 150 }),
    ];
  }).flat(),
});

/** What the hand changes of a shape. */
export const asPlaced = ({ id, type, x, y, width, height, text, translations }: Shape): Shape => ({
  id,
  type,
  x,
  y,
  width,
  height,
  text,
  translations,
});

/** Numbers that look random, and are the same for the same seed. */
function createRandom(seed: number): () => number {
  let state = seed * 2654435761;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
}

export class PractisedHand {
  /** What was done, for whoever reads a failure. */
  readonly log: string[] = [];
  /** What the document must hold in the end: the user's own shapes, and how many pictures. */
  readonly shapes = new Map<string, Shape>(ROW.shapes.map((shape) => [shape.id, asPlaced(shape)]));
  pictures = 0;
  readonly #agent: RunningAgent;
  readonly #page: Page;
  readonly #random: () => number;
  readonly #photo: string;
  readonly #projectId: string;
  /** The agent's calls, which don't wait for the user either. */
  readonly #calls: Promise<unknown>[] = [];
  #words = 0;

  constructor(agent: RunningAgent, projectId: string, photo: string, seed: number) {
    this.#agent = agent;
    this.#page = agent.application.page;
    this.#projectId = projectId;
    this.#photo = photo;
    this.#random = createRandom(seed);
  }

  async act(): Promise<void> {
    const acts = [
      this.#write,
      this.#write,
      this.#translate,
      this.#remove,
      this.#duplicateAndRemove,
      this.#enterNumbers,
      this.#enterNumbers,
      this.#enterInVain,
      this.#nudge,
      this.#drop,
      this.#letAgentEdit,
      this.#letAgentEdit,
      this.#changeMind,
      this.#dragInVain,
      this.#pasteInVain,
      this.#sweepInVain,
    ];
    await this.#pick(acts).call(this);
    await this.#page.waitForTimeout(this.#pick([0, 0, 20, 80, 300]));
  }

  /** Resolves once everything that was begun has ended. */
  async settle(): Promise<void> {
    await this.#page.keyboard.press("Escape");
    await Promise.all(this.#calls);
  }

  async select(shape: Shape): Promise<void> {
    await this.#page.keyboard.press("Escape");
    await this.#click(shape);
  }

  #pick<Item>(items: readonly Item[]): Item {
    return items[Math.floor(this.#random() * items.length)]!;
  }

  #any(type: "text" | "rectangle"): Shape | undefined {
    const shapes = [...this.shapes.values()].filter((shape) => shape.type === type);
    return shapes.length > 1 ? this.#pick(shapes) : undefined;
  }

  async #placeOf({ x, y }: { readonly x: number; readonly y: number }) {
    const canvas = this.#page.locator("[data-row-id] canvas").first();
    const box = (await canvas.boundingBox())!;
    const scale = box.width / WIDTH;
    return { x: box.x + (x + 40) * scale, y: box.y + (y + 40) * scale };
  }

  async #click(shape: Shape): Promise<void> {
    const { x, y } = await this.#placeOf(shape);
    await this.#page.mouse.click(x, y);
  }

  async #write(): Promise<void> {
    const shape = this.#any("text");
    if (shape) this.shapes.set(shape.id, { ...shape, text: await this.#writeOver(shape) });
  }

  /** Translates a text in the other language, and goes back. */
  async #translate(): Promise<void> {
    const shape = this.#any("text");
    if (!shape) return;
    this.log.push("change to German");
    // A field would keep the keys.
    await this.#pressBeside();
    await this.#page.keyboard.press("Control+BracketRight");
    const translations = { de: await this.#writeOver(shape) };
    await this.#page.keyboard.press("Control+BracketRight");
    this.shapes.set(shape.id, { ...shape, translations });
  }

  async #writeOver(shape: Shape): Promise<string> {
    this.#words += 1;
    const text = `Word ${this.#words} for a headline`;
    const { keyboard } = this.#page;
    this.log.push(`write "${text}"`);
    const { x, y } = await this.#placeOf(shape);
    await this.#page.mouse.dblclick(x, y);
    await keyboard.press("Control+a");
    const delay = this.#pick([5, 25, 50]);
    await keyboard.type(text.slice(0, 8), { delay });
    // Nothing that comes meanwhile takes the keys from the text.
    const besides = [this.#drop, this.#letAgentEdit, this.#letAgentRename];
    if (this.#pick([true, false])) await this.#pick(besides).call(this);
    await keyboard.type(`${text.slice(8)}xx`, { delay });
    await keyboard.press("Backspace");
    await keyboard.press("Backspace");
    await this.#leave();
    return text;
  }

  /** The format bar of an open text would cover what is pressed next. */
  async #leave(): Promise<void> {
    if (this.#pick([true, false])) await this.#page.keyboard.press("Escape");
    else await this.#pressBeside();
  }

  async #pressBeside(): Promise<void> {
    const { x, y } = await this.#placeOf({ x: 0, y: 920 });
    await this.#page.mouse.click(x, y);
  }

  async #remove(): Promise<void> {
    const shape = this.#any("rectangle");
    if (!shape) return;
    this.log.push(`remove ${shape.id}`);
    await this.#click(shape);
    await this.#page.keyboard.press("Delete");
    this.shapes.delete(shape.id);
  }

  async #duplicateAndRemove(): Promise<void> {
    const shape = this.#any("rectangle");
    if (!shape) return;
    this.log.push(`duplicate ${shape.id} and remove the copy`);
    await this.#click(shape);
    await this.#page.keyboard.press("Control+d");
    await this.#page.keyboard.press("Delete");
  }

  async #enterNumbers(): Promise<void> {
    const shape = this.#any("rectangle");
    if (!shape) return;
    const { keyboard } = this.#page;
    const width = 100 + Math.floor(this.#random() * 90);
    const height = 100 + Math.floor(this.#random() * 90);
    this.log.push(`size ${shape.id} ${width} x ${height}`);
    await this.#click(shape);
    const bar = this.#page.getByRole("region", { name: "Common properties" });
    await bar.getByRole("textbox", { name: "Width" }).click();
    await keyboard.press("Control+a");
    await keyboard.type(String(width));
    await keyboard.press("Tab");
    await keyboard.type(String(height));
    await keyboard.press(this.#pick(["Enter", "Tab"]));
    this.shapes.set(shape.id, { ...shape, width, height });
  }

  /** Takes back what was entered, without leaving the field. */
  async #enterInVain(): Promise<void> {
    const shape = this.#any("rectangle");
    if (!shape) return;
    this.log.push(`make ${shape.id} 77 high, and take that back`);
    await this.#seeAll();
    await this.#click(shape);
    const { keyboard } = this.#page;
    const bar = this.#page.getByRole("region", { name: "Common properties" });
    await bar.getByRole("textbox", { name: "Height" }).click();
    for (const key of ["Control+a", "7", "7", "Enter", "Control+z", "Tab"]) {
      await keyboard.press(key);
    }
  }

  async #nudge(): Promise<void> {
    const shape = this.#any("rectangle");
    if (!shape) return;
    const steps = 1 + Math.floor(this.#random() * 4);
    this.log.push(`nudge ${shape.id} by ${steps}`);
    await this.#click(shape);
    for (let step = 0; step < steps; step += 1) await this.#page.keyboard.press("ArrowRight");
    this.shapes.set(shape.id, { ...shape, x: shape.x + steps });
  }

  async #drop(): Promise<void> {
    if (this.pictures === EMPTY) return;
    const canvas = this.#page.locator("[data-row-id] canvas").nth(FILLED + this.pictures);
    this.pictures += 1;
    this.log.push("drop a photo");
    await dropFile(this.#page, this.#photo, canvas);
  }

  async #letAgentEdit(): Promise<void> {
    const shape = this.#pick([...this.shapes.values()]);
    this.log.push(`an agent edits ${shape.id}`);
    const opacity = 0.5 + Math.round(this.#random() * 50) / 100;
    const change =
      shape.type === "text" ? { font_size: 40 + Math.floor(this.#random() * 20) } : { opacity };
    this.#letAgent("update_shape", { shape_id: shape.id, ...change });
  }

  async #letAgentRename(): Promise<void> {
    this.#words += 1;
    this.log.push("an agent renames the project");
    const name = `Trips ${this.#words}`;
    this.#letAgent("rename_project", { name });
  }

  /** The call goes on beside the user; a shape may be gone by its turn. */
  #letAgent(tool: string, values: Readonly<Record<string, unknown>>): void {
    const call = this.#agent.call(tool, { project_id: this.#projectId, ...values });
    this.#calls.push(
      call.then((answer) => {
        const isFailure = typeof answer === "string" && !answer.includes("not found");
        if (isFailure) throw new Error(`${tool}: ${answer}`);
      }),
    );
  }

  /** An undo takes the newest step: nobody takes back what he did before he has seen a photo arrive. */
  async #seeAll(): Promise<void> {
    await Promise.all(this.#calls);
    await this.#agent.call("get_project", { project_id: this.#projectId });
  }

  /** Takes a step back and forth. */
  async #changeMind(): Promise<void> {
    const shape = this.#any("rectangle");
    if (!shape) return;
    this.log.push(`remove ${shape.id}, and take that back`);
    await this.#seeAll();
    await this.#click(shape);
    await this.#page.keyboard.press("Delete");
    await this.#page.keyboard.press("Control+z");
  }

  /** Takes back a drag that goes on. */
  async #dragInVain(): Promise<void> {
    const shape = this.#any("rectangle");
    if (!shape) return;
    this.log.push(`drag ${shape.id}, and take that back on the way`);
    const { mouse, keyboard } = this.#page;
    const { x, y } = await this.#placeOf(shape);
    await mouse.move(x, y);
    await mouse.down();
    await mouse.move(x + 30, y + 40, { steps: 3 });
    await keyboard.press("Control+z");
    await mouse.move(x + 60, y + 50, { steps: 2 });
    await mouse.up();
  }

  /** Selects nothing by a rectangle over an empty place: what was selected before stays there. */
  async #sweepInVain(): Promise<void> {
    const shape = this.#any("rectangle");
    if (!shape) return;
    this.log.push(`select ${shape.id}, sweep over nothing, and delete that`);
    await this.#click(shape);
    const { mouse, keyboard } = this.#page;
    const { x, y } = await this.#placeOf({ x: 0, y: 850 });
    await mouse.move(x, y);
    await mouse.down();
    await mouse.move(x + 90, y + 25, { steps: 3 });
    await mouse.up();
    await keyboard.press("Delete");
  }

  async #pasteInVain(): Promise<void> {
    const shape = this.#any("rectangle");
    if (!shape) return;
    this.log.push(`paste a copy of ${shape.id}, and delete it`);
    await this.#click(shape);
    for (const key of ["Control+c", "Control+v", "Delete"]) await this.#page.keyboard.press(key);
  }
}
