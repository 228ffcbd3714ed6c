/** "Ebb", a meditation app with little on its screens. */
import { landscapePicture, type Landscape } from "../../kit/landscape.ts";
import { icon, phoneScreen, tabBar, tabletScreen, type Picture } from "../../kit/screens.ts";

const PAPER = { background: "#FBF8F2", ink: "#2B2723", font: "Instrument Sans Medium" };
const NIGHT = { background: "#1B2136", ink: "#F2EDE2", font: "Instrument Sans Medium" };
const serif = "font-family:'Instrument Serif Regular';font-weight:400";
const italic = "font-family:'Instrument Serif Italic';font-weight:400";

const DAWN: Landscape = {
  sky: ["#F6D9C2", "#FBEBD6"],
  ridges: ["#EDBE9E", "#DE9C7B", "#B9705A"],
  sun: { x: 0.7, y: 0.34, size: 0.07, color: "#FFF6E4" },
  rough: 0.12,
  seed: 4,
};
const DUSK: Landscape = {
  sky: ["#232B49", "#5C5A82", "#C98F8C"],
  ridges: ["#6F6488", "#453F66", "#262A47"],
  sun: { x: 0.3, y: 0.26, size: 0.05, color: "#FBEBD6" },
  rough: 0.15,
  stars: true,
  seed: 9,
};
const SEA: Landscape = {
  sky: ["#D8E4E4", "#F3EFE2"],
  ridges: ["#B7CCCB", "#93B0B1"],
  water: { from: 0.66, colors: ["#A9C3C4", "#7FA0A4"] },
  sun: { x: 0.5, y: 0.3, size: 0.05, color: "#FFFDF4" },
  rough: 0.15,
  seed: 6,
};

function tabs(chosen: number): string {
  return tabBar(
    [
      ["Sunrise", "Sit"],
      ["Moon", "Sleep"],
      ["CalendarDays", "Days"],
    ],
    chosen,
    { accent: "#2B2723", muted: "#ADA497", background: "#FBF8F2" },
  );
}

function breathingRings(size: number): string {
  const rings = [1, 0.85, 0.7, 0.55].map(
    (part, index) =>
      `<circle cx="200" cy="200" r="${part * 198}" fill="#E98B5A" opacity="${[0.1, 0.14, 0.22, 0.9][index]}"/>`,
  );
  return `<svg width="${size}" height="${size}" viewBox="0 0 400 400">${rings.join("")}</svg>`;
}

const breathe = phoneScreen(
  PAPER,
  `<div class="c" style="align-items:center;padding-top:52px">
    <span style="font-size:15px;color:#8F877C">Before the news</span>
    <div style="position:relative;margin-top:92px">${breathingRings(380)}
      <div class="c m" style="position:absolute;inset:0;color:#fff"><span style="${serif};font-size:44px;line-height:1.05;text-align:center">Breathe in</span><span style="font-size:17px;margin-top:6px">4</span></div></div>
    <span style="${serif};font-size:52px;margin-top:74px">6:40</span>
    <div style="width:230px;height:3px;border-radius:3px;background:#E7DFD2;margin-top:22px"><div style="width:34%;height:3px;background:#2B2723"></div></div>
    <div class="r m" style="width:72px;height:72px;border-radius:72px;border:1.5px solid #D9CFC0;margin-top:44px">${icon("Pause", 26, 1.6)}</div>
  </div>`,
);

function listing(pictureWidth: number): string {
  const session = (name: string, detail: string, view: Landscape) =>
    `<div class="r" style="gap:18px;padding:15px 0;border-top:1px solid #EAE3D7">${landscapePicture(76, 76, view, "border-radius:38px")}
     <div class="c g"><span style="${serif};font-size:26px;line-height:1.1">${name}</span><span style="color:#8F877C;font-size:14px;margin-top:4px">${detail}</span></div>${icon("ChevronRight", 20, 1.5)}</div>`;
  return `<span style="color:#8F877C;font-size:15px">Wednesday</span>
    <span style="${serif};font-size:46px;line-height:1.05;margin:6px 0 24px">Where shall we sit today?</span>
    <div style="position:relative;border-radius:28px;overflow:hidden;color:#fff;margin-bottom:18px">${landscapePicture(pictureWidth, 268, DAWN)}
      <div style="position:absolute;inset:110px 0 0;background:linear-gradient(#8A453600,#8A4536CC)"></div>
      <div class="r b" style="position:absolute;left:24px;right:22px;bottom:20px"><div class="c"><span style="${serif};font-size:31px;line-height:1.05">The warm dune</span><span style="font-size:14px;margin-top:4px">10 minutes, no voice</span></div>
      <div class="r m" style="width:52px;height:52px;border-radius:52px;background:#fff;color:#B9705A">${icon("Play", 20, 2, "#B9705A")}</div></div></div>
    ${session("Low tide", "Let the water do it, 8 min", SEA)}
    ${session("Last light", "For evenings, 15 min", DUSK)}
    ${session("One kind thing", "Think of someone, 5 min", DAWN)}`;
}

const today = phoneScreen(
  PAPER,
  `<div class="c" style="padding:18px 30px">${listing(380)}</div>${tabs(0)}`,
);

function trackOf(width: number): string {
  const bars = Array.from({ length: 44 }, (_, index) => {
    const tall = 10 + 30 * Math.abs(Math.sin(index * 0.55) * Math.cos(index * 0.21));
    return `<rect x="${index * 8}" y="${(44 - tall) / 2}" width="3" height="${tall.toFixed(1)}" rx="1.5" opacity="${index < 17 ? 1 : 0.3}"/>`;
  });
  return `<span style="${serif};font-size:45px;line-height:1.08;text-align:center">The slow train north</span>
    <span style="color:#A9AAC0;font-size:16px;margin-top:10px">A story that forgets its ending</span>
    <svg width="${width}" height="52" viewBox="0 0 348 44" fill="#F2EDE2" style="margin-top:40px">${bars.join("")}</svg>
    <div class="r b" style="width:${width}px;color:#A9AAC0;font-size:14px;margin-top:8px"><span>16:20</span><span>42:00</span></div>
    <div class="r" style="gap:44px;margin-top:26px">${icon("RotateCcw", 28, 1.5)}<div class="r m" style="width:78px;height:78px;border-radius:78px;background:#F2EDE2;color:#1B2136">${icon("Pause", 28, 1.8, "#1B2136")}</div>${icon("MoonStar", 28, 1.5)}</div>`;
}

const sleep = phoneScreen(
  NIGHT,
  `<div style="position:absolute;left:0;top:0">${landscapePicture(440, 520, DUSK)}</div>
    <div style="position:absolute;left:0;right:0;top:360px;height:165px;background:linear-gradient(#1B213600,#1B2136)"></div>
    <div class="c" style="position:absolute;left:32px;right:32px;top:520px;align-items:center">${trackOf(348)}</div>`,
);

function weeksOf(): string {
  const dots = Array.from({ length: 35 }, (_, day) => {
    const minutes = [0, 10, 8, 0, 15, 12, 5, 10, 10, 0, 8, 18, 5, 12][(day * 5) % 14]!;
    const size = 9 + minutes * 1.9;
    return `<div class="r m" style="height:84px"><i style="width:${size}px;height:${size}px;border-radius:50px;background:${minutes ? "#E98B5A" : "#DDD4C6"};opacity:${minutes ? 0.45 + minutes / 33 : 1}"></i></div>`;
  });
  return `<span style="color:#8F877C;font-size:15px">October</span>
    <span style="${serif};font-size:46px;line-height:1.05;margin:6px 0 30px">Some days you sat. Some days you didn’t.</span>
    <div style="display:grid;grid-template-columns:repeat(7,1fr)">${dots.join("")}</div>
    <div class="r b" style="border-top:1px solid #EAE3D7;margin-top:30px;padding-top:24px"><span style="${italic};font-size:27px">Both are fine.</span><span style="color:#8F877C">4 h 12</span></div>`;
}

const weeks = phoneScreen(
  PAPER,
  `<div class="c" style="padding:18px 32px">${weeksOf()}</div>${tabs(2)}`,
);

const tabletToday = tabletScreen(
  PAPER,
  `<div class="c" style="zoom:1.4;padding:44px 76px">${listing(585)}</div>`,
);

const tabletBreathe = tabletScreen(
  PAPER,
  `<div class="c" style="align-items:center;padding-top:110px">
    <span style="font-size:20px;color:#8F877C">Before the news</span>
    <div style="position:relative;margin-top:90px">${breathingRings(660)}
      <div class="c m" style="position:absolute;inset:0;color:#fff"><span style="${serif};font-size:72px">Breathe in</span><span style="font-size:26px">4</span></div></div>
    <span style="${serif};font-size:84px;margin-top:80px">6:40</span></div>`,
);

const tabletWeeks = tabletScreen(
  PAPER,
  `<div class="c" style="zoom:1.4;padding:44px 76px">${weeksOf()}</div>`,
);

const tabletSleep = tabletScreen(
  NIGHT,
  `<div style="position:absolute;left:0;top:0">${landscapePicture(1032, 860, DUSK)}</div>
    <div style="position:absolute;left:0;right:0;top:640px;height:225px;background:linear-gradient(#1B213600,#1B2136)"></div>
    <div class="c" style="position:absolute;left:32px;right:32px;top:890px;align-items:center">${trackOf(560)}</div>`,
);

export const pictures: Readonly<Record<string, Picture>> = {
  breathe,
  today,
  sleep,
  weeks,
  "tablet-today": tabletToday,
  "tablet-breathe": tabletBreathe,
  "tablet-weeks": tabletWeeks,
  "tablet-sleep": tabletSleep,
};
