/** "Larder", a recipe box that reads like a magazine. */
import { icon, phoneScreen, tabBar } from "../../kit/screens.ts";
import type { Translate, Words } from "../../kit/words.ts";
import { dish, type Dish } from "./dishes.ts";

export const PAPER = "#F7F0E4";
export const INK = "#231A14";
export const TOMATO = "#C63B22";
export const OLIVE = "#5A6134";
const LOOK = { background: PAPER, ink: INK, font: "Newsreader Medium" };
const display = "font-family:'DM Serif Display Regular';font-weight:400";
const italic = "font-family:'Newsreader Italic'";

const tabs = (t: Translate, chosen: number) =>
  tabBar(
    [
      ["BookOpen", t({ en: "Recipes", fr: "Recettes" })],
      ["Refrigerator", t({ en: "Larder", fr: "Placard" })],
      ["ShoppingBasket", t({ en: "Market", fr: "Marché" })],
    ],
    chosen,
    { accent: TOMATO, muted: "#9C8F80", background: PAPER },
  );

const recipe = phoneScreen(
  { ...LOOK, background: TOMATO },
  (
    t,
  ) => `<div class="r m" style="height:400px;margin-top:-34px">${dish("tart", 372, "filter:drop-shadow(0 22px 22px #0006)")}</div>
  <div class="c" style="position:absolute;left:0;right:0;top:424px;bottom:0;background:${PAPER};padding:26px 30px;color:${INK}">
    <span style="${italic};font-size:18px;color:${TOMATO}">${t({ en: "Aunt Odile, 1987", fr: "Tante Odile, 1987" })}</span>
    <span style="${display};font-size:47px;line-height:1;margin:6px 0 16px">${t({ en: "Tomato tart, upside the right way", fr: "Tarte aux tomates, à l’endroit" })}</span>
    <div class="r" style="gap:20px;font-size:16px;border-top:1px solid #D9CCB8;border-bottom:1px solid #D9CCB8;padding:12px 0"><span class="r" style="gap:7px">${icon("Clock", 18)}1 h 10</span><span class="r" style="gap:7px">${icon("Users", 18)}4</span><span class="r" style="gap:7px">${icon("Flame", 18)}190°</span></div>
    <p style="font-size:19px;line-height:1.42;margin-top:16px"><span style="${display};float:left;font-size:66px;line-height:.78;padding:6px 9px 0 0;color:${TOMATO}">${t({ en: "S", fr: "S" })}</span>${t({ en: "alt the tomatoes and leave them alone for twenty minutes. This is the whole secret, and nobody in the family will admit it.", fr: "alez les tomates et laissez-les tranquilles vingt minutes. Tout le secret est là, et personne dans la famille ne l’avouera." })}</p>
    <div class="r" style="gap:9px;margin-top:20px;font-size:16px">${[
      { en: "600 g tomatoes", fr: "600 g de tomates" },
      { en: "1 egg", fr: "1 œuf" },
      { en: "Mustard", fr: "Moutarde" },
    ]
      .map(
        (thing) =>
          `<span style="border:1.5px solid ${INK};border-radius:40px;padding:6px 15px">${t(thing)}</span>`,
      )
      .join("")}</div></div>`,
);

const steps = phoneScreen(
  { ...LOOK, background: OLIVE, ink: PAPER },
  (
    t,
  ) => `<div class="c" style="padding:20px 32px 0"><div class="r b" style="font-size:17px"><span>${t({ en: "Step 3 of 7", fr: "Étape 3 sur 7" })}</span>${icon("X", 26)}</div>
    <div class="r" style="gap:6px;margin:18px 0 40px">${Array.from({ length: 7 }, (_, index) => `<i class="g" style="height:4px;background:${index < 3 ? PAPER : "#ffffff40"}"></i>`).join("")}</div>
    <span style="${display};font-size:56px;line-height:1.04">${t({ en: "Crack the eggs. Don’t touch them.", fr: "Cassez les œufs. N’y touchez plus." })}</span>
    <span style="${italic};font-size:22px;line-height:1.4;margin-top:20px;color:#DDE0C4">${t({ en: "Edges crisp, middle soft. Four minutes.", fr: "Bords croustillants, cœur coulant. Quatre minutes." })}</span>
    <div class="r m" style="margin-top:34px;position:relative">${dish("eggs", 300, "filter:drop-shadow(0 20px 18px #0006)")}</div>
    <div class="r b" style="margin-top:32px;background:${PAPER};color:${INK};border-radius:70px;padding:10px 12px 10px 28px"><span style="${display};font-size:38px">3:12</span><span style="font-size:17px">${t({ en: "Say “next”", fr: "Dites «\u00A0suite\u00A0»" })}</span><div class="r m" style="width:58px;height:58px;border-radius:58px;background:${TOMATO};color:#fff">${icon("Mic", 26)}</div></div></div>`,
);

const larder = phoneScreen(LOOK, (t) => {
  const idea = (name: Dish, title: Words, detail: Words) =>
    `<div class="r" style="gap:18px;padding:13px 0;border-top:1px solid #D9CCB8">${dish(name, 112, "filter:drop-shadow(0 8px 8px #0003)")}<div class="c g"><span style="${display};font-size:27px;line-height:1.05">${t(title)}</span><span style="${italic};font-size:17px;color:#7B6C5C;margin-top:6px">${t(detail)}</span></div></div>`;
  const things = [
    { en: "4 eggs", fr: "4 œufs" },
    { en: "Half a lemon", fr: "½ citron" },
    { en: "Old bread", fr: "Pain rassis" },
    { en: "Anchovies", fr: "Anchois" },
  ];
  return `<div class="c" style="padding:18px 30px 0"><span style="${display};font-size:47px;line-height:1">${t({ en: "You have enough", fr: "Il y a tout ce qu’il faut" })}</span>
    <div style="display:flex;flex-wrap:wrap;gap:9px;margin:20px 0 22px">${things.map((thing) => `<span style="border:1.5px solid ${INK};border-radius:40px;padding:7px 16px;font-size:17px">${t(thing)}</span>`).join("")}</div>
    ${idea("eggs", { en: "Eggs with burnt lemon", fr: "Œufs au citron brûlé" }, { en: "12 minutes, one pan", fr: "12 minutes, une poêle" })}
    ${idea("pasta", { en: "Poor man’s spaghetti", fr: "Spaghettis du pauvre" }, { en: "Bread crumbs on top", fr: "Avec de la chapelure" })}
    ${idea("soup", { en: "Sunday’s soup", fr: "La soupe du dimanche" }, { en: "Better on Monday", fr: "Meilleure le lundi" })}
    ${idea("tart", { en: "Tart on old bread", fr: "Tarte de pain rassis" }, { en: "Odile would approve", fr: "Odile approuverait" })}</div>${tabs(t, 1)}`;
});

const market = phoneScreen(LOOK, (t) => {
  const item = (name: Words, amount: string, done: boolean) =>
    `<div class="r" style="gap:16px;height:60px;font-size:23px;${done ? "opacity:.4;text-decoration:line-through" : ""}"><i class="r m" style="width:26px;height:26px;border-radius:26px;border:2px solid ${TOMATO};${done ? `background:${TOMATO};color:#fff` : ""}">${done ? icon("Check", 16, 3) : ""}</i><span class="g">${t(name)}</span><span style="${italic};font-size:19px;color:#7B6C5C">${amount}</span></div>`;
  const stall = (name: Words, color: string) =>
    `<div class="r b" style="margin:20px 0 6px;border-bottom:3px solid ${color};padding-bottom:6px"><span style="${display};font-size:27px;color:${color}">${t(name)}</span></div>`;
  return `<div class="c" style="padding:18px 30px 0"><span style="${italic};font-size:18px;color:${TOMATO}">${t({ en: "Saturday, before ten", fr: "Samedi, avant dix heures" })}</span><span style="${display};font-size:47px;line-height:1.04">${t({ en: "Seven things", fr: "Sept choses" })}</span>
    ${stall({ en: "Vegetables", fr: "Légumes" }, OLIVE)}${item({ en: "Ugly tomatoes", fr: "Tomates moches" }, "1 kg", true)}${item({ en: "Basil, a whole pot", fr: "Basilic, en pot" }, "1", true)}${item({ en: "Lemons", fr: "Citrons" }, "3", false)}
    ${stall({ en: "The cheese lady", fr: "La fromagère" }, TOMATO)}${item({ en: "Soft goat’s cheese", fr: "Chèvre frais" }, "200 g", false)}${item({ en: "Butter with salt", fr: "Beurre salé" }, "250 g", false)}
    ${stall({ en: "Corner shop", fr: "L’épicerie" }, "#3E5A78")}${item({ en: "Flour", fr: "Farine" }, "500 g", false)}${item({ en: "Something sweet", fr: "Une douceur" }, "?", false)}</div>${tabs(t, 2)}`;
});

export const pictures = { recipe, steps, larder, market };
