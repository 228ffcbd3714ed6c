/** "Stack", a habit tracker: every good day adds a block. */
import {
  androidScreen,
  icon,
  phoneScreen,
  tabBar,
  tabletScreen,
  type Picture,
} from "../../kit/screens.ts";
import { block, COLORS } from "./tiles.ts";

/**
 * Screens that differ spread this and override a single value, as friends does with its mint
 * background.
 */
const LOOK = { background: COLORS.cream, ink: COLORS.ink, font: "Outfit Regular" };
/**
 * Goes inside style attributes in double quotes, hence the single quotes around the font's name.
 */
const spartan = "font-family:'League Spartan ExtraBold'";

/**
 * The chosen tab counts from 0. A screen with another background has to pass it here too, or the
 * bar stands out as a strip of cream.
 */
const tabs = (chosen: number, background: string = COLORS.cream, muted = "#A79F93") =>
  tabBar(
    [
      ["Blocks", "Today"],
      ["LayoutGrid", "Wall"],
      ["Users", "Friends"],
    ],
    chosen,
    { accent: COLORS.cobalt, muted, background },
  );

/**
 * An open habit gets a dashed square of the same 100 pixels as a block, so that the names stay in
 * line.
 */
const habit = (index: number, name: string, note: string, done: boolean) =>
  `<div class="r" style="gap:16px;height:106px;border-radius:0;border:3px solid ${COLORS.ink};background:${done ? "#fff" : "transparent"}">${done ? block(index, 100) : `<div class="r m" style="width:100px;height:100px;border-inline-end:3px dashed ${COLORS.ink}">${icon("Plus", 34, 2.5)}</div>`}<div class="c g"><span style="${spartan};font-size:25px;line-height:1">${name}</span><span style="font-size:16px;opacity:.65;margin-top:6px">${note}</span></div></div>`;

/**
 * The headline is plain text: it has to agree with the three habits marked true and the two marked
 * false.
 */
const todayList = `<div class="c" style="padding:16px 26px;gap:12px"><span style="${spartan};font-size:58px;line-height:.86;letter-spacing:-2px;margin-bottom:16px">Three down,<br/>two to go</span>
  ${habit(1, "Walk somewhere", "The long way counts", true)}${habit(5, "Call someone", "Not a text. A call.", true)}${habit(12, "Ten pages", "Any book, any order", true)}${habit(3, "Water the basil", "It’s looking at you", false)}${habit(4, "Bed by eleven", "We’ll see", false)}</div>`;

/**
 * Each block moves the index on by 4, and each row by 1 more. Without that extra step a grid of
 * nine columns would move on by 36 from row to row, a multiple of the nine colour pairs, and every
 * column would show a single pair from top to bottom.
 */
const grid = (columns: number, count: number, side: number, from = 0) =>
  `<div style="display:grid;grid-template-columns:repeat(${columns},${side}px)">${Array.from({ length: count }, (_, index) => block(index * 4 + from + Math.floor(index / columns), side)).join("")}</div>`;

/**
 * Two blocks fewer than the grid holds leave the gaps that the text below speaks of: 6 columns by
 * 9 rows show 52 blocks. The 6 added to the width makes room for the border of 3 pixels on both
 * sides.
 */
const wallOf = (columns: number, side: number, rows: number) =>
  `<div class="c" style="padding:16px 26px"><div class="r b"><span style="${spartan};font-size:44px;letter-spacing:-1.5px">October</span><span style="font-size:18px">${columns * rows - 2} blocks</span></div>
   <div style="margin:16px 0 22px;border:3px solid ${COLORS.ink};width:${columns * side + 6}px">${grid(columns, columns * rows - 2, side)}</div>
   <span style="font-size:19px;line-height:1.4">Two gaps. You had a cold.<br/>The wall is still standing.</span></div>`;

/**
 * Twelve blocks in six columns make two rows. The number in from shifts the pattern, so that each
 * friend has a different wall.
 */
const friend = (name: string, note: string, from: number) =>
  `<div class="c" style="gap:10px"><div class="r b" style="font-size:17px"><b style="font-size:20px">${name}</b><span style="opacity:.65">${note}</span></div>${grid(6, 12, 64, from)}</div>`;

/**
 * The keys are what the sheets in the design name. The tablet screens enlarge the phone's markup
 * by zoom and leave out the tab bar.
 */
export const pictures: Readonly<Record<string, Picture>> = {
  today: phoneScreen(LOOK, todayList + tabs(0)),
  wall: phoneScreen(LOOK, wallOf(6, 63.5, 9) + tabs(1)),
  friends: phoneScreen(
    { ...LOOK, background: COLORS.mint },
    `<div class="c" style="padding:16px 28px;gap:26px"><span style="${spartan};font-size:58px;line-height:.86;letter-spacing:-2px">Nobody is winning</span>${friend("Mika", "learns the banjo", 3)}${friend("Dad", "stretches, loudly", 17)}${friend("You", "calls Dad", 29)}</div>${tabs(2, COLORS.mint, "#3F7F66")}`,
  ),
  "tablet-wall": tabletScreen(
    { ...LOOK, scale: 1.4 },
    `<div style="zoom:1.6;padding:0 14px">${wallOf(9, 61, 9)}</div>`,
  ),
  "tablet-today": tabletScreen(
    { ...LOOK, scale: 1.4 },
    `<div style="zoom:1.6;padding:4px 50px">${todayList}</div>`,
  ),
  "android-today": androidScreen(LOOK, `<div style="zoom:.94">${todayList}</div>${tabs(0)}`),
  "android-wall": androidScreen(LOOK, wallOf(6, 59, 9) + tabs(1)),
};
