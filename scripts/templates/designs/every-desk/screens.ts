/** "Foolscap", a writing app with one sheet of paper. */
import { freePicture, icon, phoneScreen, tabletScreen, type Picture } from "../../kit/screens.ts";

/**
 * The design uses this colour and the two below for its headlines and evening ground, so that a
 * change here reaches both the screens and what surrounds them.
 */
export const PAPER = "#FFFDF8";
export const INK = "#26221D";
export const BLUSH = "#D4583A";
/**
 * Goes into style attributes in double quotes, hence the single quotes.
 */
const text = "font-family:'Newsreader Medium'";
const italic = "font-family:'Newsreader Italic'";
const GREY = "#A39B90";

/**
 * The red pencil marks look up three phrases of this text word for word. If one is reworded, its
 * mark disappears without an error, because replace then leaves the story as it is.
 */
const STORY = [
  "The lighthouse had been for sale for eleven years, and in all that time only one person had asked about the price.",
  "She came on a Tuesday, in a coat too thin for the wind, and she did not look at the sea once.",
  "“Does it still work?” she said.",
  "“The light?” said Anselm. “It never stopped. It’s the ships that did.”",
  "She wrote that down. She wrote everything down, he noticed, in a notebook held shut with a rubber band, and when she had written it she looked at the sentence for a while as if it might get up and leave.",
  "“I’ll take it,” she said. “But I have to warn you. I’m a terrible sleeper.”",
] as const;

/**
 * Its height follows the type around it, 39.9 pixels at a size of 38, while its width stays at 3.
 */
const CARET = `<i style="display:inline-block;width:3px;height:1.05em;background:${BLUSH};vertical-align:-.18em;margin-left:2px"></i>`;

/**
 * Sets the first paragraphs of the story, with the caret at the end of one. Without a current
 * paragraph all are at full strength and the caret ends the last one. With 3, counted from 0, the
 * fourth keeps its strength and gets the caret while the others fade. The count may not exceed the
 * six paragraphs, and current has to be below it, or no caret appears.
 */
function prose(size: number, count: number, current = -1): string {
  return STORY.slice(0, count)
    .map(
      (paragraph, index) =>
        `<p style="${text};font-size:${size}px;line-height:1.52;margin-bottom:.85em;${current >= 0 && index !== current ? "opacity:.24" : ""}">${paragraph}${index === (current < 0 ? count - 1 : current) ? CARET : ""}</p>`,
    )
    .join("");
}

/**
 * The title and the first words of each sheet. The first sheet is the story that the other screens
 * show open.
 */
const SHEETS = [
  ["The Lighthouse", "She came on a Tuesday"],
  ["Letter to Jo", "You asked about the garden"],
  ["Things I overheard", "“He’s not lost, he’s early”"],
  ["Speech, 4 minutes", "Thank you all for the chairs"],
  ["Soup", "Onions. More onions."],
] as const;

/**
 * Padding and corners grow with the type: a size of 17 gives 12.75 pixels above and below and
 * corners of 11.9. The first words stay on one line and are cut where the column ends.
 */
const sidebar = (chosen: number, size: number) =>
  SHEETS.map(
    ([title, first], index) =>
      `<div class="c" style="padding:${size * 0.75}px ${size}px;border-radius:${size * 0.7}px;${index === chosen ? "background:#F3E9DC" : ""}"><b style="font-size:${size}px">${title}</b><span style="${italic};font-size:${size * 0.98}px;color:${GREY};margin-top:2px;white-space:nowrap;overflow:hidden">${first}</span></div>`,
  ).join("");

const LAPTOP_HEIGHT = 982;
/** The height of a wide screen that shows as much from side to side. */
const WIDE_HEIGHT = 850;

/** A desktop with one window. */
function desktop(window: string, wallpaper: string, height = LAPTOP_HEIGHT): Picture {
  // Both heights go with the same width of 1512, so the lower one gives the wider picture. The bar
  // at the top takes 38 pixels of the height, which the window has to allow for.
  return freePicture(
    1512,
    height,
    1.1,
    `<main style="background:${wallpaper};color:${INK}"><div class="r" style="flex:none;height:38px;padding:0 22px;gap:24px;font-size:15px;color:#3A332A;background:#ffffff50"><b style="font-weight:700">Foolscap</b><span>File</span><span>Edit</span><span>View</span><span class="g"></span><span>Tue 9:41</span></div>${window}</main>`,
  );
}

const lights = `<div class="r" style="gap:9px">${["#F2695C", "#F5BE4F", "#62C454"].map((color) => `<i style="width:14px;height:14px;border-radius:14px;background:${color}"></i>`).join("")}</div>`;

/**
 * The 132 pixels taken off are the bar of 38, the margin of 44 above the window and 50 left free
 * below it. At a height of 982 the window is 850 high, and what does not fit of the story is cut
 * at its edge.
 */
const writingDesk = (height: number, size: number) =>
  desktop(
    `<div class="r" style="margin:44px auto 0;width:1290px;height:${height - 132}px;border-radius:18px;background:${PAPER};box-shadow:0 40px 90px #5b3a2040;overflow:hidden;align-items:stretch">
    <div class="c" style="width:310px;background:#FAF5EC;border-right:1px solid #EDE4D6;padding:20px 16px;gap:5px">${lights}<div class="r b" style="margin:26px 16px 12px;color:${GREY};font-size:15px"><span>Five sheets</span>${icon("SquarePen", 20)}</div>${sidebar(0, 17)}</div>
    <div class="c g" style="padding:${size * 2.6}px 150px 0"><span style="${text};font-size:52px;line-height:1.1;margin-bottom:34px">The Lighthouse</span>${prose(size, 6)}</div></div>`,
    "linear-gradient(160deg,#F7D9C4,#E9A98C 60%,#C97F74)",
    height,
  );

/**
 * The three focus screens show the same five paragraphs with the fourth one lit, and differ in
 * type size and margins. Change the paragraph in all three, so that the rows keep telling the same
 * thing.
 */
const focus = desktop(
  `<div class="c" style="margin:110px auto 0;width:900px">${prose(38, 5, 3)}</div>`,
  PAPER,
);

const tabletFocus = tabletScreen(
  { background: PAPER, ink: INK },
  `<div class="c" style="padding:90px 130px 0">${prose(45, 5, 3)}</div>`,
);

const focusPage = phoneScreen(
  { background: PAPER, ink: INK },
  `<div class="c" style="padding:60px 32px 0">${prose(28, 5, 3)}</div>`,
);

/**
 * The sheets and the story fill the screen here, without the window, its buttons and the desktop's
 * bar. The design uses this picture in the desktop row too, so a change shows in both.
 */
const tabletDesk = tabletScreen(
  { background: PAPER, ink: INK },
  `<div class="r" style="flex:1;align-items:stretch"><div class="c" style="width:330px;background:#FAF5EC;border-right:1px solid #EDE4D6;padding:26px 16px;gap:5px"><div class="r b" style="margin:0 16px 16px;color:${GREY};font-size:17px"><span>Five sheets</span>${icon("SquarePen", 23)}</div>${sidebar(0, 19)}</div>
    <div class="c g" style="padding:60px 64px 0"><span style="${text};font-size:54px;line-height:1.08;margin-bottom:32px">The Lighthouse</span>${prose(26, 6)}</div></div>`,
);

/** The same story after an evening with a red pencil. */
const marked = [
  [
    "she did not look at the sea once",
    `border-bottom:7px solid ${BLUSH};border-radius:0 0 60% 40%`,
  ],
  [
    "It never stopped.",
    `border:6px solid ${BLUSH};border-radius:50%;padding:4px 16px;margin:0 -16px`,
  ],
  [
    "She wrote everything down, he noticed,",
    `text-decoration:line-through;text-decoration-color:${BLUSH};text-decoration-thickness:6px`,
  ],
].reduce(
  (story, [words, style]) => story.replace(words!, `<span style="${style}">${words}</span>`),
  prose(39, 6),
);

/**
 * The place is CSS, such as "right:40px;top:394px", and is measured from the nearest positioned
 * element. That is why the boxes around the marked story are set to relative.
 */
const keep = (place: string) =>
  `<span style="position:absolute;${place};${italic};font-size:46px;color:${BLUSH};transform:rotate(-9deg)">keep!</span>`;

/**
 * The top of the scribbled word is a fixed number and does not follow the text. Other wording,
 * type size or column width above it calls for a new one, here and on the tablet.
 */
const marks = desktop(
  `<div style="position:relative;margin:70px auto 0;width:900px">${marked}${keep("right:40px;top:394px")}</div>`,
  PAPER,
);

/**
 * Shares the marked story with the desktop, type size included, so only the padding and the place
 * of the scribbled word are its own.
 */
const tabletMarks = tabletScreen(
  { background: PAPER, ink: INK },
  `<div style="position:relative;padding:56px 130px 0">${marked}${keep("right:40px;top:484px")}</div>`,
);

/**
 * All three rows of the design show this picture. The number of words is plain text and is not
 * counted from the story.
 */
const page = phoneScreen(
  { background: PAPER, ink: INK },
  `<div class="c" style="padding:12px 32px 0"><div class="r b" style="color:${GREY};height:46px">${icon("ChevronLeft", 27)}<span style="font-size:15px">184 words</span>${icon("Ellipsis", 25)}</div><span style="${text};font-size:44px;line-height:1.08;margin:16px 0 24px">The Lighthouse</span>${prose(22, 6)}</div>`,
);

/**
 * The times on the right are matched to the sheets by position. A sixth sheet needs a sixth time,
 * or its card reads "undefined".
 */
const sheets = phoneScreen(
  { background: "#FAF5EC", ink: INK },
  `<div class="c" style="padding:20px 26px 0"><span style="${text};font-size:52px">Sheets</span><div class="c" style="gap:14px;margin-top:22px">${SHEETS.map(
    ([title, first], index) =>
      `<div class="c" style="background:${PAPER};border-radius:22px;padding:21px 24px;box-shadow:0 3px 14px #5b3a2014"><div class="r b"><b style="font-size:21px">${title}</b><span style="font-size:15px;color:${GREY}">${["now", "Sun", "Fri", "May", "2019"][index]}</span></div><span style="${italic};font-size:21px;color:#7F766A;margin-top:6px">${first}</span></div>`,
  ).join(
    "",
  )}</div><div class="r m" style="position:absolute;right:28px;bottom:44px;width:78px;height:78px;border-radius:78px;background:${BLUSH};color:#fff;box-shadow:0 14px 30px #a03a2270">${icon("PenLine", 32)}</div></div>`,
);

/**
 * The sound wave is 31 bars, 12 pixels apart, the last ending at 366 of 372. Two sines multiplied
 * make the heights uneven, between 14 and 110, and each bar is centred in the height of 120: the
 * first is 14 high and starts at 53. As nothing is random, the markup stays the same from run to
 * run and the picture can come from the cache.
 */
const dictate = phoneScreen(
  { background: BLUSH, ink: "#FFFDF8" },
  `<div class="c" style="padding:44px 34px 0;height:860px"><span style="${text};font-size:45px;line-height:1.2">She did not look at the sea once. New line. Does it still work, <span style="opacity:.55">she said</span></span>
    <svg width="372" height="120" viewBox="0 0 372 120" fill="#FFFDF8" style="margin-top:auto">${Array.from(
      { length: 31 },
      (_, index) => {
        const tall = 14 + 96 * Math.abs(Math.sin(index * 0.7) * Math.sin(index * 0.31 + 0.6));
        return `<rect x="${index * 12}" y="${((120 - tall) / 2).toFixed(1)}" width="6" height="${tall.toFixed(1)}" rx="3"/>`;
      },
    ).join(
      "",
    )}</svg><div class="r m" style="margin:52px auto 0;width:96px;height:96px;border-radius:96px;background:${PAPER};color:${BLUSH}">${icon("Mic", 40, 2.2)}</div></div>`,
);

/**
 * The design asks for these by key, so a renamed key has to change there too. The two desks differ
 * in height and type size, 24 on the laptop and 22 on the wide screen, whose window is lower.
 */
export const pictures: Readonly<Record<string, Picture>> = {
  desk: writingDesk(LAPTOP_HEIGHT, 24),
  "wide-desk": writingDesk(WIDE_HEIGHT, 22),
  focus,
  "focus-page": focusPage,
  marks,
  "tablet-desk": tabletDesk,
  "tablet-focus": tabletFocus,
  "tablet-marks": tabletMarks,
  page,
  sheets,
  dictate,
};
