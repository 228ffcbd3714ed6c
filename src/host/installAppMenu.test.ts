/*
 * Exercises installAppMenu through the menus that a scripted shell receives: which commands are
 * enabled, when the bar is rebuilt and which accelerators are registered. Tests feed it language
 * states through showLanguages, then read shell.menus, where menu labels carry a leading
 * ampersand. The mocked actions are shared between tests, so their calls are cleared before each
 * one.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { ScriptedShell } from "#test/ScriptedShell.ts";
import { COMMANDS } from "#shared/commands.ts";
import type { LanguageMenuState } from "#shared/LanguageMenuState.ts";
import { installAppMenu } from "./installAppMenu.ts";

/**
 * Two locales with a non-base one active enable the previous, next and base commands together. The
 * ampersand in the second label is there to be escaped.
 */
const GERMAN: LanguageMenuState = {
  locales: [
    { code: "en", label: "English" },
    { code: "pt-BR", label: "Brasil & mais" },
  ],
  activeCode: "pt-BR",
  isBase: false,
  canRevert: false,
  canEditTranslations: true,
};

let shell: ScriptedShell;
const actions = { send: vi.fn(), revealDataDirectory: vi.fn() };
beforeEach(() => {
  shell = new ScriptedShell("/nowhere");
  vi.clearAllMocks();
});

/** The labels of a menu's enabled commands. */
function enabled(label: string): readonly string[] {
  const menu = shell.menus.find((entry) => entry.label === label);
  // Items made without isEnabled count as enabled, so only an explicit false leaves one out.
  return (menu?.items ?? []).flatMap((item) =>
    item.kind === "command" && item.isEnabled !== false ? [item.label] : [],
  );
}

test("the Language menu follows the open project", () => {
  const menu = installAppMenu(shell, actions);
  expect(enabled("&Language")).toEqual([]);
  menu.showLanguages(GERMAN);
  expect(enabled("&Language")).toEqual([
    "Previous Language",
    "Next Language",
    "Switch to Base Language",
    "English",
    "Edit Translations…",
    "Manage Languages…",
    "Copy AI Localization Prompt",
  ]);
  // Index 3 is the Language menu, after File, Edit and View.
  const active = shell.menus[3]?.items.find((item) => "label" in item && /Brasil/.test(item.label));
  expect(active).toMatchObject({ label: "Brasil && mais", isEnabled: false });
  shell.chooseMenu("Language", "English");
  expect(actions.send).toHaveBeenCalledWith("language:en");

  // With a single locale there is nothing to switch between, and being on the base disables that
  // command too, so editing comes first.
  const one = { ...GERMAN, locales: GERMAN.locales.slice(0, 1), activeCode: "en", isBase: true };
  menu.showLanguages(one);
  expect(enabled("&Language")[0]).toBe("Edit Translations…");
});

test("a state that can't be shown changes nothing", () => {
  const menu = installAppMenu(shell, actions);
  menu.showLanguages(GERMAN);
  const shown = enabled("&Language");
  const damaged = { locales: 5 } as unknown as LanguageMenuState;
  expect(() => {
    menu.showLanguages(damaged);
  }).toThrow(TypeError);
  // Rebuilds from the remembered state. This works because a state is remembered only after its
  // menu bar was built and set.
  menu.refresh();
  expect(enabled("&Language")).toEqual(shown);
});

test("the bar is built anew only for a different state, and keeps it in another language", () => {
  const menu = installAppMenu(shell, actions);
  menu.showLanguages(GERMAN);
  const shown = shell.menus;
  // Equal content in a new object: the comparison must go by value, not by identity.
  menu.showLanguages(structuredClone(GERMAN));
  expect(shell.menus).toBe(shown);
  menu.refresh();
  expect(shell.menus).not.toBe(shown);
  expect(enabled("&Language")).toContain("English");
});

test("only three accelerators are registered: all other keys go to the page first", () => {
  installAppMenu(shell, actions);
  const registered = shell.menus.flatMap(({ items }) =>
    items.flatMap((item) =>
      item.kind === "command" && item.isRegistered ? [item.accelerator] : [],
    ),
  );
  // Other commands may carry an accelerator too, but with isRegistered false.
  expect(registered).toEqual(["Ctrl+N", "Ctrl+,", "F1"]);
});

test("updates are offered only where the application updates itself", () => {
  installAppMenu(shell, actions);
  expect(enabled("&Help")).toEqual(["Zentarro Help"]);
  installAppMenu(shell, { ...actions, checkForUpdates: vi.fn() });
  expect(enabled("&Help")).toEqual(["Zentarro Help", "Check for Updates…"]);
});

test("every command with a label has its place in the menu bar", () => {
  const menu = installAppMenu(shell, actions);
  menu.showLanguages(GERMAN);
  const shown = shell.menus.flatMap(({ items }) =>
    items.map((item) => "label" in item && item.label),
  );
  // Commands without a label become an empty list, which flatMap removes.
  const labels = Object.values(COMMANDS).flatMap(({ label }) => label ?? []);
  expect(labels.filter((label) => !shown.includes(label))).toEqual([]);
});
