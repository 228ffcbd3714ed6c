/*
 * Sends values through packing, joining, splitting and unpacking, and expects them back unchanged,
 * or an error where a value can't be sent or bytes are missing.
 */
import { expect, test } from "vitest";
import { joinMessage, packMessage, splitMessage } from "./messageBytes.ts";

const roundTrip = (value: unknown): unknown =>
  splitMessage(Buffer.concat(joinMessage(packMessage(value))));

test.each([
  ["an absent value among others", [1, undefined, null]],
  ["an absent value alone", undefined],
  ["lists that look like marks", ["\u0000", ["\u0000"], ["\u0000", 3]]],
  ["keys with a meaning of their own", JSON.parse('{"__proto__": {"a": [1]}}')],
  ["texts beyond ASCII", { "größe 📐": "\u2028" }],
  [
    "long texts",
    [`\uFEFFgröße 📐${"x".repeat(20_000)}`, new Uint8Array(0).length, "\uD800".repeat(10_000)],
  ],
])("%s arrives unchanged", (_, value) => {
  // Strict equality also tells an undefined entry from a missing one.
  expect(roundTrip(value)).toStrictEqual(value);
});

test("byte arrays arrive in their places", () => {
  const sent = {
    a: [new Uint8Array([1, 2]), "x"],
    b: { c: new Uint8Array(), d: new Uint8Array([3]) },
  };
  const arrived = roundTrip(sent) as typeof sent;
  // What arrives is a view of the joined Buffer, not a plain Uint8Array, so the bytes are compared
  // as lists.
  expect([...(arrived.a[0] ?? [])]).toEqual([1, 2]);
  expect(arrived.b.c).toHaveLength(0);
  expect([...arrived.b.d]).toEqual([3]);
});

test("what can't be told as data is refused", () => {
  expect(() => packMessage([() => 1])).toThrow("A function can't be sent");
});

test("a message cut short is refused", () => {
  // The text announces 10 bytes; with the last one cut off, 9 remain and unpacking throws.
  const bytes = Buffer.concat(joinMessage(packMessage([new Uint8Array(10)])));
  expect(() => splitMessage(bytes.subarray(0, -1))).toThrow("lacks some of its bytes");
});
