import { expect, test } from "vitest";
import { nestedUses } from "#test/drawing/nestedUses.ts";
import { repeatsTooMuch } from "./repeatsTooMuch.ts";

const svg = (content: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink">${content}</svg>`;

/** Ten parts of each level refer to the next, which `wrap` makes of them. */
function levels(
  count: number,
  reference: (id: string) => string,
  wrap: (id: string, parts: string) => string,
): string {
  const all = Array.from({ length: count }, (_, level) =>
    wrap(`p${level}`, `<path d="M0 0h9v9z" ${reference(`p${level + 1}`)}/>`.repeat(10)),
  );
  return svg(`${all.join("")}<path d="M0 0h9v9z" ${reference("p0")}/>`);
}

const pattern = (id: string, parts: string) => `<pattern id="${id}">${parts}</pattern>`;
const mask = (id: string, parts: string) => `<mask id="${id}">${parts}</mask>`;
const everyOther = Array.from({ length: 12 }, (_, id) => id);
const embedded = `data:image/svg+xml,${encodeURIComponent(nestedUses(9))}`;

function styledMasks(sheet: (rules: string) => string): string {
  const rules = everyOther.map((id) => `svg|path.p${id} { mask: url(#p${id}) }`).join("");
  const style = `<style>@namespace svg "http://www.w3.org/2000/svg"; ${sheet(rules)}</style>`;
  return levels(9, (id) => `class="${id}"`, mask).replace("<mask", `${style}<mask`);
}

test.each([
  ["uses", nestedUses(9)],
  [
    "uses in the older notation",
    nestedUses(9)
      .replaceAll("href", "xlink:href")
      .replace("<svg", '<svg xmlns:xlink="http://www.w3.org/1999/xlink"'),
  ],
  ["patterns", levels(9, (id) => `fill="url(#${id})"`, pattern)],
  ["masks in styles", levels(9, (id) => `style="mask: url('#${id}')"`, mask)],
  ["masks in a style sheet", styledMasks((rules) => rules)],
  ["masks in a condition of a style sheet", styledMasks((rules) => `@media all { ${rules} }`)],
  ["pictures in the picture", svg(`<image href="${embedded}"/>`)],
  ["pictures in its styles", svg(`<rect style="mask-image: url('${embedded}')"/>`)],
  ["encoded pictures", svg(`<image href="data:image/svg+xml;base64,${btoa(nestedUses(9))}"/>`)],
  [
    "groups that all hold each other",
    svg(
      everyOther
        .map((id) => {
          const others = everyOther.filter((other) => other !== id);
          return `<g id="g${id}">${others.map((other) => `<use href="#g${other}"/>`).join("")}</g>`;
        })
        .join(""),
    ),
  ],
  [
    "style rules that each hold for all elements",
    svg(`<style>${"*{fill:url(#a)}".repeat(1000)}</style>${"<g/>".repeat(10_000)}`),
  ],
  [
    "an endless chain",
    svg(
      everyOther
        .concat(Array.from({ length: 3000 }, (_, i) => i + 12))
        .map((id) => `<g id="c${id}"><use href="#c${id + 1}"/></g>`)
        .join(""),
    ),
  ],
])("%s that stand for more than can be drawn", (_, markup) => {
  expect(repeatsTooMuch(markup)).toBe(true);
});

test.each([
  ["a picture with a thousand repeated parts", nestedUses(3)],
  [
    "a large drawing with a gradient in all its parts",
    svg(
      `<linearGradient id="g">${"<stop/>".repeat(20)}</linearGradient>${'<path fill="url(#g)"/>'.repeat(9000)}`,
    ),
  ],
  ["a photo", svg('<image href="data:image/png;base64,AAAA"/>'.repeat(30_000))],
  ["a part that holds itself", svg('<g id="a"><rect/><use href="#a"/></g>')],
  ["no markup", "#"],
])("%s is drawn", (_, markup) => {
  expect(repeatsTooMuch(markup)).toBe(false);
});
