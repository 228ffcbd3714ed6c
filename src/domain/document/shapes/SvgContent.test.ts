import { expect, test } from "vitest";
import { SvgContent } from "./SvgContent.ts";

test.each([
  ['  <svg onload="x()" width="5"/>\n', '<svg width="5"/>'],
  ["<svg><SCRIPT type='a'>\nrun()\n</Script><path/></svg>", "<svg><path/></svg>"],
  ["<svg><a onclick = 'x' on_y=\"z\"/></svg>", "<svg><a/></svg>"],
  ["<svg><scr<script></script>ipt>run()</script></svg>", "<svg></svg>"],
  ['<svg o onclick="a"nclick="b"/>', "<svg/>"],
])("%j is cleaned to %j", (markup, cleaned) => {
  expect(SvgContent.sanitize(markup)).toBe(cleaned);
});

test.each([
  ["opening tags without an end", "<script"],
  ["blanks", " "],
  ["handlers without a value", " onclick= "],
  ["scripts within scripts", "<scr", "<script></script>", "ipt></script>"],
])("the largest markup full of %s is cleaned at once", (_, ...parts) => {
  const [left = "", middle = "", right = ""] = parts;
  const count = Math.floor((SvgContent.MAX_BYTES - 20) / (left + right).length);
  const markup = `<svg>${left.repeat(count)}${middle}${right.repeat(count)}</svg>`;
  // The processor's own time: what other programs take of it doesn't count.
  const start = process.cpuUsage();
  SvgContent.sanitize(markup);
  expect(process.cpuUsage(start).user / 1000).toBeLessThan(1000);
});

test("markup is refused for its size in bytes first, then for not being SVG", () => {
  const filling = "é".repeat((SvgContent.MAX_BYTES - 4) / 2);
  expect(SvgContent.problem(`<svg${filling}`)).toBeUndefined();
  expect(SvgContent.problem(`<svg${filling}.`)).toBe("tooLarge");
  expect(SvgContent.problem(`.....${filling}`)).toBe("tooLarge");
  expect(SvgContent.problem("<SVG/>")).toBe("notSvg");
});

test.each([
  ["viewBox='0,0 ,\t100\n50'", { width: 100, height: 50 }],
  ['viewBox = "0 0 1e2 .5"', { width: 4000, height: 20 }],
  ['viewBox="0 0 3 2"', { width: 30, height: 20 }],
  ['viewBox="0 0 0 0"', { width: 20, height: 20 }],
  ['viewBox="0 0 100"', { width: 300, height: 150 }],
  ['viewbox="0 0 100 50"', { width: 300, height: 150 }],
])("artwork with %s is %o", (attribute, size) => {
  const decoded = { width: 300, height: 150 };
  expect(SvgContent.naturalSize(`<svg ${attribute}/>`, decoded)).toEqual(size);
});
