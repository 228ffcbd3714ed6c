/** "Rundown", a running tracker that is used after dark. */
import { cityMap } from "../../kit/cityMap.ts";
import { curve, plot, polyline, type XY } from "../../kit/paths.ts";
import { freePicture, icon, phoneScreen, tabBar } from "../../kit/screens.ts";

export const LIME = "#D4FF3F";
/**
 * The same dark background is written out again in the fade over the live map, in the map's marks
 * and, with some transparency, in the tab bar. Change them together, or edges will show.
 */
const LOOK = { background: "#0B0D0C", ink: "#F3F6F0" };
const MAP = {
  land: "#121614",
  street: "#1F2623",
  avenue: "#2A332F",
  water: "#0D2026",
  park: "#15231B",
};
/**
 * Goes inside style attributes that use double quotes, hence the single quotes around the font
 * name. There is no closing semicolon, so callers add one.
 */
const condensed = "font-family:'Barlow Condensed SemiBold'";
const poster = "font-family:'Barlow Condensed ExtraBold Italic'";

/**
 * Points in the pixels of the 440 by 500 map on the live screen. The lowest is at y 420, which
 * keeps the run above the text that begins at 478.
 */
const ROUTE: readonly XY[] = [
  [70, 330],
  [110, 250],
  [190, 235],
  [230, 160],
  [318, 150],
  [372, 205],
  [350, 290],
  [270, 330],
  [245, 402],
  [160, 420],
  [96, 392],
];

/**
 * The chosen tab is counted from zero: the plan passes 0, the routes 1 and the splits 3.
 */
const tabs = (chosen: number) =>
  tabBar(
    [
      ["House", "Today"],
      ["Map", "Routes"],
      ["Play", "Run"],
      ["ChartNoAxesColumn", "Form"],
    ],
    chosen,
    { accent: LIME, muted: "#76807A", background: "#0B0D0CF2" },
  );

/**
 * Draws the route over a city map, first as a wide faint stroke for the glow and then as a thin
 * solid one. The view box equals the pixel size, so route points are plain pixels from the panel's
 * top left corner and must be chosen for the given width and height.
 */
function mapPanel(width: number, height: number, route: readonly XY[], seed: number): string {
  // The route needs at least one point. With an empty one both values are undefined, and reading
  // their coordinates below would throw.
  const [start, end] = [route[0]!, route.at(-1)!];
  return `<svg width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
    ${cityMap(width, height, MAP, { seed })}
    <path d="${curve(route)}" fill="none" stroke="${LIME}" stroke-opacity=".18" stroke-width="18" stroke-linecap="round"/>
    <path d="${curve(route)}" fill="none" stroke="${LIME}" stroke-width="5.5" stroke-linecap="round"/>
    <circle cx="${start[0]}" cy="${start[1]}" r="8" fill="#0B0D0C" stroke="#fff" stroke-width="4"/>
    <circle cx="${end[0]}" cy="${end[1]}" r="22" fill="${LIME}" fill-opacity=".25"/>
    <circle cx="${end[0]}" cy="${end[1]}" r="10" fill="${LIME}" stroke="#0B0D0C" stroke-width="3"/>
  </svg>`;
}

const figure = (value: string, label: string, size = 44) =>
  `<div class="c g"><span style="${condensed};font-size:${size}px;line-height:1">${value}</span>
   <span style="font-size:13px;color:#8A948E;margin-top:5px">${label}</span></div>`;

/**
 * The fade starts at 330 and is 170 high, so it ends exactly at the map's lower edge of 500, and
 * the text overlaps its last 22 pixels. The figures agree with one another: 41:06 over 8.42 km is
 * a pace of 4:52.
 */
const live = phoneScreen(
  LOOK,
  `<div style="position:absolute;inset:0">${mapPanel(440, 500, ROUTE, 12)}</div>
  <div style="position:absolute;left:0;right:0;top:330px;height:170px;background:linear-gradient(#0B0D0C00,#0B0D0C)"></div>
  <div class="c" style="position:absolute;left:0;right:0;bottom:0;top:478px;padding:0 30px">
    <div class="r" style="gap:8px;font-size:14px;color:${LIME}"><i style="width:9px;height:9px;border-radius:9px;background:${LIME}"></i>Running, harbour loop</div>
    <div class="r" style="align-items:baseline;gap:12px;margin-top:4px"><span style="${poster};font-size:146px;line-height:1;letter-spacing:-3px">8.42</span><span style="${condensed};font-size:34px;color:#8A948E">km</span></div>
    <div class="r" style="margin-top:14px;gap:14px">${figure("4:52", "Pace /km")}${figure("41:06", "Time")}${figure("156", "Heart")}</div>
    <div class="r" style="margin-top:44px;justify-content:center;gap:30px">
      <div class="r m" style="width:64px;height:64px;border-radius:64px;background:#1B211E">${icon("Headphones", 26)}</div>
      <div class="r m" style="width:104px;height:104px;border-radius:104px;background:${LIME};color:#0B0D0C">${icon("Pause", 44, 2.5, "#0B0D0C")}</div>
      <div class="r m" style="width:64px;height:64px;border-radius:64px;background:#1B211E">${icon("Lock", 26)}</div>
    </div>
  </div>`,
);

/**
 * Decimal minutes per kilometre, not minutes and seconds: 4.52 means 4:31.
 */
const PACES = [5.1, 4.98, 4.93, 4.88, 4.95, 4.82, 4.79, 4.86, 4.7, 4.52];

function splitsOf(): string {
  // Turns the fraction into seconds and pads it to two digits. For 5.1 the fraction gives 6
  // seconds and the result is 5:06; without the padding it would read 5:6.
  const seconds = (pace: number) =>
    `${Math.floor(pace)}:${String(Math.round((pace % 1) * 60)).padStart(2, "0")}`;
  // Faster kilometres get longer bars: 5.1 gives (6.1 - 5.1) * 62 = 62 %, and 4.52 gives 98 %.
  // Paces have to stay between about 4.49 and 6.1, as the width would otherwise pass 100 % or turn
  // negative. Index 9 is the last kilometre, the one that the headline is about.
  const rows = PACES.map(
    (pace, index) => `<div class="r" style="height:42px;gap:14px;font-size:16px">
      <span style="width:22px;color:#8A948E;${condensed};font-size:19px">${index + 1}</span>
      <div class="g" style="height:22px;border-radius:5px;background:#171C19"><div style="height:22px;border-radius:5px;width:${Math.round((6.1 - pace) * 62)}%;background:${index === 9 ? LIME : "#4C5A45"}"></div></div>
      <span style="${condensed};font-size:22px;width:46px;text-align:right">${seconds(pace)}</span></div>`,
  );
  // Low and high enclose the values, which run from 142 to 171, so that the line stays within its
  // 80 pixels.
  const line = plot([142, 149, 151, 155, 154, 158, 160, 159, 164, 171], {
    width: 380,
    height: 80,
    low: 135,
    high: 175,
  });
  // The filled area reuses the curve and closes it along y 86. The view box runs from -6 to 86,
  // which leaves 6 pixels above and below the plot so that the thick line is not cut off. The 380
  // in the path must match the width given to plot.
  return `<div class="c" style="padding:14px 30px">
    <span style="font-size:15px;color:#8A948E">Thursday, 22:14</span>
    <span style="${poster};font-size:58px;line-height:1.05;text-transform:uppercase">Last one, best one</span>
    <div class="r" style="margin:20px 0 16px">${figure("10.0", "km")}${figure("48:17", "Time")}${figure("4:50", "/km")}</div>
    ${rows.join("")}
    <div style="margin-top:16px;font-size:14px;color:#8A948E">Heart rate</div>
    <svg width="380" height="92" viewBox="0 -6 380 92" style="margin-top:8px"><path d="${curve(line)}L380 86L0 86Z" fill="#FF6A3D" opacity=".16"/><path d="${curve(line)}" fill="none" stroke="#FF6A3D" stroke-width="4" stroke-linecap="round"/></svg>
  </div>${tabs(3)}`;
}

const splits = phoneScreen(LOOK, splitsOf());

function planOf(): string {
  // The state picks the look of a row. The distances are plain text and add up to the 43 km in the
  // heading, which is typed in separately: 7 + 6 + 10 + 2 + 18.
  const days: readonly (readonly [string, string, string, "done" | "today" | "next"])[] = [
    ["Mon", "Rest. Really.", "", "done"],
    ["Tue", "8 × 400 m", "7 km", "done"],
    ["Wed", "Slow enough to talk", "6 km", "done"],
    ["Thu", "Ten under the lamps", "10 km", "today"],
    ["Fri", "Stairs, ten minutes", "2 km", "next"],
    ["Sat", "Sleep in", "", "next"],
    ["Sun", "The long one", "18 km", "next"],
  ];
  // Today's row is lime with dark text, a done one is greyed and gets a check mark, and the others
  // keep the normal ink.
  const rows = days.map(
    ([
      day,
      what,
      far,
      state,
    ]) => `<div class="r" style="gap:16px;height:74px;padding:0 18px;border-radius:18px;${state === "today" ? `background:${LIME};color:#0B0D0C` : `background:#151A17;${state === "done" ? "color:#7C867F" : ""}`}">
      <span style="${condensed};font-size:22px;width:38px">${day}</span><span class="g" style="font-size:17px;font-weight:550">${what}</span>
      <span style="${condensed};font-size:22px">${far}</span>${state === "done" ? icon("Check", 20, 2.5) : ""}</div>`,
  );
  return `<div class="c" style="padding:14px 24px;gap:9px">
    <div class="r b" style="padding:0 6px"><span style="${poster};font-size:54px;text-transform:uppercase">Week 6</span><span style="color:#8A948E">43 km</span></div>
    ${rows.join("")}
    <div class="r" style="margin-top:12px;gap:14px;padding:0 6px;color:#8A948E;font-size:15px">${icon("Moon", 22)}<span>Half marathon in 38 days</span></div>
  </div>${tabs(0)}`;
}

const plan = phoneScreen(LOOK, planOf());

function routesOf(): string {
  // Makes a wobbly ring of nine points around the middle of a 392 by 190 card map. The same seed
  // gives the same ring each time, so the pictures don't change between runs.
  const loop = (seed: number): XY[] =>
    Array.from({ length: 9 }, (_, index) => {
      // Dividing by 8.6 rather than 8 leaves the ring open: the last point is at 8 / 8.6 of a
      // turn, about 335 degrees. At a full turn the end mark would cover the start mark.
      const angle = (index / 8.6) * 2 * Math.PI;
      // Swings between 36 and 80. At index 0 the sine is 0 whatever the seed, so each loop starts
      // with radius 58.
      const radius = 58 + 22 * Math.sin(index * seed * 1.7);
      // Stretched 2.1 times sideways to suit the wide card. With the largest radius x stays within
      // 22 to 358 and y within 16 to 176, inside the panel.
      return [190 + 2.1 * radius * Math.cos(angle), 96 + radius * Math.sin(angle)];
    });
  // One seed shapes both the loop and the streets beneath it. The map's 392 pixels are the 440 of
  // the full-width live map less 24 of padding on either side.
  const card = (name: string, detail: string, seed: number) =>
    `<div style="border-radius:24px;overflow:hidden;background:#151A17">${mapPanel(392, 190, loop(seed), seed)}
     <div class="r b" style="padding:14px 20px 17px"><div class="c"><b style="font-size:19px">${name}</b><span style="color:#8A948E;font-size:14px;margin-top:3px">${detail}</span></div>
     <div class="r m" style="width:44px;height:44px;border-radius:44px;background:#232A26;color:${LIME}">${icon("ArrowUpRight", 22, 2.5)}</div></div></div>`;
  // The 212 lamps of the first card are quoted in the last headline of design.ts, so the two have
  // to change together.
  return `<div class="c" style="padding:12px 24px;gap:16px">
    <span style="${poster};font-size:54px;text-transform:uppercase;line-height:1">Lit all the way</span>
    ${card("Old harbour", "8 km, flat, 212 lamps", 3)}
    ${card("Museum mile", "5 km, two hills", 5)}
    ${card("Canal and back", "12 km, quiet after nine", 8)}
  </div>${tabs(1)}`;
}

const routes = phoneScreen(LOOK, routesOf());

/**
 * Shows the same moment as the live screen: 8.42 km lies within the ninth kilometre. The graph's
 * 181 pixels are the width of 229 less 24 of padding on each side. Its values peak at 9, under the
 * limit of 10.
 */
const watch = freePicture(
  229,
  276,
  2,
  `<main style="background:#000;color:#fff;padding:38px 24px 0">
    <div class="r b" style="font-size:13px;color:${LIME};font-weight:600"><span>km 9</span><span>10:09</span></div>
    <span style="${poster};font-size:92px;line-height:.98;letter-spacing:-2px;color:${LIME}">4:42</span>
    <div class="r" style="gap:18px;margin-top:4px"><span style="${condensed};font-size:35px">8.42</span><span class="r" style="${condensed};font-size:35px;gap:6px">164<span style="color:#FF6A3D">${icon("Heart", 18, 2, "#FF6A3D")}</span></span></div>
    <svg width="181" height="38" viewBox="0 0 181 38" style="margin-top:8px"><path d="${polyline(plot([2, 4, 3, 6, 5, 7, 6, 8, 9], { width: 181, height: 34, high: 10 }))}" fill="none" stroke="#FF6A3D" stroke-width="3.5" stroke-linejoin="round"/></svg>
  </main>`,
);

/**
 * These keys are the names by which design.ts places the pictures in devices.
 */
export const pictures = { live, splits, plan, routes, watch };
