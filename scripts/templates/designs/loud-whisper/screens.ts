/** "Murmur", a podcast player. */
import { at } from "../../kit/paths.ts";
import { freePicture, icon, phoneScreen, tabBar } from "../../kit/screens.ts";
import { cover, COVERS, type Cover } from "./covers.ts";

const LOOK = { background: "#150D22", ink: "#FFF6EC", font: "Outfit Regular" };
const wide = "font-family:'Unbounded Bold'";
const MUTED = "#A898BC";

/** How loud the talk is at each of its moments, from 0 to 1. */
export function loudness(moment: number): number {
  const talk = Math.abs(
    Math.sin(moment * 0.9) * Math.sin(moment * 0.23 + 1) + 0.3 * Math.sin(moment * 2.7),
  );
  return Math.min(1, 0.12 + 0.85 * talk);
}

function wave(width: number, height: number, bars: number, played: number, color: string): string {
  const step = width / bars;
  const marks = Array.from({ length: bars }, (_, index) => {
    const tall = height * loudness(index);
    return `<rect x="${at(index * step)}" y="${at((height - tall) / 2)}" width="${at(step * 0.5)}" height="${at(tall)}" rx="${at(step / 4)}" opacity="${index < played ? 1 : 0.28}"/>`;
  });
  return `<svg width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" fill="${color}">${marks.join("")}</svg>`;
}

const player = phoneScreen(
  { ...LOOK, background: "linear-gradient(#5B1E5E,#2B1140 55%,#150D22)" },
  `<div class="c" style="padding:16px 32px 0;align-items:center">
    <div class="r b" style="width:100%">${icon("ChevronDown", 28)}<span style="font-size:15px;color:#E7CFE6">Basement Radio</span>${icon("Ellipsis", 26)}</div>
    <div style="margin:30px 0 34px;box-shadow:0 30px 60px #0006;border-radius:34px">${cover("basement", 376, 34)}</div>
    <div class="r b" style="width:100%;gap:16px"><span style="${wide};font-size:24px;line-height:1.25">The man who tuned the bells</span>${icon("Heart", 28, 2, "#FF5A7E")}</div>
    <div style="margin-top:30px">${wave(376, 74, 62, 24, "#FFB25E")}</div>
    <div class="r b" style="width:100%;font-size:15px;color:${MUTED};margin-top:10px"><span>18:42</span><span>−29:08</span></div>
    <div class="r b" style="width:320px;margin-top:26px">${icon("Undo2", 30)}<div class="r m" style="width:92px;height:92px;border-radius:92px;background:#FFF6EC;color:#150D22">${icon("Pause", 38, 2, "#150D22")}</div>${icon("Redo2", 30)}</div>
    <div class="r b" style="width:100%;margin-top:32px;color:#D7C6E2;font-size:15px"><b>1.2×</b>${icon("MoonStar", 23)}${icon("Scissors", 23)}${icon("ListMusic", 23)}</div></div>`,
);

const quote = phoneScreen(
  LOOK,
  `<div class="c" style="padding:18px 30px 0"><div class="r b"><span style="${wide};font-size:25px">Cut a clip</span><span style="color:#FFB25E;font-size:17px">Done</span></div>
    <div class="c" style="margin-top:30px;gap:24px;font-size:28px;line-height:1.32">
      <span style="opacity:.3">We climbed up at night, because the town was asleep.</span>
      <span style="background:#FF5A7E;color:#fff;border-radius:16px;padding:14px 18px;margin:0 -18px">You don’t tune a bell. You persuade it.</span>
      <span style="opacity:.3">And then you wait, and you hope that nobody calls the fire brigade.</span>
      <span style="opacity:.18">They did, of course. Twice in one winter.</span></div>
    <div style="margin-top:44px;position:relative">${wave(380, 120, 56, 0, "#FFF6EC")}<div style="position:absolute;left:110px;width:150px;top:-10px;bottom:-10px;border:4px solid #FF5A7E;border-radius:16px;background:#FF5A7E33"></div></div>
    <div class="r b" style="margin-top:38px">${(["Send", "MessageCircle", "Copy", "Download"] as const).map((name) => `<div class="r m" style="width:76px;height:76px;border-radius:26px;background:#2A1D3D">${icon(name, 28)}</div>`).join("")}</div></div>`,
);

const SHOWS: readonly (readonly [Cover, string, string])[] = [
  ["moth", "Night Moth", "New: The lamp that stayed on"],
  ["salt", "Salt Letters", "34 min left"],
  ["noon", "High Noon?", "New: Duel at the bakery"],
  ["stairs", "Third Floor", "12 min left"],
  ["echo", "Echo, 3", "Season finale"],
];

const library = phoneScreen(
  LOOK,
  `<div class="c" style="padding:18px 28px 0"><span style="${wide};font-size:31px">Tonight</span>
    <div class="r" style="gap:10px;margin:20px 0 22px">${["All", "Short", "New", "Calm"].map((name, index) => `<span style="padding:9px 18px;border-radius:40px;font-size:16px;${index ? "background:#2A1D3D" : "background:#FFB25E;color:#150D22"}">${name}</span>`).join("")}</div>
    ${SHOWS.map(
      ([name, title, detail]) =>
        `<div class="r" style="gap:16px;padding:9px 0">${cover(name, 98, 20)}<div class="c g"><b style="font-size:20px">${title}</b><span style="font-size:15px;color:${MUTED};margin-top:5px">${detail}</span></div><div class="r m" style="width:44px;height:44px;border-radius:44px;background:#2A1D3D">${icon("Play", 18, 2, "#FFF6EC")}</div></div>`,
    ).join("")}</div>${tabBar(
      [
        ["Moon", "Tonight"],
        ["Search", "Find"],
        ["Library", "Shelf"],
      ],
      0,
      { accent: "#FFB25E", muted: "#8A7A9E", background: "#150D22" },
    )}`,
);

const timer = phoneScreen(
  { ...LOOK, background: "#0E0A1C" },
  `<div class="c" style="align-items:center;padding:92px 34px 0;text-align:center">
    <div style="position:relative"><svg width="340" height="340" viewBox="0 0 340 340"><circle cx="170" cy="170" r="150" fill="none" stroke="#2A1D3D" stroke-width="26"/><path d="M170 20A150 150 0 1 1 40 95" fill="none" stroke="url(#t)" stroke-width="26" stroke-linecap="round"/><linearGradient id="t"><stop stop-color="#FF5A7E"/><stop offset="1" stop-color="#FFB25E"/></linearGradient></svg>
      <div class="c m" style="position:absolute;inset:0"><span style="${wide};font-size:66px">12</span><span style="font-size:18px;color:${MUTED}">minutes to go</span></div></div>
    <span style="${wide};font-size:25px;line-height:1.35;margin-top:52px">Quieter every minute</span>
    <span style="font-size:18px;line-height:1.45;color:${MUTED};margin-top:16px">Tomorrow we start again at the last line you were awake for.</span>
    <div class="r m" style="height:66px;width:100%;border-radius:66px;background:#FFF6EC;color:#150D22;font-size:19px;margin-top:50px">Good night</div></div>`,
);

/** Single covers, to lay about. */
const loose = Object.fromEntries(
  (["noon", "salt", "moth"] as const).map((name) => [
    `cover-${name}`,
    freePicture(
      200,
      200,
      3,
      `<svg width="200" height="200" viewBox="0 0 200 200">${COVERS[name]}</svg>`,
    ),
  ]),
);

export const pictures = {
  player,
  quote,
  library,
  timer,
  ...loose,
};
