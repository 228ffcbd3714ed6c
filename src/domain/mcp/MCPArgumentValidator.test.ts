/*
 * Holds the validator to tables of arguments that must pass and arguments that must fail, against
 * one schema with a property of each type. Refusals are matched on both path and reason.
 */
import { expect, test } from "vitest";
import { MCPArgumentValidator } from "./MCPArgumentValidator.ts";
import { Schema } from "./Schema.ts";

/**
 * `text` is listed last, yet rows without it pass: the validator looks only at keys that are
 * there.
 */
const schema = Schema.object(
  {
    text: Schema.string("A text"),
    kind: Schema.string("A choice", ["b", "a"]),
    count: Schema.integer("A count"),
    size: Schema.number("A size"),
    on: Schema.boolean("A switch"),
    free: { type: "object", description: "Anything" },
    gradient: Schema.object({
      stops: Schema.array(Schema.object({ color: Schema.string("A color") }), "Stops"),
    }),
  },
  ["text"],
);

test.each([
  undefined,
  {},
  { text: null, kind: null, count: null, on: null, free: null, gradient: null },
  { text: "", kind: "a", count: 3, size: 3.5, on: false, free: { any: [1] } },
  { gradient: { stops: [{ color: "#000000" }, null, {}] } },
])("accepts %o", (args) => {
  expect(() => {
    MCPArgumentValidator.validate(args, schema);
  }).not.toThrow();
});

/**
 * Sorted by name, as the validator sorts the accepted keys before it joins them.
 */
const declared = "count, free, gradient, kind, on, size, text";

// In the first row both keys are unknown, and `alpha` is told because keys are checked in
// ascending order. `constructor` is refused because only a schema's own properties count.
test.each([
  [{ zeta: 1, alpha: "x" }, "alpha", `unknown argument; accepted: ${declared}`],
  [{ constructor: 1 }, "constructor", `unknown argument; accepted: ${declared}`],
  [{ text: 5 }, "text", "expected a string"],
  [{ kind: "c" }, "kind", "must be one of b, a, got c"],
  [{ count: 3.5 }, "count", "expected an integer"],
  [{ size: "3" }, "size", "expected a number"],
  [{ on: 1 }, "on", "expected a boolean"],
  [{ free: [] }, "free", "expected an object"],
  [{ gradient: { stops: {} } }, "gradient.stops", "expected an array"],
  [
    { gradient: { stops: [{}, { colour: "#000000" }] } },
    "gradient.stops[1].colour",
    "unknown argument; accepted: color",
  ],
])("refuses %o", (args, path, why) => {
  expect(() => {
    MCPArgumentValidator.validate(args, schema);
  }).toThrow(`Invalid argument '${path}': ${why}`);
});
