/** "Squawk", a Spanish course that has to be said out loud. */
import { at, type XY } from "../../kit/paths.ts";
import { icon, phoneScreen } from "../../kit/screens.ts";

import { BLUE, GREEN, INK, PARROT, RED, SKY, WHITE, YELLOW } from "./parrot.ts";

const LOOK = { background: WHITE, ink: INK, font: "Gabarito Medium" };
const loud = "font-family:'Gabarito ExtraBold'";

const teacher = (width: number, style = "") =>
  `<svg width="${width}" height="${width * 1.2}" viewBox="0 0 1000 1200" style="${style}">${PARROT}</svg>`;

const progress = (part: number) =>
  `<div class="r" style="gap:16px;height:52px">${icon("X", 28, 2.6)}<div class="g" style="height:16px;border-radius:16px;background:#00000014"><i style="display:block;width:${part}%;height:16px;border-radius:16px;background:${GREEN}"></i></div><span class="r" style="gap:5px;font-size:19px;color:${RED}">${icon("Heart", 22, 2, RED)}3</span></div>`;

const button = (words: string, color: string, ink = WHITE) =>
  `<div class="r m" style="height:70px;border-radius:22px;background:${color};color:${ink};${loud};font-size:23px;box-shadow:0 7px 0 #0003">${words}</div>`;

const speak = phoneScreen(
  { ...LOOK, background: YELLOW },
  `<div class="c" style="padding:6px 28px 0">${progress(42)}
    <span style="font-size:20px;margin-top:26px">Say it so the neighbours hear</span>
    <span style="${loud};font-size:62px;line-height:.98;letter-spacing:-1.5px;margin-top:12px">¿Dónde está mi tortuga?</span>
    <span style="font-size:20px;margin-top:16px;opacity:.7">Where is my turtle?</span></div>
    <svg width="440" height="440" viewBox="0 0 440 440" style="position:absolute;left:0;bottom:20px"><g fill="none" stroke="${INK}" stroke-width="9"><circle cx="220" cy="240" r="112" opacity=".7"/><circle cx="220" cy="240" r="156" opacity=".35"/><circle cx="220" cy="240" r="200" opacity=".15"/></g><circle cx="220" cy="240" r="76" fill="${RED}"/><g transform="translate(186 206) scale(2.84)" fill="none" stroke="#fff" stroke-width="2.2" stroke-linecap="round"><rect x="9" y="2" width="6" height="12" rx="3" fill="#fff"/><path d="M5 11a7 7 0 0 0 14 0M12 18v4"/></g></svg>`,
);

const almost = phoneScreen(
  LOOK,
  `<div class="c" style="padding:6px 28px 0">${progress(48)}
    <span style="font-size:20px;margin-top:22px;opacity:.65">You said</span>
    <span style="${loud};font-size:50px;line-height:1.02;letter-spacing:-1px;margin-top:8px">¿Dónde está mi <span style="color:${RED};text-decoration:underline wavy 5px;text-underline-offset:9px">tortilla</span>?</span></div>
    <div class="c" style="position:absolute;left:0;right:0;bottom:0;height:520px;background:${SKY};border-radius:44px 44px 0 0;padding:34px 28px">
      <div style="position:absolute;right:-24px;top:34px">${teacher(256)}</div>
      <span style="${loud};font-size:40px;line-height:1;width:180px">Almost! Also tasty.</span>
      <div class="c" style="position:relative;margin-top:auto;gap:18px;margin-bottom:28px"><div class="r b" style="background:#fff;border-radius:22px;padding:17px 22px;font-size:24px"><span>tor-<b style="color:${GREEN}">tu</b>-ga</span>${icon("Volume2", 28, 2.4)}</div>${button("Louder", INK)}</div></div>`,
);

interface Lesson {
  readonly name: string;
  /** The middle of its button. */
  readonly at: XY;
  readonly state: "done" | "now" | "next";
}

const BUTTON = 100;

const LESSONS: readonly Lesson[] = [
  {
    name: "Order coffee",
    at: [118, 262],
    state: "done",
  },
  {
    name: "Lose a turtle",
    at: [322, 372],
    state: "now",
  },
  {
    name: "Argue politely",
    at: [118, 522],
    state: "next",
  },
  {
    name: "Sing at a wedding",
    at: [322, 652],
    state: "next",
  },
  {
    name: "Say goodbye, twice",
    at: [118, 802],
    state: "next",
  },
];

function lesson({ name, at: [x, y], state }: Lesson): string {
  const color = { done: GREEN, now: RED, next: "#7CC3EA" }[state];
  const sign = { done: "Check", now: "Mic", next: "Lock" } as const;
  return `<div class="c" style="position:absolute;left:${x - 85}px;top:${y - BUTTON / 2}px;width:170px;align-items:center;gap:16px"><div class="r m" style="width:${BUTTON}px;height:${BUTTON}px;border-radius:50%;background:${color};color:#fff;box-shadow:0 9px 0 #00000026">${icon(sign[state], 40, 3)}</div><span style="${loud};font-size:20px;text-align:center;line-height:1.1">${name}</span></div>`;
}

/** Stepping stones from each lesson to the next, clear of the buttons and their names. */
function steppingStones(): string {
  return LESSONS.slice(1)
    .flatMap(({ at: [toX, toY] }, index) => {
      const [fromX, fromY] = LESSONS[index]!.at;
      return [0.34, 0.45, 0.56, 0.67].map((along) => {
        const rise = (1 - Math.cos(Math.PI * along)) / 2;
        const [x, y] = [fromX + (toX - fromX) * along, fromY + (toY - fromY) * rise - 20];
        return `<circle cx="${at(x)}" cy="${at(y)}" r="11"/>`;
      });
    })
    .join("");
}

const path = phoneScreen(
  { ...LOOK, background: SKY },
  `<svg width="440" height="956" viewBox="0 0 440 956" fill="#fff" style="position:absolute;left:0;top:0">${steppingStones()}</svg>
    <div class="c" style="padding:12px 30px;position:relative"><span style="${loud};font-size:50px;line-height:1;letter-spacing:-1px">Five days to go</span></div>
    ${LESSONS.map(lesson).join("")}`,
);

const streak = phoneScreen(
  { ...LOOK, background: BLUE, ink: WHITE },
  `<div class="c" style="padding:40px 30px 0;align-items:center;text-align:center"><span style="${loud};font-size:236px;line-height:.9;color:${YELLOW};letter-spacing:-12px">12</span>
    <span style="${loud};font-size:43px;line-height:1.05;margin-top:16px">sentences you’d never dare say last week</span></div>
    <div style="position:absolute;left:60px;bottom:-60px">${teacher(380)}</div>`,
);

export const pictures = { speak, almost, path, streak };
