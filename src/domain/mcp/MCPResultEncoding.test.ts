/*
 * Fills a payload out of order and checks that its text and structured content come out sorted.
 */
import { expect, test } from "vitest";
import { MCPResultEncoding } from "./MCPResultEncoding.ts";

test("an answer is the same whatever the order in which it was filled", () => {
  const answer = MCPResultEncoding.result({
    b: 1,
    a: undefined,
    c: null,
    B: "é\n",
    _: true,
    d: [{ z: 1, y: 2 }],
  });
  expect(answer).toEqual({
    content: [{ type: "text", text: '{"B":"é\\n","_":true,"b":1,"c":null,"d":[{"y":2,"z":1}]}' }],
    structuredContent: { B: "é\n", _: true, b: 1, c: null, d: [{ y: 2, z: 1 }] },
  });
  // Checked apart because `toEqual` ignores key order; capitals sort before "_" and small letters.
  expect(Object.keys(answer.structuredContent!)).toEqual(["B", "_", "b", "c", "d"]);
});
