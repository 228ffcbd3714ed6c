/*
 * Runs the menu bar and the import button against hand-made hosts in a real browser. The first
 * test pushes language states into the bar and records each command together with the element
 * focused when it arrives. The second lets the import end in different ways and reads the message
 * each leaves.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent } from "vitest/browser";
import type { LanguageMenuState } from "#shared/LanguageMenuState.ts";
import "#page/ui/base.css";
import { ImportBackupButton } from "./ImportBackupButton.tsx";
import { WebMenuBar } from "./WebMenuBar.tsx";

const ENGLISH: LanguageMenuState = {
  locales: [{ code: "en", label: "English" }],
  activeCode: "en",
  isBase: true,
  canRevert: false,
  canEditTranslations: true,
};
/**
 * Differs from the base case by a second language, which is active and isn't the base.
 */
const GERMAN: LanguageMenuState = {
  ...ENGLISH,
  locales: [...ENGLISH.locales, { code: "de", label: "German" }],
  activeCode: "de",
  isBase: false,
};

test("the menu bar offers what the open project allows, and gives the focus back", async () => {
  await page.viewport(900, 600);
  // Replaced by the bar's own handler once it subscribes, so the test can report states as the
  // host would.
  let tell: (state: LanguageMenuState | null) => void = () => undefined;
  const sent: string[] = [];
  const screen = await render(
    <>
      <WebMenuBar
        web={{
          onLanguageMenu: (handler) => {
            tell = handler;
            return () => undefined;
          },
          sendMenuCommand: (command) => {
            // The focused element's label goes into the record: "paste Name" shows that the input
            // had the focus back before the command came.
            sent.push(`${command} ${document.activeElement?.getAttribute("aria-label")}`);
          },
          importBackup: async () => null,
        }}
      />
      <input aria-label="Name" />
    </>,
  );
  const open = (name: string) => screen.getByRole("button", { name }).click();
  const disabled = () =>
    screen
      .getByRole("menuitem")
      .elements()
      .filter((item) => item.ariaDisabled === "true")
      .map((item) => item.querySelector("span")?.textContent);

  await screen.getByRole("textbox").click();
  await open("Edit");
  await screen.getByRole("menuitem", { name: "Paste" }).click();
  await expect.poll(() => sent).toEqual(["paste Name"]);

  await open("Language");
  await expect.element(screen.getByText("Manage Languages…")).toBeVisible();
  const WITHOUT_PROJECT = ["Previous Language", "Next Language", "Switch to Base Language"];
  expect(disabled()).toEqual([
    ...WITHOUT_PROJECT,
    "Revert to Base Language…",
    "Edit Translations…",
    "Manage Languages…",
  ]);
  tell(ENGLISH);
  // One language that is also the base leaves the first three entries disabled, while an open
  // project enables editing and managing.
  await expect.poll(disabled).toEqual([...WITHOUT_PROJECT, "Revert to Base Language…"]);
  tell(GERMAN);
  // The active language can't be switched to, and canRevert is still false as taken over from the
  // base case.
  await expect.poll(disabled).toEqual(["German", "Revert to Base Language…"]);
  await screen.getByRole("menuitem", { name: "English" }).click();
  await expect.poll(() => sent.at(-1)).toMatch(/^language:en/);

  sent.length = 0;
  // Four strokes, two commands: the comma with Ctrl and Shift is ignored, with Ctrl alone it opens
  // the settings, F1 with Ctrl is ignored, and F1 alone asks for help.
  await userEvent.keyboard("{Control>}{Shift>},{/Shift},{/Control}{Control>}{F1}{/Control}{F1}");
  expect(sent).toEqual(["settings Name", "help Name"]);
});

test("an import says what it did, and never runs over unsaved work", async () => {
  const importBackup = vi.fn<() => Promise<number | null>>();
  vi.stubGlobal("host", { platform: "web", web: { importBackup } });
  let canSave = true;
  const screen = await render(<ImportBackupButton saveOpenProject={async () => canSave} />);
  const press = () => screen.getByRole("button", { name: "Import Backup…" }).click();
  const result = screen.getByRole("status", { includeHidden: true });

  // None of the answers is a positive count, as that would reload the page under test.
  importBackup.mockResolvedValueOnce(0);
  await press();
  await expect.element(result).toHaveTextContent("This backup has no projects that are new");
  importBackup.mockResolvedValueOnce(null);
  await press();
  // Null also has to clear the message of the run before.
  await expect.element(result).toHaveTextContent(/^$/);
  importBackup.mockRejectedValueOnce(new Error("No backup"));
  await press();
  await expect.element(result).toHaveTextContent("Import failed: No backup");
  canSave = false;
  await press();
  await expect
    .element(result)
    .toHaveTextContent("Import failed: The open project couldn't be saved.");
  // Four presses but three calls: the last one stopped at the failed save.
  expect(importBackup).toHaveBeenCalledTimes(3);
});
