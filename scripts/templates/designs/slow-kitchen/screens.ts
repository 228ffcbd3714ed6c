/** "Larder", a recipe box that reads like a magazine. */
import { icon, phoneScreen, tabBar } from "../../kit/screens.ts";

import { dish, type Dish } from "./dishes.ts";

/**
 * These four colours are also imported by design.ts, so a change here alters the grounds and
 * headlines around the phones as well as the screens in them.
 */
export const PAPER = "#F7F0E4";
export const INK = "#231A14";
export const TOMATO = "#C63B22";
export const OLIVE = "#5A6134";
/**
 * The common look of the four screens. Recipe and steps spread it and then replace the background,
 * and steps the ink too.
 */
const LOOK = { background: PAPER, ink: INK, font: "Newsreader Medium" };
/**
 * A piece of CSS to be put inside a double-quoted style attribute, hence the single quotes around
 * the font's name. It has no semicolon at the end, so each use adds one before the next property.
 */
const display = "font-family:'DM Serif Display Regular';font-weight:400";
const italic = "font-family:'Newsreader Italic'";

/**
 * Chosen counts from 0 in the order of the list: the larder passes 1 and the market 2. Reordering
 * the tabs means changing those calls.
 */
const tabs = (chosen: number) =>
  tabBar(
    [
      ["BookOpen", "Recipes"],
      ["Refrigerator", "Larder"],
      ["ShoppingBasket", "Market"],
    ],
    chosen,
    { accent: TOMATO, muted: "#9C8F80", background: PAPER },
  );

/**
 * The tart lies on the tomato ground, and the paper sheet is fixed from 424 pixels down to the
 * bottom, whatever the height of its text. The sheet sets its own ink because it does not share
 * the screen's background. The first letter of the paragraph is a floated drop cap: "S" and "alt"
 * must stay together without a space to read as one word.
 */
const recipe = phoneScreen(
  { ...LOOK, background: TOMATO },
  `<div class="r m" style="height:400px;margin-top:-34px">${dish("tart", 372, "filter:drop-shadow(0 22px 22px #0006)")}</div>
  <div class="c" style="position:absolute;left:0;right:0;top:424px;bottom:0;background:${PAPER};padding:26px 30px;color:${INK}">
    <span style="${italic};font-size:18px;color:${TOMATO}">Aunt Odile, 1987</span>
    <span style="${display};font-size:47px;line-height:1;margin:6px 0 16px">Tomato tart, upside the right way</span>
    <div class="r" style="gap:20px;font-size:16px;border-top:1px solid #D9CCB8;border-bottom:1px solid #D9CCB8;padding:12px 0"><span class="r" style="gap:7px">${icon("Clock", 18)}1 h 10</span><span class="r" style="gap:7px">${icon("Users", 18)}4</span><span class="r" style="gap:7px">${icon("Flame", 18)}190°</span></div>
    <p style="font-size:19px;line-height:1.42;margin-top:16px"><span style="${display};float:left;font-size:66px;line-height:.78;padding:6px 9px 0 0;color:${TOMATO}">S</span>alt the tomatoes and leave them alone for twenty minutes. This is the whole secret, and nobody in the family will admit it.</p>
    <div class="r" style="gap:9px;margin-top:20px;font-size:16px">${[
      "600 g tomatoes",
      "1 egg",
      "Mustard",
    ]
      .map(
        (thing) =>
          `<span style="border:1.5px solid ${INK};border-radius:40px;padding:6px 15px">${thing}</span>`,
      )
      .join("")}</div></div>`,
);

/**
 * Light text on olive, so the ink is swapped for paper; the pill at the bottom is paper itself and
 * has to set the dark ink again. The progress bar has seven parts, and those with an index below 3
 * are filled, which agrees with "Step 3 of 7" above it. Change the words and both numbers
 * together. The rest of the bar is white at a quarter of full opacity, the 40 at the end of its
 * colour being 64 of 255.
 */
const steps = phoneScreen(
  { ...LOOK, background: OLIVE, ink: PAPER },
  `<div class="c" style="padding:20px 32px 0"><div class="r b" style="font-size:17px"><span>Step 3 of 7</span>${icon("X", 26)}</div>
    <div class="r" style="gap:6px;margin:18px 0 40px">${Array.from({ length: 7 }, (_, index) => `<i class="g" style="height:4px;background:${index < 3 ? PAPER : "#ffffff40"}"></i>`).join("")}</div>
    <span style="${display};font-size:56px;line-height:1.04">Crack the eggs. Don’t touch them.</span>
    <span style="${italic};font-size:22px;line-height:1.4;margin-top:20px;color:#DDE0C4">Edges crisp, middle soft. Four minutes.</span>
    <div class="r m" style="margin-top:34px;position:relative">${dish("eggs", 300, "filter:drop-shadow(0 20px 18px #0006)")}</div>
    <div class="r b" style="margin-top:32px;background:${PAPER};color:${INK};border-radius:70px;padding:10px 12px 10px 28px"><span style="${display};font-size:38px">3:12</span><span style="font-size:17px">Say “next”</span><div class="r m" style="width:58px;height:58px;border-radius:58px;background:${TOMATO};color:#fff">${icon("Mic", 26)}</div></div></div>`,
);

/**
 * Returns just the content; phoneScreen() below puts it into a screen.
 */
function larderOf(): string {
  // One row with a small picture of the dish. As name is a Dish, a dish that has not been drawn is
  // a type error and not an empty picture.
  const idea = (name: Dish, title: string, detail: string) =>
    `<div class="r" style="gap:18px;padding:13px 0;border-top:1px solid #D9CCB8">${dish(name, 112, "filter:drop-shadow(0 8px 8px #0003)")}<div class="c g"><span style="${display};font-size:27px;line-height:1.05">${title}</span><span style="${italic};font-size:17px;color:#7B6C5C;margin-top:6px">${detail}</span></div></div>`;
  const things = ["4 eggs", "Half a lemon", "Old bread", "Anchovies"];
  return `<div class="c" style="padding:18px 30px 0"><span style="${display};font-size:47px;line-height:1">You have enough</span>
    <div style="display:flex;flex-wrap:wrap;gap:9px;margin:20px 0 22px">${things.map((thing) => `<span style="border:1.5px solid ${INK};border-radius:40px;padding:7px 16px;font-size:17px">${thing}</span>`).join("")}</div>
    ${idea("eggs", "Eggs with burnt lemon", "12 minutes, one pan")}
    ${idea("pasta", "Poor man’s spaghetti", "Bread crumbs on top")}
    ${idea("soup", "Sunday’s soup", "Better on Monday")}
    ${idea("tart", "Tart on old bread", "Odile would approve")}</div>${tabs(1)}`;
}

/**
 * Built while the module loads, so the constants that larderOf() reads, such as display, italic
 * and tabs, must be declared above this line. Moving them below it would throw at import.
 */
const larder = phoneScreen(LOOK, larderOf());

/**
 * The heading says seven things, and the three stalls list 3, 2 and 2. Keep them in step when
 * adding or removing an item.
 */
function marketOf(): string {
  // A finished item is faded and struck through, and its circle is filled and ticked; an open one
  // keeps the bare outline. The circle has the same size in both states, so the names stay
  // aligned.
  const item = (name: string, amount: string, done: boolean) =>
    `<div class="r" style="gap:16px;height:60px;font-size:23px;${done ? "opacity:.4;text-decoration:line-through" : ""}"><i class="r m" style="width:26px;height:26px;border-radius:26px;border:2px solid ${TOMATO};${done ? `background:${TOMATO};color:#fff` : ""}">${done ? icon("Check", 16, 3) : ""}</i><span class="g">${name}</span><span style="${italic};font-size:19px;color:#7B6C5C">${amount}</span></div>`;
  // The colour is used for both the name and the line under it, and tells one group from the next.
  const stall = (name: string, color: string) =>
    `<div class="r b" style="margin:20px 0 6px;border-bottom:3px solid ${color};padding-bottom:6px"><span style="${display};font-size:27px;color:${color}">${name}</span></div>`;
  return `<div class="c" style="padding:18px 30px 0"><span style="${italic};font-size:18px;color:${TOMATO}">Saturday, before ten</span><span style="${display};font-size:47px;line-height:1.04">Seven things</span>
    ${stall("Vegetables", OLIVE)}${item("Ugly tomatoes", "1 kg", true)}${item("Basil, a whole pot", "1", true)}${item("Lemons", "3", false)}
    ${stall("The cheese lady", TOMATO)}${item("Soft goat’s cheese", "200 g", false)}${item("Butter with salt", "250 g", false)}
    ${stall("Corner shop", "#3E5A78")}${item("Flour", "500 g", false)}${item("Something sweet", "?", false)}</div>${tabs(2)}`;
}

const market = phoneScreen(LOOK, marketOf());

/**
 * The keys are the names that design.ts passes to device(), so renaming one means renaming it
 * there too.
 */
export const pictures = { recipe, steps, larder, market };
