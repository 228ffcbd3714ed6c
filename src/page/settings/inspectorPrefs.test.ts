/*
 * Checks how the inspector's preferences are restored from storage, and how opening and closing
 * sections is recorded. Each start sets the stored text first and then loads the module anew,
 * because the state is compared right after the import. The table covers valid, mistyped and
 * unreadable records; the last test follows the list of sections through several changes.
 */
import { beforeEach, expect, test, vi } from "vitest";

const storage = new Map<string, string>();

/** The preferences as the page finds them when it starts. */
async function start(stored?: string) {
  storage.clear();
  if (stored !== undefined) storage.set("inspector", stored);
  vi.resetModules();
  return await import("./inspectorPrefs.ts");
}

beforeEach(() => {
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => storage.get(key) ?? null,
    setItem: (key: string, text: string) => storage.set(key, text),
  });
});

test.each([
  ["nothing stored", undefined, true, [], undefined],
  [
    "all fields",
    '{"presented":false,"collapsed":["size","gone"],"width":300}',
    false,
    ["size"],
    300,
  ],
  ["other types", '{"presented":0,"width":"300"}', true, [], undefined],
  ["no list", '{"presented":false,"collapsed":"size","width":300}', true, [], undefined],
  ["no JSON", "{", true, [], undefined],
])("restores the preferences: %s", async (_, stored, presented, collapsed, width) => {
  // The cases show two kinds of repair: an unknown section such as "gone" is dropped alone, but a
  // "collapsed" that is no list costs the whole record, its valid width of 300 included.
  const { inspectorPrefs } = await start(stored);
  expect(inspectorPrefs.getState()).toEqual({ presented, collapsed, width });
});

test("a list of the sections that moved tells open from closed, one by one or all at once", async () => {
  const { InspectorPrefs, inspectorPrefs, INSPECTOR_SECTIONS } = await start();
  const open = () =>
    INSPECTOR_SECTIONS.filter((id) => InspectorPrefs.isExpanded(inspectorPrefs.getState(), id));
  expect(open()).toHaveLength(15);
  // Opening "shape3D" and closing "size" both add to the list, since each departs from the
  // section's initial state.
  InspectorPrefs.setExpanded("shape3D", true, false);
  InspectorPrefs.setExpanded("size", false, false);
  expect(JSON.parse(storage.get("inspector")!)).toEqual({
    presented: true,
    collapsed: ["shape3D", "size"],
  });
  // With true as the last argument the change reaches all sections, not just the one named.
  InspectorPrefs.setExpanded("size", true, true);
  expect(open()).toEqual(INSPECTOR_SECTIONS);
  InspectorPrefs.setExpanded("size", false, true);
  expect(open()).toEqual([]);
});
