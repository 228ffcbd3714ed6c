/** "Platform", a planner for journeys by train. */
import { landscape } from "../../kit/landscape.ts";
import { curve, type XY } from "../../kit/paths.ts";
import { seededRandom } from "../../kit/random.ts";
import { icon, phoneScreen, tabBar, tabletScreen, type Picture } from "../../kit/screens.ts";

import { CREAM, PINE, RED, SEA, train } from "./train.ts";

/**
 * The look that the screens start from. The ticket screen and the tablets spread it and then add
 * or replace a value.
 */
const LOOK = { background: "#FFFAF0", ink: PINE, font: "Outfit Regular" };
/**
 * Like mono below, it ends without a semicolon, which the style that uses it adds.
 */
const serif = "font-family:'Young Serif Regular';font-weight:400";
const mono = "font-family:'Courier Prime Bold'";
const GREY = "#7A8B80";

/**
 * Takes the position of the highlighted tab, counted from 0.
 */
const tabs = (chosen: number) =>
  tabBar(
    [
      ["TrainFront", "Trips"],
      ["Map", "Map"],
      ["Ticket", "Tickets"],
    ],
    chosen,
    { accent: RED, muted: "#A3B0A4", background: "#FFFAF0" },
  );

/**
 * Returns bare markup and not a finished screen, so that the phone can show it as it is and the
 * tablet can enlarge the same list.
 */
function journeyOf(): string {
  // Time, place, note and whether the train has passed. Passed stops must come first, because the
  // filled line runs on from each of them to the next stop. Times and places also stand in the
  // timetable of the design, so change them in both.
  const stops: readonly (readonly [string, string, string, boolean])[] = [
    ["07:12", "Lisboa", "Coffee on platform 3", true],
    ["12:40", "Salamanca", "Two hours. Lunch.", true],
    ["19:05", "Irún", "Walk over the border", false],
    ["22:30", "Bordeaux", "Bunk by the window", false],
    ["08:16", "Genève", "Wake up to a lake", false],
  ];
  // The connecting line starts at 24 and is 88 long, so it ends at 112, beyond its row of 98 and
  // behind the next dot, which begins at 98 + 8 = 106. The z-index keeps the dots above the lines.
  // The last stop, index 4, has no line, so that number must follow the length of the list.
  const rows = stops.map(
    (
      [time, place, note, passed],
      index,
    ) => `<div class="r" style="gap:18px;height:98px;align-items:flex-start;position:relative"><span style="${mono};font-size:18px;width:58px;padding-top:5px;${passed ? `color:${GREY}` : ""}">${time}</span>
      <i style="position:absolute;left:86px;top:8px;width:18px;height:18px;border-radius:18px;border:4px solid ${RED};background:${passed ? RED : "#FFFAF0"};z-index:1"></i>${index < 4 ? `<i style="position:absolute;left:93px;top:24px;width:4px;height:88px;background:${passed ? RED : "#E6D9C2"}"></i>` : ""}
      <div class="c" style="margin-left:42px"><span style="${serif};font-size:27px;line-height:1.05">${place}</span><span style="font-size:17px;color:${GREY};margin-top:5px">${note}</span></div></div>`,
  );
  return `<div class="c" style="padding:16px 30px 0"><span style="font-size:17px;color:${RED}">Three days, five trains</span>
    <span style="${serif};font-size:47px;line-height:1.02;margin:6px 0 34px">The long way to Geneva</span>${rows.join("")}</div>`;
}

/**
 * Draws a square that looks like a ticket code. Its cells are filled at random from a fixed seed,
 * so it carries no data.
 */
function codeOf(size: number): string {
  const random = seededRandom(64);
  const cells = Array.from({ length: 21 * 21 }, (_, index) => {
    // Turns the running index into column and row: 43 becomes column 1, row 2.
    const [x, y] = [index % 21, Math.floor(index / 21)];
    // Keeps three 7 by 7 corners free for the markers; the far ones start at 14 because 21 - 7 =
    // 14. Corner cells skip the random call, so another corner size would change the pattern
    // everywhere else too.
    const isCorner = (x < 7 && y < 7) || (x > 13 && y < 7) || (x < 7 && y > 13);
    return !isCorner && random() < 0.48 ? `M${x} ${y}h1v1h-1Z` : "";
  });
  // Three nested squares of 7, 5 and 3. Under the even-odd rule the middle one becomes a hole and
  // the inner one is solid again, which gives a ring with a block inside.
  const corner = (x: number, y: number) =>
    `<path d="M${x} ${y}h7v7h-7ZM${x + 1} ${y + 1}v5h5v-5ZM${x + 2} ${y + 2}h3v3h-3Z" fill-rule="evenodd"/>`;
  // The cells are not a whole number of pixels wide, 212 / 21 being about 10.1, so crisp edges
  // keep faint seams from showing between neighbours.
  return `<svg width="${size}" height="${size}" viewBox="0 0 21 21" fill="${PINE}" shape-rendering="crispEdges"><path d="${cells.join("")}"/>${corner(0, 0)}${corner(14, 0)}${corner(0, 14)}</svg>`;
}

function ticketOf(): string {
  const field = (name: string, value: string) =>
    `<div class="c"><span style="font-size:14px;color:${GREY}">${name}</span><span style="${mono};font-size:25px;margin-top:3px">${value}</span></div>`;
  // The carriage is shrunk to 0.17 and starts 60 left of the picture, so its end is cut off as if
  // it were passing through. The rail is placed with the same factor, at 176 + height * 0.17 - 2,
  // and a new scale must go into both places.
  const { content, height } = train(1);
  // The notches at the tear line are circles in the colour of the screen behind. Each is 30 wide
  // and stands 15 outside the card, whose hidden overflow cuts away the outer half.
  return `<div class="c" style="margin:22px 26px 0;background:#FFFAF0;border-radius:32px;overflow:hidden;height:820px">
    <svg width="388" height="240" viewBox="0 0 388 240">${landscape(388, 240, { sky: ["#F5C48B", "#FBE6BF"], ridges: ["#C9B98A", "#7FA08A", "#3F7263"], sun: { x: 0.75, y: 0.3, size: 0.06, color: "#FFF6DD" }, rough: 0.2, seed: 71 })}<g transform="translate(-60 176) scale(.17)">${content}</g><path d="M0 ${176 + height * 0.17 - 2}H388" stroke="#20302C" stroke-width="3"/></svg>
    <div class="c" style="padding:24px 28px;gap:22px"><div class="r b"><span style="${serif};font-size:33px">Bordeaux</span>${icon("ArrowRight", 26)}<span style="${serif};font-size:33px">Genève</span></div>
      <div class="r b">${field("Leaves", "22:30")}${field("Coach", "14")}${field("Bunk", "62")}</div></div>
    <div class="r" style="position:relative;height:30px"><i style="position:absolute;left:-15px;width:30px;height:30px;border-radius:30px;background:${SEA}"></i><i style="position:absolute;right:-15px;width:30px;height:30px;border-radius:30px;background:${SEA}"></i><i class="g" style="margin:0 28px;border-top:4px dotted #D9CCB2"></i></div>
    <div class="c" style="align-items:center;gap:20px;padding-top:18px"><span style="font-size:19px;color:${GREY}">Good night. We’ll wake you.</span>${codeOf(212)}</div></div>`;
}

/**
 * The background has to be the same colour as the notches in the ticket, or they would look like
 * spots and not like holes.
 */
const ticket = phoneScreen({ ...LOOK, background: SEA }, ticketOf());

/**
 * Points in the coordinates of the 440 by 956 map, in order of travel. Places are found by index:
 * 0, 2, 3, 4 and 6 carry a name, while 1 and 5 just bend the line. A point put in between shifts
 * those indices and the number of travelled legs.
 */
const ROUTE: readonly XY[] = [
  [50, 690],
  [120, 600],
  [210, 560],
  [232, 430],
  [262, 300],
  [330, 262],
  [390, 190],
];

/** So many legs lie behind the train: the rest is dotted. */
const TRAVELLED = 3;

/**
 * Any width above 500 counts as a tablet. It then shows a viewBox of 560 by 747, close to the 3 to
 * 4 shape of 1032 by 1376, and the card moves from the top to the bottom and grows by half. The
 * land is drawn past the phone's edges so that the wider view is filled as well.
 */
function mapOf(width: number, height: number): string {
  // Splitting at C leaves the starting move in element 0 and one curve in each element after it.
  // The solid part takes elements 0 to 3, which is the start and three legs. The dotted part needs
  // a move of its own, so it begins again at point 3, 232 430, with the legs that remain.
  const legs = curve(ROUTE).split("C");
  // Side 1 writes the name to the right of the dot and -1 to the left, with the text anchored at
  // the end nearest the dot. That keeps the 18 between them whatever the length of the name.
  const place = ([x, y]: XY, name: string, side: 1 | -1) =>
    `<circle cx="${x}" cy="${y}" r="9" fill="#FFFAF0" stroke="${RED}" stroke-width="5"/><text x="${x + side * 18}" y="${y + 8}" text-anchor="${side > 0 ? "start" : "end"}" font-family="Young Serif Regular" font-size="24" fill="${PINE}">${name}</text>`;
  return `<svg width="${width}" height="${height}" viewBox="${width > 500 ? "-60 120 560 747" : "0 0 440 956"}" style="position:absolute;left:0;top:0;background:#BFE0E0">
    <path d="M60 1000C30 930 10 880 22 820C34 780 16 740 30 700C40 650 24 590 32 540C38 500 20 460 40 440C110 424 170 452 206 430C228 410 196 340 190 290C184 230 120 216 130 160C150 120 220 140 262 96C290 60 330 40 640 30V620C440 640 400 600 360 610C330 620 330 680 290 730C250 780 250 860 180 890C120 910 90 880 60 1000Z" fill="${CREAM}"/>
    <path d="M250 470C300 440 360 470 410 452M160 646C196 664 240 636 282 654M346 330C376 348 396 312 426 318" fill="none" stroke="#E2CFA6" stroke-width="16" stroke-linecap="round"/>
    <g fill="none" stroke="${RED}" stroke-width="7" stroke-linecap="round"><path d="${legs.slice(0, TRAVELLED + 1).join("C")}"/><path d="M${ROUTE[TRAVELLED]!.join(" ")}C${legs.slice(TRAVELLED + 1).join("C")}" stroke-dasharray="1 14"/></g>
    ${place(ROUTE[0]!, "Lisboa", 1)}${place(ROUTE[2]!, "Salamanca", 1)}${place(ROUTE[3]!, "Irún", 1)}${place(ROUTE[4]!, "Bordeaux", -1)}${place(ROUTE[6]!, "Genève", -1)}</svg>
    <div class="c" style="position:absolute;left:22px;${width > 500 ? "bottom:36px;zoom:1.5" : "top:66px"};width:396px;background:#FFFAF0;border-radius:28px;padding:16px 24px;box-shadow:0 12px 40px #12372a30"><span style="${serif};font-size:30px;line-height:1.05">Sit on the left</span><span style="font-size:17px;color:${GREY};margin-top:7px">From Irún on, that’s where the sea is.</span></div>`;
}

function placesOf(): string {
  // The seed shapes the land and also places the sun: 82 leaves 2 when divided by 5 and gives 0.2
  // + 2 / 8 = 0.45, while 84 gives 0.7. A new seed therefore moves the sun as well.
  const card = (
    name: string,
    note: string,
    seed: number,
    colors: readonly string[],
    sky: readonly string[],
  ) =>
    `<div style="position:relative;border-radius:26px;overflow:hidden;color:#fff"><svg width="384" height="212" viewBox="0 0 384 212">${landscape(384, 212, { sky, ridges: colors, sun: { x: 0.2 + (seed % 5) / 8, y: 0.3, size: 0.05, color: "#FFF6DD" }, rough: 0.3, seed })}</svg>
     <i style="position:absolute;inset:80px 0 0;background:linear-gradient(#12372a00,#12372ae0)"></i><div class="c" style="position:absolute;left:20px;bottom:15px"><span style="${serif};font-size:29px;line-height:1.1">${name}</span><span style="font-size:16px">${note}</span></div></div>`;
  // The tab bar follows the column and is not inside it, so the side padding of 28 does not narrow
  // it. The cards are 384 wide, which is 440 less that padding twice.
  return `<div class="c" style="padding:16px 28px 0;gap:14px"><span style="${serif};font-size:45px;line-height:1.02;margin-bottom:8px">Get off here</span>
    ${card("Óbidos", "For the cherry liqueur", 82, ["#E9A86B", "#B8684A", "#6F3B35"], ["#F5B56B", "#FCE2B5"])}
    ${card("Hendaye", "For a swim before noon", 84, ["#8FC2C0", "#4C8F94", "#1F5A5F"], ["#8FC7D8", "#F3EBD0"])}
    ${card("Annecy", "For no reason at all", 87, ["#B7A6C9", "#6F7FA6", "#33506B"], ["#C6B4DA", "#FBE3D2"])}</div>${tabs(0)}`;
}

const places = phoneScreen(LOOK, placesOf());

/**
 * Typed by plain string keys, so the compiler does not catch a wrong name in the design. The
 * tablet journey is the phone list at 1.75 times its size, and the tablet map passes a width that
 * takes the wide branch of mapOf.
 */
export const pictures: Readonly<Record<string, Picture>> = {
  journey: phoneScreen(LOOK, journeyOf()),
  ticket,
  map: phoneScreen(LOOK, mapOf(440, 956)),
  places,
  "tablet-journey": tabletScreen(
    { ...LOOK, scale: 1.4 },
    `<div style="zoom:1.75;padding:16px 60px">${journeyOf()}</div>`,
  ),
  "tablet-map": tabletScreen({ ...LOOK, scale: 1.4 }, mapOf(1032, 1376)),
};
