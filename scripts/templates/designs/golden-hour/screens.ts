/** "Afterglow", a photo editor that knows one trick. */
import { freePicture, icon, phoneScreen } from "../../kit/screens.ts";

import { photo, type Photo } from "./photos.ts";

const LOOK = { background: "#17101F", ink: "#FFF4E6", font: "Bricolage Grotesque Medium" };
/**
 * Has no semicolon at its end: the styles that use it add their own.
 */
const bold = "font-family:'Bricolage Grotesque ExtraBold'";
const AMBER = "#FFB066";
const MUTED = "#A394B0";

const bar = (title: string) =>
  `<div class="r b" style="height:60px;padding:0 24px;font-size:18px">${icon("ChevronLeft", 26)}<span>${title}</span><span style="color:${AMBER}">Save</span></div>`;

/**
 * Value is a percentage from 0 to 100 that both places the knob and is printed beside the track.
 * The knob is 30 wide, so taking off 15 puts its centre, not its left edge, at 78% for a value of
 * 78. The top of -10 centres it on a track 10 high.
 */
function slider(name: string, value: number, from: string, to: string): string {
  return `<div class="r" style="gap:16px;height:62px"><span style="width:86px;font-size:17px">${name}</span><div class="g" style="position:relative;height:10px;border-radius:10px;background:linear-gradient(90deg,${from},${to})"><i style="position:absolute;left:calc(${value}% - 15px);top:-10px;width:30px;height:30px;border-radius:30px;background:#FFF4E6;box-shadow:0 4px 12px #0008"></i></div><span style="width:34px;text-align:right;font-size:17px;color:${MUTED}">${value}</span></div>`;
}

/**
 * The icons inherit the muted colour from their row. Index 0 counts as false, so the first icon
 * alone gets the amber one and looks chosen.
 */
const edit = phoneScreen(
  LOOK,
  `${bar("Ferry, Tuesday")}${photo("bay", 440, 520)}
  <div class="c" style="padding:20px 26px 0">${slider("Hour", 78, "#4A6FB5", "#FF8A4D")}${slider("Warmth", 64, "#7AA7E8", "#FFC36B")}${slider("Haze", 36, "#2A2036", "#F3D9E0")}
    <div class="r b" style="margin-top:18px;color:${MUTED}">${(["SunMedium", "Palette", "Crop", "Eraser", "Stamp"] as const).map((name, index) => `<span style="${index ? "" : `color:${AMBER}`}">${icon(name, 29, 1.8)}</span>`).join("")}</div></div>`,
);

/**
 * Photo, title and time. The second entry is the chosen one: its index is fixed in the outline
 * below and its time is repeated in the button, so a new order or time must be carried to both.
 */
const PRESETS: readonly (readonly [Photo, string, string])[] = [
  ["dunes", "Lisboa", "19:40"],
  ["lake", "Last swim", "20:15"],
  ["town", "Home late", "21:05"],
  ["alps", "Cold hands", "16:50"],
];

/**
 * The photos are 187 wide because 440 less two paddings of 26 and a gap of 14 leaves 374 for two
 * columns. The negative offset draws the outline inside the tile, clear of the gap. The dark fade
 * begins at 150, halfway down the photo, so that the time and title stay readable on it.
 */
const hours = phoneScreen(
  LOOK,
  `<div class="c" style="padding:14px 26px 0"><span style="${bold};font-size:50px;line-height:.95;letter-spacing:-1.5px">What time should it be?</span>
    <div style="display:grid;grid-template-columns:1fr 1fr;gap:14px;margin-top:26px">${PRESETS.map(
      ([name, title, time], index) =>
        `<div style="position:relative;border-radius:28px;overflow:hidden;${index === 1 ? `outline:5px solid ${AMBER};outline-offset:-5px` : ""}">${photo(name, 187, 300)}<i style="position:absolute;inset:150px 0 0;background:linear-gradient(#1A0C2400,#1A0C24D9)"></i><div class="c" style="position:absolute;left:18px;bottom:16px"><span style="${bold};font-size:31px;line-height:1">${time}</span><span style="font-size:16px">${title}</span></div></div>`,
    ).join("")}</div>
    <div class="r m" style="height:68px;border-radius:68px;background:${AMBER};color:#17101F;font-size:20px;margin-top:24px;gap:10px">${icon("WandSparkles", 24)}Make it 20:15</div></div>`,
);

/** Prints with the white border of a photo lab. */
const prints = Object.fromEntries(
  (["dunes", "lake", "town", "alps"] as const).map((name) => [
    `print-${name}`,
    freePicture(300, 360, 2, photo(name, 300, 360)),
  ]),
);

/**
 * The print keys are put together at run time, so the compiler knows them as plain strings. A
 * print that the design asks for must be in the list above, under the same name.
 */
export const pictures = { edit, hours, ...prints };
