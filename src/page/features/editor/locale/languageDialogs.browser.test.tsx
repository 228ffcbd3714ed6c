/*
 * Drives the dialog for a project's languages by mouse, keyboard and search, and checks the order
 * of the language codes in the store after each step. The first code is the base language, so a
 * move to its place must be confirmed, while other moves happen at once. Each test opens its own
 * store and dialog and shares no state with the others. Where focus goes is checked too, because
 * the next keys depend on it.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { noFiles } from "#test/editor/noFiles.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { createEditorStore } from "../store/EditorStore.ts";
import { ManageLanguagesDialog } from "./ManageLanguagesDialog.tsx";

/**
 * Takes the codes in their order, the base first. `languages` reads the store anew at each call,
 * so it can be polled. `line` wants the exact name: languages made here are named by their code,
 * such as “ja”, those added in the dialog by a name such as “French”.
 */
async function open(...codes: string[]) {
  await page.viewport(900, 600);
  const text = makeShape({ id: "text", type: "text", text: "Hello" });
  const document = makeDocument([makeRow({ shapes: [text] })], makeLocaleState(codes));
  const store = createEditorStore(document, "Trips", noFiles);
  const screen = await render(
    <UiProvider>
      <ManageLanguagesDialog store={store} onClose={() => {}} />
    </UiProvider>,
  );
  const languages = () => store.getState().document.localeState!.locales.map(({ code }) => code);
  const line = (name: string) => screen.getByRole("listitem", { name, exact: true });
  return { store, screen, languages, line };
}

test("languages are dragged to their place; on top of the base they ask to become it", async () => {
  const { screen, languages, line } = await open("en", "de", "fr", "ja");
  // `y` counts from the top of the target line. In its upper half a drop lands before that line,
  // in its lower half after it.
  const drop = async (from: string, to: string, y: number) =>
    userEvent.dragAndDrop(line(from), line(to), { targetPosition: { x: 100, y } });
  await drop("ja", "en", 28);
  await expect.poll(languages).toEqual(["en", "ja", "de", "fr"]);
  // The lower half of the last line, index 3, means place 4, which is after the end.
  await drop("ja", "fr", 28);
  await expect.poll(languages).toEqual(["en", "de", "fr", "ja"]);

  // The upper half of the base's line means place 0, which only the base may have. The order must
  // stay as it is until the question is answered.
  await drop("fr", "en", 4);
  expect(languages()).toEqual(["en", "de", "fr", "ja"]);
  const question = screen.getByRole("alertdialog", { name: "Make fr the base language?" });
  await question.getByRole("button", { name: "Set as Base" }).click();
  // The new base goes to the front, and the others keep their order among themselves.
  await expect.poll(languages).toEqual(["fr", "en", "de", "ja"]);
});

test("languages change places by keyboard, and it is told", async () => {
  const { screen, languages } = await open("en", "de", "fr", "ja");
  const actions = screen.getByRole("button", { name: "fr: More actions" });
  const choose = async (name: string) => {
    (actions.element() as HTMLElement).focus();
    await userEvent.keyboard("{Enter}");
    // Letters typed before the menu has the focus would not reach it.
    await expect.element(screen.getByRole("menu")).toHaveFocus();
    // A letter leads to the entries that begin with it.
    await userEvent.keyboard(name);
    // Both entries begin with “Move ”, so only the rest of the name tells them apart. Enter has to
    // wait until the right one has the focus.
    await expect.element(screen.getByRole("menuitem", { name })).toHaveFocus();
    await userEvent.keyboard("{Enter}");
  };
  await choose("Move down");
  expect(languages()).toEqual(["en", "de", "ja", "fr"]);
  await expect.element(screen.getByRole("status")).toHaveTextContent("fr: 4 of 4");
  await expect.element(actions).toHaveFocus();
  // From place 4, two moves up lead to place 2, the highest that needs no question.
  await choose("Move up");
  await choose("Move up");
  expect(languages()).toEqual(["en", "fr", "de", "ja"]);
  await expect.element(screen.getByRole("status")).toHaveTextContent("fr: 2 of 4");
  await choose("Move up");
  await expect
    .element(screen.getByRole("alertdialog", { name: "Make fr the base language?" }))
    .toBeVisible();
  // Cancel has the focus first, so Enter alone wouldn't change the base. Tab leads on to the
  // button that confirms.
  await expect.element(screen.getByRole("button", { name: "Cancel" })).toHaveFocus();
  await userEvent.keyboard("{Tab}{Enter}");
  await expect.poll(languages).toEqual(["fr", "en", "de", "ja"]);
  // The base has no such button, and behind the dialog no key should mean anything.
  const dialog = screen.getByRole("dialog", { name: "Manage Languages" }).element();
  // The button that had the focus before the question is gone now that fr is the base. The focus
  // must still end up within the dialog, which may take a moment, hence the poll.
  await expect.poll(() => dialog.contains(document.activeElement)).toBe(true);
});

test("several languages are added in turn, found by code or name whatever their accents and case", async () => {
  const { screen, languages, line, store } = await open("en");
  const add = screen.getByRole("button", { name: "Add Language" });
  await expect.element(add).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  const found = () =>
    screen
      .getByRole("dialog", { name: "Add Language" })
      .getByRole("button", { name: /^Add / })
      .elements()
      .map((button) => button.getAttribute("aria-label"));
  const search = screen.getByRole("textbox", { name: "Search languages…" });
  // Spaces around the text and the case of the letters must not matter.
  await search.fill(" PT-br ");
  await expect.poll(found).toEqual(["Add Portuguese (Brazil)"]);
  // Afrikaans is among them because “fr” also stands inside its name.
  await search.fill("fr");
  await expect
    .poll(found)
    .toEqual(["Add French", "Add Afrikaans", "Add French (France)", "Add French (Canada)"]);
  await screen.getByRole("button", { name: "Add French", exact: true }).click();
  await expect.poll(found).not.toContain("Add French");
  // The focus is back in the search, its text selected. What is there already stands for no other one.
  await userEvent.keyboard("fr{Enter}span{Enter}afri{Tab}{Enter}");
  // Nothing else is found by it.
  await expect.element(search).toHaveValue("");
  await expect.poll(found).toContain("Add Japanese");
  await userEvent.keyboard("sw{Enter}");
  // Neither “fr” nor “span” followed by Enter added a language; Afrikaans and “sw” did.
  await expect.poll(languages).toEqual(["en", "fr", "af", "sw"]);
  // Each added language is an undo step of its own, so this takes back “sw” alone.
  store.getState().undo();
  await userEvent.keyboard("{Escape}");
  expect(languages()).toEqual(["en", "fr", "af"]);
  await expect.element(add).toHaveFocus();

  // The document has a single text, so one translation makes the count 1/1.
  store.getState().updateTranslationText("text", "fr", "Bonjour");
  await expect.element(line("French")).toHaveTextContent("1/1");
  await screen.getByRole("button", { name: "Delete French" }).click();
  await screen.getByRole("alertdialog").getByRole("button", { name: "Delete language" }).click();
  await expect.poll(languages).toEqual(["en", "af"]);
  // The delete button went away with its line, so the focus needs another place.
  await expect.element(add).toHaveFocus();
});
