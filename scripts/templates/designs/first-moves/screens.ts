/** "Rookie", a chess club for people who lose a lot. */
import { androidScreen, icon, phoneScreen, tabletScreen, type Picture } from "../../kit/screens.ts";

import { piece, type Piece } from "./pieces.ts";

export const RED = "#E5432D";
export const CREAM = "#FFF0DA";
export const INK = "#1C1726";
export const GOLD = "#FFB92E";
const LOOK = { background: CREAM, ink: INK, font: "Gabarito Medium" };
const fat = "font-family:'Abril Fatface Regular';font-weight:400";

const LETTERS: Readonly<Record<string, Piece>> = {
  p: "pawn",
  r: "rook",
  n: "knight",
  b: "bishop",
  q: "queen",
  k: "king",
};

/** A position as players write it down, the eighth rank first; capitals are the cream pieces. */
function board(size: number, position: string, marked: readonly number[] = []): string {
  const side = size / 8;
  const cells = position.replace(/\d/g, (count) => " ".repeat(Number(count))).replaceAll("/", "");
  const squares = Array.from({ length: 64 }, (_, index) => {
    const [x, y] = [index % 8, Math.floor(index / 8)];
    const fill = marked.includes(index) ? GOLD : (x + y) % 2 ? "#D96A52" : "#F8D9BC";
    const letter = cells[index] ?? " ";
    const name = LETTERS[letter.toLowerCase()];
    const isCream = letter !== letter.toLowerCase();
    const man = name
      ? `<g transform="translate(${x * side + side * 0.21} ${y * side + side * 0.05}) scale(${(side * 0.9) / 320})">${piece(name, isCream ? "#FFFDF8" : INK, isCream ? INK : "#FFFDF8")}</g>`
      : "";
    return `<rect x="${x * side}" y="${y * side}" width="${side + 0.5}" height="${side + 0.5}" fill="${fill}"/>${man}`;
  });
  return `<svg width="${size}" height="${size}" viewBox="0 0 ${size} ${size}" style="border-radius:${size / 22}px">${squares.join("")}</svg>`;
}

const face = (name: Piece, ground: string, size = 52) =>
  `<svg width="${size}" height="${size}" viewBox="20 20 160 160" style="border-radius:${size}px;background:${ground}">${piece(name, INK, CREAM)}</svg>`;

function player(name: Piece, who: string, time: string, ground: string): string {
  return `<div class="r" style="gap:14px">${face(name, ground)}<b class="g" style="font-size:20px">${who}</b><span style="font-size:24px;background:#fff;border-radius:14px;padding:8px 15px">${time}</span></div>`;
}

function gameOf(side: number): string {
  return `<div class="c" style="padding:18px 20px 0;gap:25px">
    ${player("queen", "Grandma", "8:02", GOLD)}
    ${board(side, "r1bqk2r/ppp2ppp/2n2n2/3pp3/1bB1P3/2N2N2/PPPP1PPP/R1BQ1RK1", [36, 27])}
    ${player("pawn", "You", "3:41", "#F6B7A8")}
    <div class="c" style="background:${RED};color:${CREAM};border-radius:28px;padding:28px 28px;margin-top:4px"><span style="${fat};font-size:36px;line-height:1.08">She wants you to take that pawn.</span><span class="r" style="gap:8px;font-size:19px;margin-top:18px">${icon("Lightbulb", 21)}Show me why</span></div></div>`;
}

function lessonOf(side: number): string {
  return `<div class="c" style="padding:14px 24px 0">
    <div class="r b" style="font-size:18px"><span>Mistake 12 of your 40</span>${icon("X", 26)}</div>
    <span style="${fat};font-size:45px;line-height:1.04;margin:18px 0 24px">The queen came out too early.</span>
    ${board(side, "rnb1kbnr/pppp1ppp/8/4p3/4P2q/8/PPPP1PPP/RNBQKBNR", [39, 3])}
    <div class="c" style="gap:12px;margin-top:24px">${[
      "Chase her with a knight",
      "Ignore her politely",
      "Panic",
    ]
      .map(
        (answer, index) =>
          `<div class="r b" style="height:66px;padding:0 22px;border-radius:22px;font-size:20px;background:${index ? "#fff" : GOLD}">${answer}${index ? "" : icon("Check", 24, 3)}</div>`,
      )
      .join("")}</div></div>`;
}

function clubOf(): string {
  const members = [
    ["king", "Olaf", "Lost 31 games. Still here.", GOLD],
    ["knight", "Priya", "Only moves the horse", "#9FD8C4"],
    ["bishop", "Father Tom", "Plays diagonally", "#F6B7A8"],
    ["rook", "Inês", "Undefeated since lunch", "#B9C7F5"],
  ] as const;
  return `<div class="c" style="padding:16px 26px 0"><span style="${fat};font-size:50px;line-height:1">The back room</span>
    <span style="font-size:19px;margin:12px 0 24px;opacity:.75">Tuesdays at eight. Bring biscuits.</span>
    ${members
      .map(
        ([name, who, says, ground]) =>
          `<div class="r" style="gap:16px;padding:21px 16px;border-radius:26px;background:#fff;margin-bottom:12px">${face(name, ground, 76)}<div class="c g"><b style="font-size:22px">${who}</b><span style="font-size:16px;opacity:.65;margin-top:3px">${says}</span></div><div class="r m" style="width:46px;height:46px;border-radius:46px;background:${INK};color:${CREAM}">${icon("Swords", 22)}</div></div>`,
      )
      .join("")}
    <div class="r m" style="height:72px;border-radius:26px;background:${RED};color:${CREAM};font-size:21px;gap:12px;margin-top:6px">${icon("Plus", 24, 3)}Take a seat</div></div>`;
}

const big = (content: string) => `<div style="zoom:1.55;padding:6px 84px 0">${content}</div>`;

export const pictures: Readonly<Record<string, Picture>> = {
  game: phoneScreen(LOOK, gameOf(400)),
  lesson: phoneScreen(LOOK, lessonOf(392)),
  club: phoneScreen(LOOK, clubOf()),
  "tablet-game": tabletScreen({ ...LOOK, scale: 1.4 }, big(gameOf(458))),
  "tablet-lesson": tabletScreen(
    { ...LOOK, scale: 1.4 },
    big(`<div style="zoom:.9">${lessonOf(505)}</div>`),
  ),
  "android-game": androidScreen(LOOK, gameOf(372)),
  "android-lesson": androidScreen(LOOK, lessonOf(364)),
  "android-club": androidScreen(LOOK, `<div style="zoom:.94">${clubOf()}</div>`),
};
