/** "Fernweh", a plant-care app with opinions. */
import { leaf, type Leaf } from "../../kit/leaves.ts";
import { androidScreen, icon, phoneScreen, tabBar } from "../../kit/screens.ts";

/**
 * Also used by design.ts for the grounds and cut-outs. The constant assertion keeps each value's
 * literal type rather than widening it to string.
 */
export const COLORS = {
  cream: "#FFF4E0",
  ink: "#17352B",
  green: "#1F7A4D",
  lime: "#B9D64B",
  coral: "#FF6F52",
  pink: "#FFB3C1",
  blue: "#2B59C3",
  sun: "#FFC53D",
} as const;
const LOOK = { background: COLORS.cream, ink: COLORS.ink, font: "Gabarito Medium" };
const display = "font-family:'Fraunces Black';font-weight:400";

/**
 * The colours of one potted plant. Despite its name, green is just the fill of the leaves and may
 * be the dark ink.
 */
interface Plant {
  readonly leaf: Leaf;
  readonly ground: string;
  readonly green: string;
  readonly pot: string;
}

/**
 * The order matters: the shelf pairs plants with names by position, and the other screens pick
 * theirs by number. Gerald is 0, Palmela 1, Rosalind 2 and Kelp 3.
 */
const PLANTS: readonly Plant[] = [
  { leaf: "monstera", ground: COLORS.pink, green: COLORS.green, pot: COLORS.coral },
  { leaf: "palm", ground: COLORS.sun, green: COLORS.ink, pot: COLORS.blue },
  { leaf: "twig", ground: "#CFE4F2", green: COLORS.green, pot: COLORS.sun },
  { leaf: "seaweed", ground: COLORS.lime, green: COLORS.ink, pot: COLORS.pink },
];

/**
 * Draws a plant in a box of any shape, from a 66 pixel thumbnail to the tall picture on the
 * doctor's screen. The square drawing is scaled until it fills the box and the excess is cropped.
 * It is anchored at the bottom, so a wide box loses leaf tips and not the pot. At 184 by 212 the
 * scale is 1.06, which cuts 14 pixels from either side.
 */
function portrait(
  { leaf: kind, ground, green, pot }: Plant,
  width: number,
  height: number,
): string {
  // The pot comes after the leaves so that it hides their lower ends, and its rim and the thin
  // shadow line come after the body.
  return `<svg width="${width}" height="${height}" viewBox="0 0 200 200" preserveAspectRatio="xMidYMax slice" style="background:${ground}">
    ${leaf(kind, [62, 92], 84, -28, green)}${leaf(kind, [140, 94], 82, 26, green)}${leaf(kind, [100, 74], 92, 0, green, ground)}
    <path d="M62 138H138L128 200H72Z" fill="${pot}"/><path d="M56 130H144V146H56Z" fill="${pot}"/><path d="M56 146H144" stroke="#0002" stroke-width="4"/></svg>`;
}

const tabs = (chosen: number) =>
  tabBar(
    [
      ["Sprout", "Plants"],
      ["Droplets", "Water"],
      ["Sun", "Light"],
    ],
    chosen,
    { accent: COLORS.coral, muted: "#8C9A8E", background: COLORS.cream },
  );

/**
 * Leaves out the tab bar, which the callers append. That lets the Android version shrink the
 * content alone.
 */
function shelfOf(): string {
  // Matched to PLANTS by position, so both lists need the same length and order. A plant without
  // an entry here would throw when its name is read.
  const names = [
    ["Gerald", "Thirsty since Sunday"],
    ["Palmela", "Wants the window"],
    ["Rosalind", "Doing great"],
    ["Kelp", "New leaf!"],
  ];
  const cards = PLANTS.map(
    (
      plant,
      index,
    ) => `<div style="border-radius:26px;overflow:hidden;background:#fff">${portrait(plant, 184, 212)}
      <div class="c" style="padding:13px 16px 16px"><span style="${display};font-size:22px">${names[index]![0]}</span><span style="font-size:14px;color:#6F8276;margin-top:2px">${names[index]![1]}</span></div></div>`,
  );
  return `<div class="c" style="padding:16px 28px"><span style="${display};font-size:42px;line-height:1;letter-spacing:-1px;margin-bottom:22px">Your jungle</span>
    <div style="display:grid;grid-template-columns:1fr 1fr;gap:15px">${cards.join("")}</div></div>`;
}

const shelf = phoneScreen(LOOK, shelfOf() + tabs(0));
/**
 * The content is scaled to 95 % for the narrower screen, while the tab bar stays outside the zoom
 * and keeps its size.
 */
const androidShelf = androidScreen(LOOK, `<div style="zoom:.95">${shelfOf()}</div>${tabs(0)}`);

function waterOf(): string {
  // A done row is translucent with white text and a check on yellow; an open one is solid white
  // with dark text and an empty ring. The open row must set its own dark colour, since the
  // screen's ink is white.
  const row = (plant: Plant, name: string, amount: string, done: boolean) =>
    `<div class="r" style="gap:16px;padding:11px;border-radius:24px;background:${done ? "#ffffff33" : "#fff"};color:${done ? "#fff" : COLORS.ink}">
      <div style="border-radius:18px;overflow:hidden">${portrait(plant, 66, 66)}</div>
      <div class="c g"><b style="font-size:20px">${name}</b><span style="font-size:15px;opacity:.75">${amount}</span></div>
      <div class="r m" style="width:42px;height:42px;border-radius:42px;margin-right:8px;${done ? `background:${COLORS.sun};color:${COLORS.ink}` : "border:2.5px solid #C9D3DF"}">${done ? icon("Check", 24, 3) : ""}</div></div>`;
  // The 380 ml in the jug is the sum of the two rows already done, 300 and 80. It is typed in, so
  // it has to follow when an amount changes.
  return `<div class="c" style="padding:16px 28px;gap:12px"><span style="font-size:17px;opacity:.8">Thursday</span>
    <span style="${display};font-size:46px;line-height:1;letter-spacing:-1px;margin-bottom:16px">Two sips, one soak</span>
    ${row(PLANTS[0]!, "Gerald", "300 ml, slowly", true)}
    ${row(PLANTS[2]!, "Rosalind", "80 ml", true)}
    ${row(PLANTS[3]!, "Kelp", "Bath, ten minutes", false)}
    <svg width="384" height="250" viewBox="0 0 384 250" style="margin-top:12px"><path d="M24 40H290L262 240H52Z" fill="#ffffff30"/><path d="M36 128C90 108 130 148 178 128S250 112 278 126L262 240H52Z" fill="#8FD0FF"/><path d="M284 70C350 60 360 150 274 160" fill="none" stroke="#ffffff50" stroke-width="20"/><text x="156" y="200" text-anchor="middle" font-family="Fraunces Black" font-size="44" fill="${COLORS.blue}">380 ml</text></svg></div>`;
}

const WATER = { ...LOOK, background: COLORS.blue, ink: "#fff" };
const water = phoneScreen(WATER, waterOf());
const androidWater = androidScreen(WATER, `<div style="zoom:.95">${waterOf()}</div>`);

/**
 * Takes the screen's width because the portrait and the frame are placed in pixels. The cream
 * panel starts at 440 although the portrait is 470 high, so that the picture shows behind the
 * panel's rounded corners. The frame is 130 wide and its right edge sits on the middle: at width
 * 440 it runs from 90 to 220.
 */
function doctorOf(width: number): string {
  // Gerald's usual pink ground is replaced by the yellow that both doctor screens have as their
  // background, so no seam shows around the portrait.
  return `<div style="position:absolute;inset:0 0 auto">${portrait({ ...PLANTS[0]!, ground: COLORS.sun }, width, 470)}</div>
    <svg width="130" height="130" viewBox="0 0 130 130" style="position:absolute;left:${width / 2 - 130}px;top:150px"><path d="M4 40V4H40M90 4H126V40M126 90V126H90M40 126H4V90" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/></svg>
    <div class="c" style="position:absolute;left:0;right:0;top:440px;bottom:0;border-radius:36px 36px 0 0;background:${COLORS.cream};padding:32px 30px">
      <span style="${display};font-size:38px;line-height:1.02;letter-spacing:-.5px">It’s not dying. It’s dramatic.</span>
      <span style="font-size:17px;line-height:1.45;color:#56695E;margin-top:14px">Brown tips mean dry air. Move Gerald away from the radiator and mist him twice a week.</span>
      <div class="r" style="gap:10px;margin-top:24px">${[
        ["Droplet", "45 %"],
        ["Thermometer", "21°"],
        ["Sun", "3 h"],
      ]
        .map(
          ([name, value]) =>
            `<div class="r m g" style="gap:8px;height:60px;border-radius:20px;background:#fff;font-size:19px;color:${COLORS.green}">${icon(name as "Sun", 22)}<b style="color:${COLORS.ink}">${value}</b></div>`,
        )
        .join("")}</div>
      <div class="r m" style="height:64px;border-radius:64px;background:${COLORS.ink};color:#fff;font-size:19px;margin-top:22px">I’ll move him</div></div>`;
}

const doctor = phoneScreen({ ...LOOK, background: COLORS.sun }, doctorOf(440));
const androidDoctor = androidScreen({ ...LOOK, background: COLORS.sun }, doctorOf(412));

function lightOf(): string {
  // Shares of the full bar height, so they have to lie between 0 and 1.
  const hours = [0.1, 0.25, 0.5, 0.8, 1, 0.95, 0.7, 0.45, 0.3, 0.12];
  // SVG counts y downwards, so each bar starts at the empty share to stand on the bottom edge:
  // 0.25 gives y 240 and height 80. With steps of 38 and a width of 28 the tenth bar ends at 370,
  // just inside the 372 of the drawing. Index 4 is the peak.
  const bars = hours.map(
    (hour, index) =>
      `<rect x="${index * 38}" y="${(1 - hour) * 320}" width="28" height="${hour * 320}" rx="14" fill="${index === 4 ? COLORS.coral : COLORS.ink}"/>`,
  );
  // This screen is pink, so the cream in the tab bar's markup is swapped for pink. Replacing by a
  // string changes the first match only.
  return `<div class="c" style="padding:16px 30px"><span style="font-size:17px;opacity:.7">Kitchen window</span>
    <span style="${display};font-size:46px;line-height:1;letter-spacing:-1px;margin:8px 0 40px">Best seat in the house</span>
    <svg width="372" height="320" viewBox="0 0 372 320">${bars.join("")}</svg>
    <div class="r b" style="font-size:15px;margin:12px 4px 34px;opacity:.7"><span>7:00</span><span>12:00</span><span>17:00</span></div>
    <div class="r" style="gap:16px;background:#fff;border-radius:28px;padding:14px"><div style="border-radius:18px;overflow:hidden">${portrait(PLANTS[1]!, 96, 96)}</div><div class="c g"><span style="${display};font-size:24px">Palmela</span><span style="font-size:15px;margin-top:4px;color:#6F8276">needs 5 hours. This spot gives 6.</span></div></div></div>${tabs(2).replace(COLORS.cream, COLORS.pink)}`;
}

const light = phoneScreen({ ...LOOK, background: COLORS.pink }, lightOf());

/**
 * The names used by design.ts. The light screen has no Android version because that row ends
 * before it.
 */
export const pictures = {
  shelf,
  water,
  doctor,
  light,
  "android-shelf": androidShelf,
  "android-water": androidWater,
  "android-doctor": androidDoctor,
};
