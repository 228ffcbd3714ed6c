import type { ReactElement } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { noFiles } from "#test/editor/noFiles.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { Project } from "#domain/project/Project.ts";
import { createResourceLoader } from "#render/resources/ResourceLoader.ts";
import { useDialogs } from "#page/ui/useDialogs.tsx";
import { createEditorServices } from "../createEditorServices.ts";
import { EditorContext } from "../EditorContext.ts";
import { createEditorStore, type EditorStore } from "../store/EditorStore.ts";
import { LocaleBar } from "./LocaleBar.tsx";

const project = Project.make("Trips");
const loader = createResourceLoader(project.id, () => Promise.resolve([]));

function Bar({ store }: { readonly store: EditorStore }): ReactElement {
  const [dialogs, dialog] = useDialogs({ project, store, loader });
  return (
    <EditorContext value={createEditorServices(project.id, store, loader, dialogs)}>
      <LocaleBar store={store} projectId={project.id} />
      {dialog}
    </EditorContext>
  );
}

/** The bar of a project in the given languages, with a text or without any. */
async function open(codes: readonly string[], hasText: boolean) {
  await page.viewport(900, 600);
  const listeners = new Set<(command: string) => void>();
  vi.stubGlobal("host", {
    setLanguageMenu: () => {},
    onMenuCommand: (listener: (command: string) => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  });
  const shapes = hasText ? [makeShape({ id: "text", type: "text", text: "Hello" })] : [];
  const document = makeDocument([makeRow({ shapes })], makeLocaleState(codes));
  const store = createEditorStore(document, "Trips", noFiles);
  const screen = await render(
    <UiProvider>
      <input aria-label="Elsewhere" />
      <Bar store={store} />
    </UiProvider>,
  );
  return {
    store,
    screen,
    choose: (command: string) => listeners.forEach((listener) => listener(command)),
  };
}

const REVERT = "Revert to Base Language…";
const TABLE = "Edit Translation Table…";
const ALWAYS = ["Manage Languages…", "Copy AI Localization Prompt"];

test.each([
  ["one language", ["en"], true, ALWAYS, []],
  ["the base of several", ["en", "de"], true, [TABLE, ...ALWAYS], []],
  ["no text", ["en", "de"], false, [TABLE, ...ALWAYS], [TABLE]],
])("the options of a project with %s", async (_, codes, hasText, entries, disabled) => {
  const { screen } = await open(codes, hasText);
  await screen.getByRole("button", { name: "Language options" }).click();
  await expect.element(screen.getByRole("menu")).toBeVisible();
  const items = screen.getByRole("menuitem").elements();
  expect(items.map(({ textContent }) => textContent)).toEqual(entries);
  const off = items.filter((item) => item.getAttribute("aria-disabled") === "true");
  expect(off.map(({ textContent }) => textContent)).toEqual(disabled);
});

test("the banner of another language offers what it has to offer", async () => {
  const { screen, store } = await open(["en", "de"], true);
  const button = (name: string) => screen.getByRole("button", { name, exact: true });
  await expect.element(button("Revert to Base")).not.toBeInTheDocument();
  await button("DE, de").click();
  await expect.element(button("DE, de")).toHaveAttribute("aria-pressed", "true");
  await expect.element(screen.getByText("0 of 1")).toBeVisible();
  await expect.element(button("Revert to Base")).toBeDisabled();
  await button("Language options").click();
  await expect
    .element(screen.getByRole("menuitem", { name: REVERT }))
    .toHaveAttribute("aria-disabled", "true");
  await userEvent.keyboard("{Escape}");

  store.getState().updateTranslationText("text", "de", "Hallo");
  await expect.element(screen.getByText("1 of 1")).toBeVisible();
  await expect.element(button("Revert to Base")).toBeEnabled();
  await button("Edit Translations").click();
  await expect.element(screen.getByRole("dialog", { name: "Edit Translations" })).toBeVisible();
});

test("commands open their dialog from a text field too, but none over an open menu or dialog", async () => {
  const { choose, screen } = await open(["en", "de"], true);
  const dialogs = () =>
    screen
      .getByRole("dialog")
      .elements()
      .map((dialog) => dialog.getAttribute("aria-label"));
  await screen.getByRole("button", { name: "Language options" }).click();
  await expect.element(screen.getByRole("menu")).toBeVisible();
  choose("manageLanguages");
  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByRole("menu")).not.toBeInTheDocument();
  expect(dialogs()).toEqual([]);

  await screen.getByLabelText("Elsewhere").click();
  choose("editTranslations");
  await expect.poll(dialogs).toEqual(["Edit Translations"]);
  choose("manageLanguages");
  await userEvent.keyboard("{Escape}");
  await expect.poll(dialogs).toEqual([]);
  await expect.element(screen.getByLabelText("Elsewhere")).toHaveFocus();
});
