/** "Zenit", a pocket planetarium. */
import { landscape } from "../../kit/landscape.ts";
import { icon, phoneScreen, tabletScreen, type Picture } from "../../kit/screens.ts";

import { figure, GOLD, moon, stars } from "./sky.ts";

/**
 * The moon's shadow in sky.ts and the card in facts have this value written out, so a new night
 * colour has to be changed there as well.
 */
export const NIGHT = "#0B1027";
/**
 * Spread by the tablet screens, which add a scale.
 */
const LOOK = { background: NIGHT, ink: "#F3EEE2", font: "Instrument Sans Medium" };
/**
 * This and mono go into double-quoted style attributes, hence the single quotes. Neither ends in a
 * semicolon; the place of use adds it.
 */
const serif = "font-family:'Cormorant Medium'";
const mono = "font-family:'Space Mono Regular';text-transform:uppercase;letter-spacing:.06em";
const DIM = "#8E95B5";

/**
 * Draws the sky for a screen of any size. Horizontal places and thicknesses are given for the
 * phone and multiplied by scale, while heights are shares of the screen, because a tablet is not
 * simply a larger phone in shape.
 */
function view(width: number, height: number, scale: number): string {
  // The words stand 12 scaled units above the y of their figure, so a label and its figure must be
  // given the same share. For 0.2 on a tablet 1376 high with scale 2, that is 275.2 - 24 = 251.2;
  // on the phone it is 179.2.
  const label = (x: number, y: number, words: string) =>
    `<text x="${x * scale}" y="${y * height - 12 * scale}" font-family="Cormorant Medium" font-size="${23 * scale}" fill="${GOLD}">${words}</text>`;
  // Goes first into the SVG, since it paints the sky as well as the hills. The fixed seed keeps
  // the hills the same from run to run.
  const ground = landscape(width, height, {
    sky: ["#090D22", "#141C45", "#41406F"],
    ridges: ["#1D2247", "#10142F"],
    rough: 0.5,
    trees: true,
    seed: 23,
  });
  // Stars fill the upper 62 percent of the height. Figures come after them and the labels last, so
  // the names remain readable.
  return `<svg width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" style="position:absolute;left:0;top:0">${ground}
    ${stars(width, height * 0.62, 260, 2.4 * scale, 5)}
    ${figure("kettle", 40 * scale, 0.2 * height, 210 * scale, 1.5 * scale)}${figure("dog", 226 * scale, 0.41 * height, 180 * scale, 1.5 * scale)}
    ${label(150, 0.2, "The Kettle")}${label(244, 0.41, "The Tall Dog")}</svg>`;
}

/**
 * One card for both the phone and the tablet. It sets no width and takes that of the box around
 * it. Its background keeps about 91 percent opacity, the E8 at the end being 232 of 255, so a
 * little of the landscape shows through.
 */
const facts = `<div class="c" style="background:#0B1027E8;border:1px solid #E9CB8F40;border-radius:30px;padding:24px 26px">
    <div class="r b"><span style="${serif};font-size:36px;line-height:1">The Kettle</span>${icon("Bookmark", 24, 1.5)}</div>
    <span style="font-size:16px;line-height:1.45;color:#B7BCD6;margin-top:10px">Boils over every August. Best seen lying down.</span>
    <div class="r b" style="${mono};font-size:13px;color:${GOLD};margin-top:18px"><span>Alt 42°</span><span>Az 118°</span><span>8 stars</span></div></div>`;

/**
 * The drawing is 440 by 956 and positioned absolutely, so the card has to be positioned too in
 * order to sit at the bottom, over it.
 */
const pointing = phoneScreen(
  LOOK,
  `${view(440, 956, 1)}<div style="position:absolute;left:22px;right:22px;bottom:34px">${facts}</div>`,
);
/**
 * The card is given a width of 330 and enlarged by zoom to 462, so its text and spacing grow
 * together without a second version of the markup.
 */
const tabletPointing = tabletScreen(
  { ...LOOK, scale: 1.4 },
  `${view(1032, 1376, 2)}<div style="position:absolute;left:60px;bottom:60px;width:330px;zoom:1.4">${facts}</div>`,
);

/**
 * A function and not a constant string in form only: both the phone and the tablet call it and get
 * the same markup, which the tablet then enlarges.
 */
function tonightOf(): string {
  // Strong turns just the time gold, to pick out one event; the others have it dimmed.
  const event = (time: string, what: string, note: string, strong = false) =>
    `<div class="r" style="gap:20px;align-items:flex-start;padding:19px 0;border-top:1px solid #FFFFFF1C"><span style="${mono};font-size:15px;color:${strong ? GOLD : DIM};padding-top:5px;width:56px">${time}</span><div class="c g"><span style="${serif};font-size:29px;line-height:1.05">${what}</span><span style="font-size:15px;color:${DIM};margin-top:5px">${note}</span></div></div>`;
  // In the little drawing, the gold arc ends at 256 22, and both gold circles have their centre
  // there. To move the planet along its path, change all three together, and keep the dashed arc's
  // radii of 180 and 130 for the gold one.
  return `<div class="c" style="padding:18px 30px 0"><span style="${mono};font-size:13px;color:${GOLD}">48.2° N, 16.3° E</span>
    <span style="${serif};font-size:60px;line-height:.98;margin:10px 0 22px">Tonight is clear</span>
    <svg width="380" height="150" viewBox="0 0 380 150" style="margin-bottom:22px"><path d="M10 140A180 130 0 0 1 370 140" fill="none" stroke="#FFFFFF30" stroke-dasharray="2 7" stroke-width="2"/><path d="M10 140A180 130 0 0 1 256 22" fill="none" stroke="${GOLD}" stroke-width="2.5"/><circle cx="256" cy="22" r="22" fill="${GOLD}" opacity=".2"/><circle cx="256" cy="22" r="9" fill="${GOLD}"/><path d="M0 141H380" stroke="#FFFFFF40"/></svg>
    ${event("20:12", "Last light", "Let your eyes get used to it")}
    ${event("21:40", "Jupiter over the roofs", "The bright one that doesn’t blink", true)}
    ${event("23:05", "Six shooting stars", "Give or take five")}
    ${event("01:30", "Go to bed", "They’ll be back tomorrow")}
    ${event("05:10", "Venus, showing off", "If you’re up anyway")}</div>`;
}

/**
 * Seven shares of light from a thin crescent to nearly full, with the one at index 4 shown at full
 * strength. That is 0.74, the same as the large moon above and the "74 %" in the text, so these
 * belong together. The result is a list that the caller joins. Each moon repeats the same ids for
 * its gradient and clip, which does no harm here since those definitions do not depend on the
 * share.
 */
const phases = (size: number) =>
  [0.2, 0.35, 0.5, 0.62, 0.74, 0.88, 0.97].map(
    (lit, index) =>
      `<svg width="${size}" height="${size}" viewBox="0 0 400 400" style="opacity:${index === 4 ? 1 : 0.5}">${moon(lit)}</svg>`,
  );

/**
 * The moon is wider than the screen on purpose: 580 wide from -70, it has its centre at 220, the
 * middle of the screen's 440. The text begins at 690, below the drawing's end at 670.
 */
const moonlight = phoneScreen(
  LOOK,
  `<div style="position:absolute;left:-70px;top:90px"><svg width="580" height="580" viewBox="0 0 400 400">${moon(0.74)}</svg></div>
    <div class="c" style="position:absolute;left:32px;right:32px;top:690px;align-items:center;text-align:center"><span style="${serif};font-size:52px;line-height:1">Three days to full</span>
    <span style="${mono};font-size:14px;color:${GOLD};margin:14px 0 32px">74 % · 384,400 km</span><div class="r b" style="width:100%">${phases(42).join("")}</div></div>`,
);

/**
 * The star's rays, both halos and the white core share the centre 220 270, and the rays reach 160
 * from it in four directions. The halos come before the rays so that their glow stays behind them.
 * The drawing is 500 high, and the text starts exactly there.
 */
const light = phoneScreen(
  LOOK,
  `<svg width="440" height="500" viewBox="0 0 440 500" style="position:absolute;left:0;top:0">${stars(440, 500, 160, 2, 12)}<circle cx="220" cy="270" r="150" fill="${GOLD}" opacity=".06"/><circle cx="220" cy="270" r="90" fill="${GOLD}" opacity=".12"/><path d="M220 110L228 262L380 270L228 278L220 430L212 278L60 270L212 262Z" fill="${GOLD}" opacity=".85"/><circle cx="220" cy="270" r="22" fill="#fff"/></svg>
    <div class="c" style="position:absolute;left:32px;right:32px;top:500px"><span style="${mono};font-size:13px;color:${GOLD}">HR 4171</span><span style="${serif};font-size:57px;line-height:.98;margin:12px 0 18px">This light left in 1604</span>
    <span style="font-size:17px;line-height:1.5;color:#B7BCD6">Somebody in Prague was tuning a lute. It arrived just now, for you, in the car park.</span>
    <div class="r" style="gap:12px;margin-top:30px"><div class="r m g" style="height:62px;border-radius:62px;background:${GOLD};color:${NIGHT};font-size:18px">Tell someone</div><div class="r m" style="width:62px;height:62px;border-radius:62px;border:1px solid #FFFFFF40">${icon("Share", 22, 1.6)}</div></div></div>`,
);

/**
 * The keys are the names used by device() in design.ts. Those for tablets carry a prefix because
 * both rows take their screens from this one record. The tablet's list of events is the phone's,
 * enlarged by 1.6, which makes its 380 wide drawing 608.
 */
export const pictures: Readonly<Record<string, Picture>> = {
  pointing,
  tonight: phoneScreen(LOOK, tonightOf()),
  moonlight,
  light,
  "tablet-pointing": tabletPointing,
  "tablet-tonight": tabletScreen(
    { ...LOOK, scale: 1.4 },
    `<div style="zoom:1.6;padding:14px 100px 0">${tonightOf()}</div>`,
  ),
};
