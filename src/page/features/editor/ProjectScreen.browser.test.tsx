import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import type { CatalogNews, SavedCatalog } from "#shared/services/projectServices.ts";
import type { LanguageMenuState } from "#shared/LanguageMenuState.ts";
import { Project } from "#domain/project/Project.ts";
import { EditorZoom } from "#page/settings/editorZoom.ts";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import "#page/ui/base.css";
import type { OpenProject } from "./openProject.ts";
import { ProjectScreen } from "./ProjectScreen.tsx";

const PROJECT = Project.make("Trips");

/** The host's side of one project, as far as its screen asks. */
function projectHost(document: ProjectData) {
  const saved: ProjectData[] = [];
  const menuListeners = new Set<(command: string) => void>();
  let close: (() => Promise<boolean>) | undefined;
  return {
    readProject: vi.fn(async () => DocumentEncoder.projectJson(document)),
    readTranslations: vi.fn(async (): Promise<CatalogNews> => ({})),
    listProjectResources: async () => [],
    pruneProjectImages: async () => [],
    pruneProjectFonts: async () => [],
    saveProject: vi.fn(async (_id: string, text: string): Promise<SavedCatalog> => {
      saved.push(ProjectData.decode(JSON.parse(text)));
      return {};
    }),
    isProjectGone: vi.fn(async () => false),
    keepProject: vi.fn(),
    setLanguageMenu: vi.fn((_state: LanguageMenuState | null) => {}),
    onMenuCommand: (listener: (command: string) => void) => {
      menuListeners.add(listener);
      return () => menuListeners.delete(listener);
    },
    translationCatalogPath: async () => "/data/translations.xcstrings",
    copyText: vi.fn(async (_text: string) => {}),
    setCloseHandler: (handler?: () => Promise<boolean>) => {
      close = handler;
    },

    saved,
    choose: (command: string) => menuListeners.forEach((listener) => listener(command)),
    closeWindow: async () => (await close?.()) ?? true,
  };
}

const TEXT = makeShape({ id: "text", type: "text", text: "Hello", width: 400, height: 200 });
const ROWS = [
  makeRow({ id: "a", label: "First", shapes: [TEXT] }),
  makeRow({ id: "b", label: "Second" }),
];

afterEach(() => vi.restoreAllMocks());

async function open(outside: CatalogNews = {}) {
  await page.viewport(1280, 820);
  const host = projectHost(makeDocument(ROWS, makeLocaleState(["en", "de"])));
  host.readTranslations.mockResolvedValueOnce(outside);
  vi.stubGlobal("host", host);
  const onOpenChange = vi.fn((_open: OpenProject | undefined) => {});
  const opened = () => onOpenChange.mock.lastCall?.[0];
  const onBack = vi.fn();
  const screen = await render(
    <UiProvider>
      <ProjectScreen
        project={PROJECT}
        onOpenChange={onOpenChange}
        onBack={onBack}
        onReplace={() => {}}
      />
    </UiProvider>,
  );
  // The window's height keeps the page from scrolling in place of the rows.
  screen.container.style.height = "820px";
  await expect.poll(opened).toBeDefined();
  const { store } = opened()!;
  // It would go on saving, to the next test's host.
  onTestFinished(() => store.getState().leave());
  return { host, screen, store, state: store.getState, opened, onBack };
}

test("a project that can't be read says why, and can be left at once", async () => {
  const host = projectHost(makeDocument(ROWS));
  host.readProject.mockResolvedValue("{ not JSON");
  vi.stubGlobal("host", host);
  const onBack = vi.fn();
  const screen = await render(
    <ProjectScreen
      project={PROJECT}
      onOpenChange={() => {}}
      onBack={onBack}
      onReplace={() => {}}
    />,
  );
  await expect
    .element(screen.getByText(/^Couldn't open the project: The project's file is damaged: /))
    .toBeVisible();
  await screen.getByRole("button", { name: "Back to Projects" }).click();
  expect(onBack).toHaveBeenCalledOnce();
  expect(host.saveProject).not.toHaveBeenCalled();
});

test("closing the window saves what stands in an open field", async () => {
  const { host, screen, opened } = await open();
  await userEvent.dblClick(screen.getByRole("heading", { name: "First" }));
  await userEvent.keyboard("Hero");
  expect(await host.closeWindow()).toBe(true);
  expect(host.saved.at(-1)).toMatchObject({ name: "Trips", rows: [{ label: "Hero" }, {}] });

  host.saveProject.mockRejectedValue(new Error("The disk is full"));
  vi.spyOn(console, "error").mockImplementation(() => {});
  await userEvent.dblClick(screen.getByRole("heading", { name: "Hero" }).first());
  await userEvent.keyboard("Late");
  expect(await host.closeWindow()).toBe(false);
  await screen.unmount();
  expect(opened()).toBeUndefined();
  expect(await host.closeWindow()).toBe(true);
});

test("the back button leaves a saved project only, and the reason of a failure can be dismissed", async () => {
  const { host, screen, store, onBack } = await open();
  vi.spyOn(console, "error").mockImplementation(() => {});
  host.saveProject.mockRejectedValue(new Error("The disk is full"));
  store.getState().renameRow("a", "Hero");
  await screen.getByRole("button", { name: "Back to Projects" }).click();
  const alert = screen.getByRole("alert");
  await expect.element(alert).toHaveTextContent("Failed to save project: The disk is full");
  expect(onBack).not.toHaveBeenCalled();
  host.saveProject.mockReset();
  await screen.getByRole("button", { name: "Dismiss" }).click();
  await expect.element(alert).not.toBeInTheDocument();
  await screen.getByRole("button", { name: "Back to Projects" }).click();
  await expect.poll(() => onBack.mock.calls).toHaveLength(1);
});

test("a project that another program took away is left when its work is discarded", async () => {
  const { host, screen, state, onBack } = await open();
  vi.spyOn(console, "error").mockImplementation(() => {});
  host.saveProject.mockRejectedValue(new Error("It is gone"));
  host.isProjectGone.mockResolvedValue(true);
  state().renameRow("a", "Hero");
  const question = screen.getByRole("alertdialog", { name: "This project is gone" });
  await expect.element(question.getByRole("button", { name: "Keep as New Project" })).toHaveFocus();

  // It comes back, and goes again.
  host.saveProject.mockResolvedValueOnce({});
  await state().flush();
  await expect.element(question).not.toBeInTheDocument();
  state().renameRow("a", "Title");
  host.keepProject.mockRejectedValue(new Error("The disk is full"));
  await question.getByRole("button", { name: "Keep as New Project" }).click();
  await expect.element(question.getByRole("alert")).toHaveTextContent("The disk is full");
  await question.getByRole("button", { name: "Discard" }).click();
  expect(onBack).toHaveBeenCalledOnce();
  expect(await host.closeWindow()).toBe(true);
});

test("what the last save tells of another program is seen before the project is left", async () => {
  const { host, screen, state, onBack } = await open();
  host.saveProject.mockResolvedValueOnce({ notice: "Somebody else was here" });
  const back = screen.getByRole("button", { name: "Back to Projects" });
  await expect.element(back).toBeVisible();
  state().renameRow("a", "Hero");
  // The click comes at once: after a moment it is saved by itself.
  (back.element() as HTMLElement).click();
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Somebody else was here");
  expect(onBack).not.toHaveBeenCalled();
  await back.click();
  await expect.poll(() => onBack.mock.calls).toHaveLength(1);
});

test("what several saves tell of other programs stays until each is dismissed", async () => {
  const { host, screen, state } = await open();
  for (const notice of ["Hello gave way", "Hallo gave way"]) {
    host.saveProject.mockResolvedValueOnce({ notice });
    state().renameRow("a", notice);
    await state().flush();
  }
  state().reportEditError("The picture can't be read");
  state().dismissEditError();
  const alerts = screen.getByRole("alert");
  await expect.element(alerts.nth(1)).toHaveTextContent("Hallo gave way");
  await alerts.first().getByRole("button", { name: "Dismiss" }).click();
  await expect.element(alerts).toHaveTextContent("Hallo gave way");
});

test("what wasn't dismissed when the window closed is told when the project opens again", async () => {
  const { host, screen } = await open();
  host.readTranslations.mockResolvedValueOnce(translated("de", "Hallo"));
  host.saveProject.mockResolvedValueOnce({ replaced: "Hallo gave way" });
  // A press on the window's button gives it the focus first.
  window.dispatchEvent(new Event("focus"));
  expect(await host.closeWindow()).toBe(true);
  await screen.unmount();
  const again = await open();
  const notice = again.screen.getByRole("alert");
  await expect.element(notice).toHaveTextContent("Hallo gave way");
  await notice.getByRole("button", { name: "Dismiss" }).click();
  expect(await again.host.closeWindow()).toBe(true);
  await again.screen.unmount();
  expect((await open()).state().notices).toBeUndefined();
});

test("what is told only after the project was left shows when it opens again", async () => {
  const { host, screen, state } = await open();
  const answer = Promise.withResolvers<SavedCatalog>();
  host.saveProject.mockReturnValueOnce(answer.promise);
  state().renameRow("a", "Hero");
  await expect.poll(() => host.saveProject.mock.calls).toHaveLength(1);
  state().leave();
  await screen.unmount();
  answer.resolve({ notice: "Hallo gave way" });
  const again = await open();
  await expect.element(again.screen.getByRole("alert")).toHaveTextContent("Hallo gave way");
});

/** A catalog with one translation of the project's text. */
const translated = (code: string, value: string): CatalogNews =>
  newsOf({ [code]: TranslationCatalog.unit(value) });

function newsOf(localizations: object): CatalogNews {
  const strings = { text: { localizations } };
  const text = JSON.stringify({ sourceLanguage: "en", version: "1.0", strings });
  return { catalog: { text, version: text } };
}

test("translations that another program changed show at the next focus, without an undo step", async () => {
  const { host, state } = await open();
  host.readTranslations.mockResolvedValueOnce(translated("de", "Hallo"));
  window.dispatchEvent(new Event("focus"));
  await expect
    .poll(() => state().document.localeState?.overrides["de"]?.["text"]?.text)
    .toBe("Hallo");
  expect(state().history.undo).toEqual([]);
});

test("those that a project opens with are saved in its document too", async () => {
  const { host } = await open(translated("de", "Hallo"));
  await expect
    .poll(() => host.saved.at(-1)?.localeState?.overrides["de"]?.["text"]?.text)
    .toBe("Hallo");
});

test("those in a language that the project lacked show once it was added and saved", async () => {
  const { host, state } = await open();
  host.saveProject.mockImplementation(async (_id, text) =>
    text.includes('"c":"fr"') ? translated("fr", "Salut") : {},
  );
  state().addLocale({ code: "fr", label: "French" });
  await expect
    .poll(() => state().document.localeState?.overrides["fr"]?.["text"]?.text)
    .toBe("Salut");
});

test("what is being typed into a cell is left alone, also while the window is another one's", async () => {
  const { host, screen, state } = await open();
  await screen.getByRole("button", { name: "Language options" }).click();
  await screen.getByRole("menuitem", { name: "Edit Translation Table…" }).click();
  await screen.getByRole("button", { name: "de text" }).click();
  await userEvent.keyboard("Guten");
  const field = screen.getByRole("textbox", { name: "de text" });
  // The element keeps the focus in a window that loses it.
  field.element().dispatchEvent(new FocusEvent("focusout", { bubbles: true }));
  host.readTranslations.mockResolvedValueOnce(translated("de", "Hallo"));
  window.dispatchEvent(new Event("focus"));
  await expect.poll(() => state().catalogMemory.waiting).toEqual(["text/de"]);
  await userEvent.keyboard(" Tag");
  await expect.element(field).toHaveValue("Guten Tag");
  await expect
    .poll(() => host.saved.at(-1)?.localeState?.overrides["de"]?.["text"]?.text)
    .toBe("Guten Tag");
});

test("translations that the document can't hold are told until they are dismissed", async () => {
  const plural = newsOf({ de: { variations: { plural: {} } } });
  const { screen } = await open(plural);
  const hasText = /can't be shown here: Hello \(de\)$/;
  const notice = screen.getByRole("status").filter({ hasText });
  await expect.element(notice).toBeVisible();
  await notice.getByRole("button", { name: "Dismiss" }).click();
  await expect.element(notice).not.toBeInTheDocument();
  await screen.unmount();
  const again = await open(plural);
  expect(again.screen.getByRole("status").filter({ hasText }).query()).toBeNull();
});

test("translations under another code of a language are told", async () => {
  const { screen } = await open(translated("de-DE", "Hallo"));
  await expect
    .element(screen.getByRole("status").filter({ hasText: /under “de-DE”.* is “de”\.$/ }))
    .toBeVisible();
});

test("a press beside the controls selects its row or none, and one in a menu changes nothing", async () => {
  const { screen, state } = await open();
  const selected = () => [state().selection.rowId, state().selection.shapeIds.size];
  await screen.getByRole("heading", { name: "First" }).click();
  expect(selected()).toEqual(["a", 0]);
  state().selectShapes("a", new Set(["text"]));
  await screen.getByRole("button", { name: "More actions" }).first().click();
  await screen.getByRole("menuitem", { name: "Hide Borders" }).click();
  expect(selected()).toEqual(["a", 1]);

  const main = screen.getByRole("main").element();
  const { x, y } = main.getBoundingClientRect();
  const press = { bubbles: true, clientX: x, clientY: y };
  main.dispatchEvent(new PointerEvent("pointerdown", press));
  expect(selected()).toEqual([undefined, 0]);
});

test("rows are removed after a question that names them, or at once, but never the last one", async () => {
  const { screen, state } = await open();
  const removal = screen.getByRole("button", { name: "Delete row" });
  await removal.first().click();
  const question = screen.getByRole("alertdialog", { name: "Delete Row" });
  await expect.element(question).toHaveTextContent('delete "First"?');
  await question.getByRole("button", { name: "Delete" }).click();
  await expect.poll(() => state().document.rows.map(({ id }) => id)).toEqual(["b"]);
  await expect.element(removal).toBeDisabled();
});

test("the Language menu follows the project, and its commands open what they name", async () => {
  const { host, screen, state } = await open();
  const shown = () => host.setLanguageMenu.mock.lastCall?.[0];
  await screen.getByRole("button", { name: "DE, de" }).click();
  await expect.poll(shown).toMatchObject({ activeCode: "de", isBase: false, canRevert: false });
  host.choose("revertLanguage");
  expect(screen.getByRole("alertdialog").query()).toBeNull();

  state().updateTranslationText("text", "de", "Hallo");
  await expect.poll(shown).toMatchObject({ canRevert: true });
  await expect.element(screen.getByText("1 of 1")).toBeVisible();
  host.choose("revertLanguage");
  await screen.getByRole("alertdialog").getByRole("button", { name: "Revert to Base" }).click();
  await expect.poll(shown).toMatchObject({ canRevert: false });
  await screen.unmount();
  expect(shown()).toBeNull();
});

test("the localization prompt is copied only when the catalog it names is saved", async () => {
  const { host, state } = await open();
  vi.spyOn(console, "error").mockImplementation(() => {});
  host.saveProject.mockRejectedValueOnce(new Error("The disk is full"));
  state().renameRow("a", "Hero");
  host.choose("copyLocalizationPrompt");
  await expect.poll(() => state().saveError).toBeDefined();
  expect(host.copyText).not.toHaveBeenCalled();
  host.choose("copyLocalizationPrompt");
  await expect
    .poll(() => host.copyText.mock.lastCall?.[0])
    .toContain("/data/translations.xcstrings");
});

test("after menus the arrow keys move the shape, and zooming leaves it where it is", async () => {
  const { screen, state } = await open();
  await screen.getByRole("heading", { name: "First" }).click();
  await screen.getByRole("button", { name: "Insert" }).click();
  await screen.getByRole("menuitem", { name: "Rectangle" }).click();
  const canvas = screen.getByRole("group", { name: "First" });
  await expect.element(canvas).toHaveFocus();
  const shape = () => state().selectedShapes()[0]!;
  const { y } = shape();
  await userEvent.keyboard("{ArrowDown}{ArrowDown}");
  expect(shape().y).toBe(y + 2);

  const middle = () => {
    const { left, top, height } = canvas.element().getBoundingClientRect();
    const scale = height / 2000;
    const { x, y: shapeTop } = shape();
    return { x: left + (x + 250) * scale, y: top + (shapeTop + 200) * scale, scale };
  };
  const before = middle();
  await screen.getByRole("button", { name: "100%" }).click();
  await screen.getByRole("menuitemradio", { name: "200%" }).click();
  await expect.poll(() => middle().scale).toBe(2 * before.scale);
  expect(Math.hypot(middle().x - before.x, middle().y - before.y)).toBeLessThan(2);
  await expect.element(canvas).toHaveFocus();
});

test.each([
  // The text lies in the row's corner.
  { what: "a selected shape doesn't grow out of the view", selected: "text" },
  { what: "a row that is wholly in view keeps its beginning", selected: undefined },
])("$what", async ({ selected }) => {
  EditorZoom.set(0.25);
  onTestFinished(EditorZoom.reset);
  const { screen, state } = await open();
  if (selected) state().selectShape("a", selected);
  const canvas = screen.getByRole("group", { name: "First" });
  await expect.element(canvas).toBeVisible();
  const place = () => canvas.element().getBoundingClientRect();
  const { height } = place();
  EditorZoom.set(2);
  await expect.poll(() => place().height).toBe(8 * height);
  const view = screen.getByRole("main").element().getBoundingClientRect();
  expect(place().left).toBeGreaterThanOrEqual(view.left);
});

test("F shows the selected shape of a screenshot that is larger than the window", async () => {
  EditorZoom.set(4);
  onTestFinished(EditorZoom.reset);
  const { screen, state } = await open();
  state().selectShape("a", "text");
  await userEvent.keyboard("f");
  const canvas = screen.getByRole("group", { name: "First" }).element().getBoundingClientRect();
  const view = screen.getByRole("main").element().getBoundingClientRect();
  expect(canvas.left).toBeGreaterThanOrEqual(view.left);
  expect(canvas.top).toBeGreaterThanOrEqual(view.top);
});

test("who zooms out and in again is back where they were", async () => {
  const { screen } = await open();
  const canvas = screen.getByRole("group", { name: "First" });
  await expect.element(canvas).toBeVisible();
  const place = () => canvas.element().getBoundingClientRect().toJSON();
  const before = place();
  await userEvent.keyboard("{Control>}--{/Control}");
  await expect.poll(() => place().height).toBeLessThan(before.height);
  await userEvent.keyboard("{Control>}=={/Control}");
  await expect.poll(place).toEqual(before);
});

test("the blank doesn't scroll a project that was just opened", async () => {
  const { screen } = await open();
  const main = screen.getByRole("main").element() as HTMLElement;
  main.focus();
  await userEvent.keyboard(" ");
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(main.scrollTop).toBe(0);
  await userEvent.keyboard("{PageDown}");
  await expect.poll(() => main.scrollTop).toBeGreaterThan(0);
});

test.each([
  ["push the canvas down from its top", 0, 32],
  ["leave in place what one has scrolled to", 60, 0],
])("banners %s", async (_, scrolled, pushed) => {
  const { screen, state } = await open();
  screen.container.style.height = "500px";
  const canvas = screen.getByRole("group", { name: "First" });
  await expect.element(canvas).toBeVisible();
  const top = () => canvas.element().getBoundingClientRect().top;
  screen.getByRole("main").element().scrollTop = scrolled;
  const before = top();
  for (const code of ["de", "en"]) {
    state().setActiveLocale(code);
    const banner = screen.getByRole("button", { name: "Revert to Base" });
    await expect.poll(() => banner.query() !== null).toBe(code === "de");
    await expect.poll(top).toBe(code === "de" ? before + pushed : before);
  }
});

test("the keys are for a text that was just added in the inspector", async () => {
  const { screen, state } = await open();
  await screen.getByRole("heading", { name: "First" }).first().click();
  await screen.getByRole("complementary").getByRole("button", { name: "Text" }).click();
  await userEvent.keyboard("{Enter}Two words");
  await expect
    .element(screen.getByRole("textbox", { name: "Text" }))
    .toHaveTextContent("Two words");
  expect(state().document.rows[0]!.shapes).toHaveLength(2);
});
