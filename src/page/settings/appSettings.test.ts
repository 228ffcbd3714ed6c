import { beforeEach, expect, test, vi } from "vitest";

const stored = new Map<string, string>();

beforeEach(() => {
  stored.clear();
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void stored.set(key, value),
  });
});

/** The settings as the next start of the page finds them. */
async function start() {
  // Without this the import would return the modules already loaded, with their live stores, and
  // nothing would be read back from storage.
  vi.resetModules();
  const { appSettings, newRowDefaults } = await import("./appSettings.ts");
  return { appSettings, newRowDefaults, ...(await import("./editorZoom.ts")) };
}

test("settings outlive the run; a field that no longer holds one of its values starts anew", async () => {
  const first = await start();
  first.appSettings.setState({ defaultScreenshotSize: "1000x2000", defaultDeviceCategory: "" });
  const second = await start();
  // The empty category comes back as undefined, which toEqual treats like an absent key.
  expect(second.newRowDefaults()).toEqual({
    size: { width: 1000, height: 2000 },
    templateCount: 3,
  });

  first.appSettings.setState({ defaultTemplateCount: 10 });
  expect((await start()).newRowDefaults().templateCount).toBe(10);

  // Ten templates were accepted above; 11 is just past the limit and falls back to 3, while the
  // valid format beside it survives.
  const record = { defaultScreenshotSize: "large", defaultTemplateCount: 11, exportFormat: "jpeg" };
  stored.set("settings", JSON.stringify(record));
  const third = await start();
  expect(third.appSettings.getState()).toMatchObject({
    defaultScreenshotSize: "1242x2688",
    defaultTemplateCount: 3,
    exportFormat: "jpeg",
  });
  stored.set("settings", "{ not JSON");
  const fourth = await start();
  expect(fourth.appSettings.getState().exportFormat).toBe("png");
});

test("the zoom starts at the user's level, returns to it, and stays between 25 % and 300 %", async () => {
  const { appSettings, editorZoom, EditorZoom } = await start();
  const levelAfter = (step: () => void, times = 1): number => {
    for (let count = 0; count < times; count++) step();
    return editorZoom.getState().level;
  };
  appSettings.setState({ defaultZoomLevel: 1.5 });
  // The zoom took its level of 1 when the module loaded, so the new default doesn't move it, and
  // one step gives 1.25.
  expect(levelAfter(EditorZoom.zoomIn)).toBe(1.25);
  expect(levelAfter(EditorZoom.zoomIn, 20)).toBe(3);
  expect(levelAfter(EditorZoom.zoomOut, 20)).toBe(0.25);
  expect(levelAfter(EditorZoom.reset)).toBe(1.5);
  const next = await start();
  expect(next.editorZoom.getState().level).toBe(1.5);
});
