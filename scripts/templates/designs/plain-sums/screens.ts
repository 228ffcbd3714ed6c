/** "Tally", a budget planner that does one sum. */
import { icon, phoneScreen, type IconName } from "../../kit/screens.ts";
import type { Translate, Words } from "../../kit/words.ts";

export const INK = "#111312";
export const GREEN = "#00A862";
const LOOK = { background: "#FFFFFF", ink: INK, font: "Host Grotesk Medium" };
const bold = "font-family:'Host Grotesk Bold'";
const GREY = "#8B918E";
const LINE = "#E7E9E7";

/** Sums are written with a point or a comma. */
export function sum(amount: string): Words {
  const turned = amount.replace(/[.,]/g, (mark) => (mark === "." ? "," : "."));
  return { en: amount, de: turned, nl: turned };
}

const bar = (t: Translate, title: Words) =>
  `<div class="r b" style="height:56px;font-size:17px"><span>${t(title)}</span>${icon("Plus", 25, 2)}</div>`;

const left = phoneScreen(LOOK, (t) => {
  const entry = (name: IconName, what: Words, when: Words, amount: string) =>
    `<div class="r" style="gap:16px;height:75px;border-top:1px solid ${LINE}">${icon(name, 24, 1.8)}<div class="c g"><span style="font-size:18px">${t(what)}</span><span style="font-size:14px;color:${GREY};margin-top:2px">${t(when)}</span></div><span style="${bold};font-size:18px;${amount.startsWith("+") ? `color:${GREEN}` : ""}">${t(sum(amount))}</span></div>`;
  const today: Words = { en: "Today", de: "Heute", nl: "Vandaag" };
  const monday: Words = { en: "Monday", de: "Montag", nl: "Maandag" };
  return `<div class="c" style="padding:0 28px">${bar(t, { en: "October", de: "Oktober", nl: "Oktober" })}
    <span style="color:${GREY};font-size:17px;margin-top:34px">${t({ en: "Left to spend", de: "Noch übrig", nl: "Nog over" })}</span>
    <span style="${bold};font-size:94px;line-height:1.05;letter-spacing:-3px">${t(sum("1,284"))}</span>
    <div class="r" style="height:10px;gap:4px;margin:22px 0 12px">${[34, 18, 11, 37].map((part, index) => `<i style="height:10px;flex:${part};background:${index === 3 ? GREEN : INK};opacity:${index === 3 ? 1 : 1 - index * 0.28}"></i>`).join("")}</div>
    <div class="r b" style="font-size:14px;color:${GREY};margin-bottom:36px"><span>${t({ en: "11 days to go", de: "noch 11 Tage", nl: "nog 11 dagen" })}</span><span style="color:${GREEN}">${t({ en: "116 a day", de: "116 am Tag", nl: "116 per dag" })}</span></div>
    ${entry("ShoppingBasket", { en: "Groceries", de: "Einkauf", nl: "Boodschappen" }, today, "42.10")}
    ${entry("TrainFront", { en: "Train home", de: "Zug nach Hause", nl: "Trein naar huis" }, today, "28.00")}
    ${entry("Undo2", { en: "Ana paid you back", de: "Ana hat zurückgezahlt", nl: "Ana betaalde terug" }, monday, "+15.00")}
    ${entry("Coffee", { en: "Coffee, again", de: "Kaffee, schon wieder", nl: "Koffie, alweer" }, monday, "3.80")}
    ${entry("House", { en: "Rent", de: "Miete", nl: "Huur" }, { en: "The 1st", de: "Am 1.", nl: "De 1e" }, "910.00")}
    ${entry("Smartphone", { en: "Phone", de: "Handy", nl: "Telefoon" }, { en: "The 1st", de: "Am 1.", nl: "De 1e" }, "19.00")}</div>`;
});

export const WEEK = [42, 18, 66, 12, 31, 88, 24] as const;

const week = phoneScreen(LOOK, (t) => {
  const days = t({ en: "M T W T F S S", de: "M D M D F S S", nl: "M D W D V Z Z" }).split(" ");
  const bars = WEEK.map(
    (spent, index) =>
      `<div class="c g" style="justify-content:flex-end;height:330px;gap:10px;align-items:center"><span style="font-size:15px;${index === 5 ? "" : `color:${GREY}`}">${spent}</span><i style="width:100%;height:${spent * 3}px;background:${index === 5 ? GREEN : INK}"></i></div>`,
  );
  const row = (what: Words, spent: string) =>
    `<div class="r b" style="height:60px;border-top:1px solid ${LINE};font-size:18px"><span>${t(what)}</span><span style="${bold}">${spent}</span></div>`;
  return `<div class="c" style="padding:0 28px">${bar(t, { en: "This week", de: "Diese Woche", nl: "Deze week" })}
    <span style="${bold};font-size:62px;letter-spacing:-3px;line-height:1.05;margin-top:30px">281</span><span style="color:${GREY};font-size:17px">${t({ en: "Saturday was fun.", de: "Samstag war schön.", nl: "Zaterdag was leuk." })}</span>
    <div class="r" style="gap:8px;align-items:flex-end">${bars.join("")}</div>
    <div class="r" style="gap:8px;margin:10px 0 34px;font-size:15px;color:${GREY}">${days.map((day) => `<span class="g" style="text-align:center">${day}</span>`).join("")}</div>
    ${row({ en: "Food", de: "Essen", nl: "Eten" }, "134")}${row({ en: "Getting around", de: "Unterwegs", nl: "Onderweg" }, "59")}${row({ en: "Joy", de: "Freude", nl: "Plezier" }, "88")}</div>`;
});

const add = phoneScreen(LOOK, (t) => {
  const keys = [
    "1",
    "2",
    "3",
    "4",
    "5",
    "6",
    "7",
    "8",
    "9",
    t(sum(".")),
    "0",
    icon("Delete", 30, 1.8),
  ];
  return `<div class="c" style="padding:0 28px;height:870px"><div class="r b" style="height:56px;font-size:17px"><span>${t({ en: "New", de: "Neu", nl: "Nieuw" })}</span>${icon("X", 25, 2)}</div>
    <div class="c" style="flex:1;justify-content:center"><span style="${bold};font-size:118px;letter-spacing:-6px;line-height:1">${t(sum("12.50"))}</span>
      <div class="r" style="gap:9px;margin-top:26px;font-size:17px">${[
        { en: "Lunch", de: "Mittag", nl: "Lunch" },
        { en: "Book", de: "Buch", nl: "Boek" },
        { en: "Oops", de: "Hoppla", nl: "Oeps" },
      ]
        .map(
          (tag, index) =>
            `<span style="padding:10px 19px;${index ? `border:1.5px solid ${LINE}` : `background:${INK};color:#fff`}">${t(tag)}</span>`,
        )
        .join("")}</div></div>
    <div style="display:grid;grid-template-columns:repeat(3,1fr);font-size:34px">${keys.map((key) => `<div class="r m" style="height:82px">${key}</div>`).join("")}</div>
    <div class="r m" style="height:70px;background:${GREEN};color:#fff;font-size:20px;margin-top:14px">${t({ en: "Done", de: "Fertig", nl: "Klaar" })}</div></div>`;
});

export const pictures = { left, week, add };
