import { expect, test } from "vitest";
import type { JsonRecord, Stored } from "./json.ts";
import { JsonObject } from "./JsonObject.ts";
import { jsonText } from "./jsonText.ts";
import { JsonWriter } from "./JsonWriter.ts";

const read = (value: JsonRecord) => new JsonObject(value, "Thing");
const identity = <T>(value: T): T => value;

test.each<[string, (object: JsonObject) => unknown]>([
  ["Thing.none: expected string", (o) => o.string("none")],
  ["Thing.null: expected number", (o) => o.number("null")],
  ["Thing.text: expected number", (o) => o.number("text")],
  ["Thing.huge: expected number", (o) => o.number("huge")],
  ["Thing.huge must be a number", (o) => o.optNumber("huge")],
  ["Thing.text must be a boolean", (o) => o.optBool("text")],
  ["Thing.list must be a string", (o) => o.optString("list")],
  ["Thing.list must be a string", (o) => o.optEnum("list", ["a"])],
  ['Thing.text: unknown value "a"', (o) => o.optEnum("text", ["b"])],
  ['Thing.list: unknown value "[3]"', (o) => o.optEnumArray("list", ["a"])],
  ["Thing.text: expected array", (o) => o.optArray("text", identity)],
  ["Thing.list must be an object", (o) => o.optRecord("list", identity)],
])("fails with %s", (message, work) => {
  const object = read({ text: "a", null: null, list: ["a", [3]], huge: Infinity });
  expect(() => work(object)).toThrow(new Error(message));
});

test("an optional key that holds null counts as absent", () => {
  const object = read({ key: null });
  expect(object.has("key")).toBe(false);
  expect(object.get("key")).toBeNull();
  expect([object.optString("key"), object.optArray("key", identity)]).toEqual([
    undefined,
    undefined,
  ]);
});

test("lossy readers leave out what doesn't decode", () => {
  const object = read({ list: ["a", 3, "b"], number: 3 });
  const text = (value: unknown) =>
    new JsonObject({ value: value as string }, "Item").string("value");
  expect(object.lossyArray("list", text)).toEqual(["a", "b"]);
  expect(object.lossyArray("number", text)).toEqual([]);
  expect(object.lossyString("number")).toBeUndefined();
});

test("keys never asked for ride along and are written back, but not over a written one", () => {
  const object = new JsonObject(
    JSON.parse('{"name":"old","gone":null,"z":{"b":1,"a":[{"d":1,"c":2}]},"__proto__":5,"old":1}'),
    "Thing",
  );
  const record: Stored & { name: string } = object.withUnknownKeys({
    name: object.string("name"),
    legacy: object.get("old"),
  });
  const edited = { ...record, name: "new" };
  const written = new JsonWriter().set("name", edited.name).set("gone", 1).finish(edited);
  expect(jsonText(written)).toBe(
    '{"__proto__":5,"gone":1,"name":"new","z":{"a":[{"c":2,"d":1}],"b":1}}',
  );
  expect(Object.keys(edited)).toEqual(["name", "legacy"]);
});

test("what is nested too deep to be written back is refused, not lost later", () => {
  const nested = (levels: number) =>
    read(JSON.parse(`{"key":${"[".repeat(levels)}${"]".repeat(levels)}}`) as JsonRecord);
  const kept = nested(400).withUnknownKeys({});
  expect(jsonText(new JsonWriter().finish(kept))).toHaveLength(800 + '{"key":}'.length);
  expect(() => nested(20_000).withUnknownKeys({})).toThrow("Thing.key is nested too deep");
});
