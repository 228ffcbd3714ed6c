/*
 * Checks which command a key press stands for, and how a command's keys are written in tooltips
 * and for assistive technology. The table names the typed character and the key's place apart,
 * because one keyboard types "+" where another has "]".
 */
import { expect, test, vi } from "vitest";
import { type CommandId, COMMANDS } from "#shared/commands.ts";
import { ariaKeys, pressedCommand, shownKeys, withKeys } from "./commandKeys.ts";
import { initializeInterfaceLanguage } from "./interfaceLanguage.ts";

const EDITING = (Object.keys(COMMANDS) as CommandId[]).filter((id) =>
  ["project", "selection"].includes(COMMANDS[id].when),
);

// With Ctrl held, a Shift that no command names is ignored, so Ctrl Shift C still copies; Shift F
// without Ctrl is just a capital and finds nothing. Shift ArrowUp finds `nudgeFar` because an
// exact match comes first.
test.each<[keys: string, key: string, code: string, command: CommandId | undefined]>([
  ["Ctrl", "z", "KeyZ", "undo"],
  ["Ctrl Shift", "Z", "KeyZ", "redo"],
  ["Ctrl Shift", "C", "KeyC", "copy"],
  ["Ctrl Alt", "c", "KeyC", undefined],
  ["Ctrl Meta", "c", "KeyC", undefined],
  ["Ctrl Shift", "}", "BracketRight", "bringToFront"],
  ["Ctrl", "+", "BracketRight", "zoomIn"],
  ["Ctrl Shift", "+", "BracketRight", "zoomIn"],
  ["Ctrl Alt", "}", "Digit0", "baseLanguage"],
  ["", "F", "KeyF", "focusOnSelection"],
  ["Shift", "F", "KeyF", undefined],
  ["Shift", "Delete", "Delete", "delete"],
  ["Shift", "ArrowUp", "ArrowUp", "nudgeFar"],
  ["Ctrl", "ArrowUp", "ArrowUp", undefined],
])("%s %s in the place of %s", (held, key, code, command) => {
  const press = {
    key,
    code,
    ctrlKey: held.includes("Ctrl"),
    shiftKey: held.includes("Shift"),
    altKey: held.includes("Alt"),
    metaKey: held.includes("Meta"),
  };
  expect(pressedCommand(press, EDITING)).toBe(command);
});

test("the keys in a tooltip keep their order in a language that runs the other way", async () => {
  vi.stubGlobal("host", { loadInterfaceLanguage: async () => ({ locale: "ar", strings: {} }) });
  vi.stubGlobal("document", { documentElement: {} });
  await initializeInterfaceLanguage("");
  expect(withKeys("التالي", "nextLanguage")).toBe("التالي (\u200eCtrl+]\u200e)");
});

test("on a Mac, a tooltip and assistive technology name the Command key", () => {
  vi.stubGlobal("host", { platform: "darwin" });
  expect(shownKeys("redo")).toBe("⌘⇧Z");
  expect(ariaKeys("redo")).toBe("Meta+Shift+Z");
});
