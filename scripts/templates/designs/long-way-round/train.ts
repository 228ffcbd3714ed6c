import { at } from "../../kit/paths.ts";
import { seededRandom } from "../../kit/random.ts";

export const CREAM = "#F8EBD3";
export const PINE = "#123A31";
export const RED = "#DB4A2B";
export const SEA = "#2F7C86";
const MUSTARD = "#E8A735";

const HEIGHT = 380;

/** Whoever looks out of a window. */
function passenger(x: number, index: number): string {
  const [skin, hair, coat] = [
    ["#E9B58F", "#3B2417", SEA],
    ["#8D5A3C", "#1D130E", MUSTARD],
    ["#F3CDAE", "#C9772B", PINE],
    ["#B97A55", "#E9E2D5", "#8A3B5C"],
  ][index % 4]!;
  return `<g transform="translate(${at(x)} 100)"><path d="M-44 100C-44 62 -24 52 0 52S44 62 44 100Z" fill="${coat}"/><circle cy="28" r="26" fill="${skin}"/><path d="M-28 26A28 28 0 0 1 28 26C14 18 -8 22 -28 26Z" fill="${hair}"/></g>`;
}

function carriage(x: number, index: number, length: number): string {
  const random = seededRandom(index + 5);
  const windows = Array.from({ length: Math.floor((length - 70) / 166) }, (_, place) => {
    const left = 46 + place * 166;
    const someone = random() < 0.62 ? passenger(left + 72, index * 3 + place) : "";
    return `<rect x="${left}" y="84" width="144" height="116" rx="18" fill="#FFE7B0"/>${someone}`;
  });
  const wheels = [120, 220, length - 220, length - 120].map(
    (middle) =>
      `<circle cx="${middle}" cy="352" r="38" fill="#20302C"/><circle cx="${middle}" cy="352" r="14" fill="#7C8C86"/>`,
  );
  return `<g transform="translate(${x} 0)">${wheels.join("")}<rect width="${length - 26}" height="330" y="10" rx="34" fill="${RED}"/><rect y="232" width="${length - 26}" height="40" fill="${CREAM}"/><rect x="24" width="${length - 74}" height="22" rx="11" fill="#A9341B"/>${windows.join("")}<rect x="${length - 28}" y="250" width="30" height="24" fill="#20302C"/></g>`;
}

interface Drawing {
  readonly content: string;
  readonly width: number;
  readonly height: number;
}

/** So many carriages behind an engine that goes to the right, as SVG content. */
export function train(count: number, length = 900): Drawing {
  const front = count * length;
  const carriages = Array.from({ length: count }, (_, index) =>
    carriage(index * length, index, length),
  );
  const engine = `<g transform="translate(${front} 0)">${[120, 220, 560, 660].map((middle) => `<circle cx="${middle}" cy="352" r="38" fill="#20302C"/><circle cx="${middle}" cy="352" r="14" fill="#7C8C86"/>`).join("")}
    <path d="M34 10H470C640 10 760 130 800 262C812 306 800 340 760 340H34Q0 340 0 306V44Q0 10 34 10Z" fill="${RED}"/><path d="M0 232H790C800 256 804 264 803 272H0Z" fill="${CREAM}"/>
    <path d="M420 66H500C590 72 650 130 680 196H420Z" fill="#BFE4EA"/><path d="M500 196C500 150 530 140 556 140S608 150 612 196Z" fill="${PINE}"/><circle cx="556" cy="116" r="26" fill="#E9B58F"/><path d="M526 108H588L580 88H536Z" fill="${PINE}"/><circle cx="752" cy="300" r="20" fill="#FFE7B0"/>
    <rect x="46" y="84" width="144" height="116" rx="18" fill="#FFE7B0"/><rect x="226" y="84" width="144" height="116" rx="18" fill="#FFE7B0"/>${passenger(118, 2)}</g>`;
  return {
    content: carriages.join("") + engine,
    width: front + 820,
    height: HEIGHT + 14,
  };
}
