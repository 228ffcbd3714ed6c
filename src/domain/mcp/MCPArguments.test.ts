/*
 * Reads one argument, `v`, through each kind of reader, first where a value or undefined comes
 * back and then where the reader throws. A last test builds arguments with a schema and checks
 * which keys may be read.
 */
import { expect, test } from "vitest";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { MCPArguments } from "./MCPArguments.ts";
import { Schema } from "./Schema.ts";

const lowerId = "0b9e7a54-1b2c-4d3e-8f90-a1b2c3d4e5f6";
/**
 * Ids are given in lower case and expected in upper case, which shows the conversion.
 */
const id = lowerId.toUpperCase();

type Read = (args: MCPArguments) => unknown;

// A value of another type reads as undefined and isn't converted: 3.5 is not rounded for `int`,
// and "true" is no boolean. In arrays the 7 is dropped before the ids are checked, so it causes no
// failure. A key that holds undefined is neither there nor null.
test.each<[unknown, Read, unknown]>([
  ["", (args) => args.string("v"), ""],
  [7, (args) => args.string("v"), undefined],
  [["a", 7, "b"], (args) => args.stringArray("v"), ["a", "b"]],
  ["left", (args) => args.oneOf("v", ["left", "right"]), "left"],
  [3.5, (args) => args.number("v"), 3.5],
  [3.5, (args) => args.int("v"), undefined],
  [-3, (args) => args.int("v"), -3],
  ["true", (args) => args.bool("v"), undefined],
  [lowerId, (args) => args.uuid("v"), id],
  ["", (args) => args.optionalUUID("v"), undefined],
  [[lowerId, 7, id], (args) => args.uuidArray("v"), [id, id]],
  ["ff0000", (args) => args.color("v"), CodableColor.make(1, 0, 0)],
  ["1242x2688", (args) => args.screenshotSize("v"), { width: 1242, height: 2688 }],
  [null, (args) => args.objectArray("v"), undefined],
  [null, (args) => [args.has("v"), args.isNull("v")], [false, true]],
  [undefined, (args) => [args.has("v"), args.isNull("v")], [false, false]],
  [0, (args) => [args.has("v"), args.isNull("v")], [true, false]],
])("%o is read by %s", (v, read, value) => {
  expect(read(new MCPArguments({ v }))).toEqual(value);
});

// The messages are matched as parts of the error's text, so some rows give only the end. "0x5" is
// refused for its zero width, and one bad id fails the whole array.
test.each<[unknown, Read, string]>([
  ["", (args) => args.requiredString("v"), "Missing required argument: v"],
  [undefined, (args) => args.uuid("v"), "Missing required argument: v"],
  [`{${id}}`, (args) => args.uuid("v"), `Invalid argument 'v': not a UUID: {${id}}`],
  [[id, "x"], (args) => args.uuidArray("v"), "Invalid argument 'v': not a UUID: x"],
  ["up", (args) => args.oneOf("v", ["left"]), "Invalid argument 'v': unsupported value: up"],
  ["#abc", (args) => args.color("v"), "expected #RRGGBB or #RRGGBBAA, got #abc"],
  ["0x5", (args) => args.screenshotSize("v"), 'expected "WIDTHxHEIGHT" like "1242x2688", got 0x5'],
  ["1242", (args) => args.screenshotSize("v"), 'like "1242x2688", got 1242'],
  ["a", (args) => args.objectArray("v"), "expected an array of objects"],
  [[{}, "a"], (args) => args.objectArray("v"), "every element must be an object"],
])("%o is refused by %s", (v, read, message) => {
  expect(() => read(new MCPArguments({ v }))).toThrow(message);
});

test("a handler can't read a key that its tool doesn't declare, at any depth", () => {
  const schema = Schema.object({
    entries: Schema.array(Schema.object({ text: Schema.string("A text") }), "Entries"),
    style: Schema.object({ bold: Schema.boolean("Bold") }),
  });
  // The entry really holds `other`, so the throw below comes from the schema and not from a
  // missing value.
  const args = new MCPArguments({ entries: [{ text: "a", other: 1 }], style: {} }, schema);
  const undeclared = 'MCP handler reads "other", which its schema does not declare';

  expect(() => args.value("other")).toThrow(undeclared);
  expect(() => args.objectArray("entries")![0]!.value("other")).toThrow(undeclared);
  expect(() => args.object("style")!.value("other")).toThrow(undeclared);
  // The copy has no schema, so an undeclared key answers false here where `args` would throw.
  expect(args.without("style").has("other")).toBe(false);
  expect(args.without("style").raw).toEqual({ entries: args.raw["entries"] });
});
