import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { clearLocaleOverrideField, resetLocaleOverrides } from "./overrideEdits.ts";

const text = { type: "text", text: "Hello" } as const;
const shapes = [
  makeShape({ id: "a", ...text, translationKey: "key" }),
  makeShape({ id: "b", ...text, translationKey: "key" }),
  makeShape({ id: "own", ...text }),
  makeShape({ id: "guest", ...text, translationKey: "own" }),
];
const state = makeLocaleState(
  ["en", "de"],
  {
    de: {
      a: { offsetX: 5, fontSize: 20 },
      key: { text: "Hallo" },
      own: { offsetX: 5, text: "Servus" },
    },
  },
  "de",
);
const data = makeDocument([makeRow({ shapes })], state);

describe("resetting a language's changes", () => {
  const reset = (...ids: string[]) =>
    resetLocaleOverrides(data, "row", new Set(ids)).localeState?.overrides["de"];

  it("keeps a translation while another shape shows it", () => {
    expect(reset("a")).toEqual({
      key: { text: "Hallo" },
      own: { offsetX: 5, text: "Servus" },
    });
    expect(reset("a", "b")).toEqual({ own: { offsetX: 5, text: "Servus" } });
  });

  it("keeps it as well where it stands under the id of a shape", () => {
    expect(reset("guest")).toMatchObject({ own: { offsetX: 5, text: "Servus" } });
    expect(reset("own")).toMatchObject({ own: { text: "Servus" } });
    expect(reset("own")?.["own"]?.offsetX).toBeUndefined();
    expect(reset("own", "guest")?.["own"]).toBeUndefined();
  });
});

describe("resetting one property", () => {
  const clear = (id: string, field: Parameters<typeof clearLocaleOverrideField>[3]) =>
    clearLocaleOverrideField(data, "row", id, field);

  it("leaves the others", () => {
    expect(clear("a", "positionX").localeState?.overrides["de"]?.["a"]).toEqual({ fontSize: 20 });
  });

  it("clears a shared translation for every shape that shows it", () => {
    const overrides = clear("b", "text").localeState?.overrides["de"];
    expect(overrides?.["key"]).toBeUndefined();
    expect(overrides?.["a"]).toEqual({ offsetX: 5, fontSize: 20 });
  });

  it("has nothing to do where the language doesn't set it", () => {
    expect(clear("a", "width")).toBe(data);
    expect(clearLocaleOverrideField(data, "row", "a", "positionX", "en")).toBe(data);
  });
});
