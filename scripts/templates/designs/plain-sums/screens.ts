/** "Tally", a budget planner that does one sum. */
import { icon, phoneScreen, type IconName } from "../../kit/screens.ts";

export const INK = "#111312";
export const GREEN = "#00A862";
const LOOK = { background: "#FFFFFF", ink: INK, font: "Host Grotesk Medium" };
const bold = "font-family:'Host Grotesk Bold'";
const GREY = "#8B918E";
const LINE = "#E7E9E7";

/**
 * The top row of the left and week screens. The add screen writes its own, with a cross in place
 * of the plus.
 */
const bar = (title: string) =>
  `<div class="r b" style="height:56px;font-size:17px"><span>${title}</span>${icon("Plus", 25, 2)}</div>`;

function leftOf(): string {
  // The amount is finished text, not a number. A leading plus marks money coming in and turns it
  // green.
  const entry = (name: IconName, what: string, when: string, amount: string) =>
    `<div class="r" style="gap:16px;height:75px;border-top:1px solid ${LINE}">${icon(name, 24, 1.8)}<div class="c g"><span style="font-size:18px">${what}</span><span style="font-size:14px;color:${GREY};margin-top:2px">${when}</span></div><span style="${bold};font-size:18px;${amount.startsWith("+") ? `color:${GREEN}` : ""}">${amount}</span></div>`;
  // The four parts of the strip add up to 100, so each flex value reads as a percentage. The first
  // three are spent shares that fade from 1 to 0.72 and 0.44, and the last, in green, is what is
  // left. The daily figure is rounded down: 1,284 over 11 days gives 116.
  return `<div class="c" style="padding:0 28px">${bar("October")}
    <span style="color:${GREY};font-size:17px;margin-top:34px">Left to spend</span>
    <span style="${bold};font-size:94px;line-height:1.05;letter-spacing:-3px">1,284</span>
    <div class="r" style="height:10px;gap:4px;margin:22px 0 12px">${[34, 18, 11, 37].map((part, index) => `<i style="height:10px;flex:${part};background:${index === 3 ? GREEN : INK};opacity:${index === 3 ? 1 : 1 - index * 0.28}"></i>`).join("")}</div>
    <div class="r b" style="font-size:14px;color:${GREY};margin-bottom:48px"><span>11 days to go</span><span style="color:${GREEN}">116 a day</span></div>
    ${entry("ShoppingBasket", "Groceries", "Today", "42.10")}
    ${entry("TrainFront", "Train home", "Today", "28.00")}
    ${entry("Undo2", "Ana paid you back", "Monday", "+15.00")}
    ${entry("Coffee", "Coffee, again", "Monday", "3.80")}
    ${entry("House", "Rent", "The 1st", "910.00")}
    ${entry("Smartphone", "Phone", "The 1st", "19.00")}</div>`;
}

const left = phoneScreen(LOOK, leftOf());

/**
 * Monday comes first, so index 5 is Saturday. design.ts draws its large bars from these numbers
 * too. They add up to 281, which the week screen states as fixed text, so a new value means
 * changing that total and its three parts, 134, 59 and 88.
 */
export const WEEK = [42, 18, 66, 12, 31, 88, 24] as const;

function weekOf(): string {
  const days = "M T W T F S S".split(" ");
  // Three pixels per unit make the longest bar 264 high. That leaves 66 of the column's 330 for
  // the gap and the number above it, which limits how large a value may get.
  const bars = WEEK.map(
    (spent, index) =>
      `<div class="c g" style="justify-content:flex-end;height:330px;gap:10px;align-items:center"><span style="font-size:15px;${index === 5 ? "" : `color:${GREY}`}">${spent}</span><i style="width:100%;height:${spent * 3}px;background:${index === 5 ? GREEN : INK}"></i></div>`,
  );
  const row = (what: string, spent: string) =>
    `<div class="r b" style="height:60px;border-top:1px solid ${LINE};font-size:18px"><span>${what}</span><span style="${bold}">${spent}</span></div>`;
  return `<div class="c" style="padding:0 28px">${bar("This week")}
    <span style="${bold};font-size:62px;letter-spacing:-3px;line-height:1.05;margin-top:30px">281</span><span style="color:${GREY};font-size:17px">Saturday was fun.</span>
    <div class="r" style="gap:8px;align-items:flex-end">${bars.join("")}</div>
    <div class="r" style="gap:8px;margin:10px 0 34px;font-size:15px;color:${GREY}">${days.map((day) => `<span class="g" style="text-align:center">${day}</span>`).join("")}</div>
    ${row("Food", "134")}${row("Getting around", "59")}${row("Joy", "88")}</div>`;
}

const week = phoneScreen(LOOK, weekOf());

function addOf(): string {
  // Twelve entries fill four rows of three. The last is icon markup and not a character, so the
  // keys are inserted as they are, without escaping.
  const keys = ["1", "2", "3", "4", "5", "6", "7", "8", "9", ".", "0", icon("Delete", 30, 1.8)];
  // Index 0 counts as false, so the first tag gets the filled, chosen look and the others a
  // border. The amount takes the height that the fixed parts leave: of 870, the title uses 56, the
  // keys 328 and the button with its margin 84, which leaves 402.
  return `<div class="c" style="padding:0 28px;height:870px"><div class="r b" style="height:56px;font-size:17px"><span>New</span>${icon("X", 25, 2)}</div>
    <div class="c" style="flex:1;justify-content:center"><span style="${bold};font-size:118px;letter-spacing:-6px;line-height:1">12.50</span>
      <div class="r" style="gap:9px;margin-top:26px;font-size:17px">${["Lunch", "Book", "Oops"]
        .map(
          (tag, index) =>
            `<span style="padding:10px 19px;${index ? `border:1.5px solid ${LINE}` : `background:${INK};color:#fff`}">${tag}</span>`,
        )
        .join("")}</div></div>
    <div style="display:grid;grid-template-columns:repeat(3,1fr);font-size:34px">${keys.map((key) => `<div class="r m" style="height:82px">${key}</div>`).join("")}</div>
    <div class="r m" style="height:70px;background:${GREEN};color:#fff;font-size:20px;margin-top:14px">Done</div></div>`;
}

const add = phoneScreen(LOOK, addOf());

export const pictures = { left, week, add };
