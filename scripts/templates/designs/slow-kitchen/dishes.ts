/** Dishes seen from above, each as SVG in a box of 400 by 400. */
import { LEAVES } from "../../kit/leaves.ts";
import { at } from "../../kit/paths.ts";
import { seededRandom } from "../../kit/random.ts";

/**
 * Sets count copies evenly around the middle of the box. SVG applies the transforms from right to
 * left: a copy is first moved up by radius, then turned about 200 200. So draw must return
 * something centred on 200 200. With 12 copies at radius 122, index 3 gets a turn of 90 and lands
 * at 322, 200. The copy itself is turned as well, which lets its pattern follow the circle.
 */
function ring(count: number, radius: number, draw: (turn: number) => string): string {
  return Array.from({ length: count }, (_, index) => {
    const turn = (index * 360) / count;
    return `<g transform="rotate(${at(turn)} 200 200) translate(0 ${-radius})">${draw(turn)}</g>`;
  }).join("");
}

/**
 * Must come first in a dish, since it fills nearly the whole box and would cover what was drawn
 * before. The gradient's id is repeated wherever two plates share a page, as pasta and soup do on
 * the larder screen; the definitions are identical, so it makes no difference which of them is
 * found.
 */
const PLATE = `<radialGradient id="pl" cx=".42" cy=".36" r=".75"><stop offset=".6" stop-color="#FFFDF8"/><stop offset="1" stop-color="#E2D8C8"/></radialGradient>
  <circle cx="200" cy="200" r="196" fill="url(#pl)"/><circle cx="200" cy="200" r="190" fill="none" stroke="#3E5A78" stroke-width="3"/><circle cx="200" cy="200" r="146" fill="#F1EADD"/><circle cx="198" cy="197" r="143" fill="#FBF7EF"/>`;

/**
 * The point x, y is what the leaf turns and scales around; the shape is shifted by -100 -150 to
 * bring its own point 100, 150 there. At size 46 the scale is 0.23, so the stem of 250 units comes
 * out 57.5 long.
 */
function basil(x: number, y: number, size: number, turn: number, green = "#3F7A3C"): string {
  return `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${at(size / 200)})"><path d="${LEAVES.drop}" transform="translate(-100 -150)" fill="${green}"/><path d="M0 140V-110" stroke="#2A5A2B" stroke-width="9"/></g>`;
}

/** What the bars of a grill leave on a slice. */
const BURNS = `<path d="M-68 -40H68M-80 0H80M-68 40H68" stroke="#7A3E12" stroke-opacity=".7" stroke-width="11" stroke-linecap="round"/>`;

/**
 * Drawn with a radius of 100 around the origin and scaled afterwards, so the rind, the wedges and
 * the burns keep their proportions at any size. Radius 56 gives a scale of 0.56.
 */
function lemon(x: number, y: number, radius: number, isGrilled = false): string {
  // Nine wedges at steps of 40 degrees close the full circle; another number of wedges needs
  // another step.
  const wedges = Array.from(
    { length: 9 },
    (_, index) =>
      `<path d="M0 -7L-15 -70Q0 -84 15 -70Z" fill="#F6CE3C" transform="rotate(${index * 40})"/>`,
  );
  // The burns go last, over the wedges. Their bars reach 80 from the middle, plus half a stroke,
  // and so stay inside the pale flesh of radius 91.
  return `<g transform="translate(${x} ${y}) scale(${at(radius / 100)})"><circle r="100" fill="#F0B823"/><circle r="91" fill="#FFF3C4"/>${wedges.join("")}${isGrilled ? BURNS : ""}</g>`;
}

function pasta(): string {
  // A fixed seed gives the same heap of strands on each run. The draws are taken in sequence, so
  // adding, dropping or swapping one below changes the strands after it too.
  const random = seededRandom(8);
  const colors = ["#F2CF7E", "#E9BE63", "#F8DD9A", "#DDAE52"];
  return Array.from({ length: 90 }, (_, index) => {
    // Between 12 and 104. The square root favours the long radii, which spreads the strands
    // outwards instead of crowding them in the middle: a draw of 0.25 gives 58, not 35.
    const radius = 12 + 92 * Math.sqrt(random());
    const turn = random(0, 360);
    const sweep = random(0.5, 1.1);
    // A strand's own centre strays up to 18 each way from the middle of the plate. Its ends lie
    // one radius from there, so at most about 130 from the middle, within the plate's inner circle
    // of 143.
    const [x, y] = [200 + random(-18, 18), 200 + random(-18, 18)];
    // The strand starts at angle 0 and ends at sweep * 3 radians, from 1.5 to 3.3. With radius 58
    // and sweep 0.5 the end is near 4.1, 57.9.
    const end = [radius * Math.cos(sweep * 3), radius * Math.sin(sweep * 3)].map(at).join(" ");
    return `<path d="M${at(radius)} 0A${at(radius)} ${at(radius * 0.9)} 0 0 1 ${end}" fill="none" stroke="${colors[index % 4]}" stroke-width="8" stroke-linecap="round" transform="translate(${at(x)} ${at(y)}) rotate(${at(turn)})"/>`;
  }).join("");
}

/**
 * Like the lemon, drawn at radius 100 and scaled. The five seed chambers stand 72 degrees apart.
 * Inside ring() it has to be placed at 200, 200.
 */
const tomato = (x: number, y: number, radius: number) =>
  `<g transform="translate(${x} ${y}) scale(${at(radius / 100)})"><circle r="100" fill="#C7331F"/><circle r="86" fill="#E4573A"/>${[0, 72, 144, 216, 288].map((turn) => `<path d="M0 -18C26 -28 28 -66 0 -72C-28 -66 -26 -28 0 -18Z" fill="#F28A55" transform="rotate(${turn})"/>`).join("")}<circle r="12" fill="#F6B48A"/></g>`;

/**
 * Has a fixed size, unlike its neighbours: x and y place it, and turn only makes two copies of the
 * same outline look different.
 */
const egg = (x: number, y: number, turn: number) =>
  `<g transform="translate(${x} ${y}) rotate(${turn})"><path d="M-62 -20C-70 -66 -14 -82 18 -70C62 -62 84 -22 66 16C62 58 14 78 -22 66C-66 62 -82 22 -62 -20Z" fill="#FFFBF1"/><circle cx="2" cy="-2" r="30" fill="#F5A51F"/><circle cx="-7" cy="-12" r="9" fill="#FFD27A"/></g>`;

/**
 * Layers are painted in the order they are joined, so the garnish comes last. The strings have no
 * svg element around them: dish() adds one for the screens, and drawing() takes them for the
 * design. In the tart, the outer tomatoes sit at 122 with a radius of 39 and reach 161, just
 * inside the filling of 164; being closer together than they are wide, they overlap.
 */
export const DISHES = {
  pasta: `${PLATE}${pasta()}${tomato(150, 176, 26)}${tomato(238, 150, 22)}${tomato(226, 246, 28)}${basil(196, 196, 46, 30)}${basil(176, 232, 38, -70)}${basil(256, 204, 34, 110)}`,
  tart: `<circle cx="200" cy="200" r="194" fill="#C98A45"/><circle cx="200" cy="200" r="190" fill="#E2AE69" stroke="#C98A45" stroke-width="7" stroke-dasharray="13 9"/><circle cx="200" cy="200" r="164" fill="#F5DFB0"/>${ring(12, 122, () => tomato(200, 200, 39))}${ring(6, 56, () => tomato(200, 200, 36))}${tomato(200, 200, 30)}${basil(150, 130, 44, 40)}${basil(262, 238, 44, -100)}${basil(236, 126, 34, 160)}`,
  eggs: `<circle cx="200" cy="200" r="196" fill="#1E1D1F"/><circle cx="200" cy="200" r="178" fill="#2C2B2E"/><circle cx="200" cy="200" r="178" fill="none" stroke="#47454A" stroke-width="3"/>${lemon(268, 116, 56, true)}${lemon(112, 262, 50, true)}${egg(138, 146, 10)}${egg(252, 252, 80)}${basil(196, 330, 34, 100)}${basil(330, 190, 34, -20)}${basil(196, 66, 30, 60)}`,
  soup: `${PLATE}<circle cx="200" cy="200" r="138" fill="#E0792B"/><circle cx="200" cy="200" r="126" fill="#EE9440"/><path d="M118 214C130 140 232 118 268 176C292 226 232 270 190 248C160 230 186 190 216 206" fill="none" stroke="#FFF1DA" stroke-width="13" stroke-linecap="round"/>${basil(246, 250, 34, 50)}${basil(160, 150, 30, -40)}${ring(7, 96, () => '<circle cx="200" cy="200" r="5" fill="#4E7A33"/>')}`,
  lemons: `${lemon(138, 150, 96)}${lemon(270, 244, 104)}${basil(244, 92, 90, 60)}${basil(110, 290, 80, -130)}`,
} as const;

/**
 * Follows the keys above, so a new dish is accepted everywhere once it is added there.
 */
export type Dish = keyof typeof DISHES;

/**
 * The viewBox does the scaling: at size 112 one unit of the drawing is 0.28 pixels. The style goes
 * unescaped into a double-quoted attribute and therefore must not contain double quotes.
 */
export function dish(name: Dish, size: number, style = ""): string {
  return `<svg width="${size}" height="${size}" viewBox="0 0 400 400" style="${style}">${DISHES[name]}</svg>`;
}
