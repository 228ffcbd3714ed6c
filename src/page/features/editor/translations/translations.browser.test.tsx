import { expect, onTestFinished, test } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent } from "vitest/browser";
import type { LocaleOverrides } from "#domain/document/LocaleState.ts";
import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { openEditor } from "#test/editor/openEditor.tsx";
import { TextLocalizationButton } from "./TextLocalizationButton.tsx";
import { TranslationTableDialog } from "./TranslationTableDialog.tsx";
import { COLUMN_WIDTH } from "./useShownCells.ts";

const text = (id: string, fields: Partial<CanvasShapeModel> = {}) =>
  makeShape({ id, type: "text", text: id, width: 900, height: 200, fontSize: 40, ...fields });

function open(
  shapes: readonly CanvasShapeModel[],
  codes: readonly string[],
  overrides: Record<string, LocaleOverrides> = {},
) {
  const localeState = makeLocaleState(codes, overrides);
  const editor = openEditor(makeDocument([makeRow({ shapes })], localeState), {
    panel: <TextLocalizationButton shape={text("title")} />,
  });
  const translation = (code: string, key: string) =>
    LocaleState.override(
      ProjectData.resolvedLocaleState(editor.store.getState().document),
      code,
      key,
    )?.text;
  return { ...editor, translation };
}

async function openTable(...project: Parameters<typeof open>) {
  await page.viewport(900, 600);
  const editor = open(...project);
  const { store, loader } = editor;
  const screen = await render(
    <UiProvider>
      <TranslationTableDialog store={store} loader={loader} onClose={() => void screen.unmount()} />
    </UiProvider>,
  );
  const focused = () => document.activeElement?.getAttribute("aria-label");
  return { ...editor, screen, focused };
}

test("what is typed is kept at Escape; blanks leave the base text", async () => {
  const { screen, translation } = await openTable([text("title")], ["en", "French"], {
    French: { title: { text: "Titre" } },
  });
  const cell = screen.getByRole("button", { name: "French text" });
  await cell.click();
  const field = screen.getByRole("textbox", { name: "French text" });
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard("{Control>}a{/Control}   {Tab}");
  await expect.element(cell).toHaveTextContent("French text");
  expect(translation("French", "title")).toBeUndefined();
  await expect.element(screen.getByRole("button", { name: "Reset" })).not.toBeInTheDocument();

  await cell.click();
  await userEvent.keyboard("Un titre{Escape}");
  expect(translation("French", "title")).toBe("Un titre");
});

test.each<[string, (screen: Awaited<ReturnType<typeof openTable>>["screen"]) => Promise<void>]>([
  ["Tab", () => userEvent.keyboard("{Tab}")],
  ["Escape", () => userEvent.keyboard("{Escape}")],
  ["a click", (screen) => screen.getByRole("button", { name: "Base text" }).click()],
  ["“Done”", (screen) => screen.getByRole("button", { name: "Done" }).click()],
])(
  "Enter after a text, as in a spreadsheet, adds no line to it when %s follows",
  async (_, leave) => {
    const { screen, store, translation } = await openTable([text("title")], ["en", "de"], {
      de: { title: { text: "Titel" } },
    });
    await screen.getByRole("button", { name: "de text" }).click();
    await userEvent.keyboard("{Enter}zwei{Enter}");
    await expect.poll(() => translation("de", "title")).toBe("Titel\nzwei");
    await userEvent.keyboard("{Enter}");
    await leave(screen);
    expect(translation("de", "title")).toBe("Titel\nzwei");
    // The step is what was typed, at least its end where the machine was busy.
    store.getState().undo();
    expect(translation("de", "title")).not.toContain("zwei");
  },
);

test("a line that stood empty at the end of a text stays while its words change", async () => {
  const { screen, store } = await openTable([text("title", { text: "Title\n" })], ["en", "de"]);
  await screen.getByRole("button", { name: "Base text" }).click();
  await userEvent.keyboard("{ArrowUp}{End}s{Control>}{End}{/Control}{Enter}{Tab}");
  expect(store.getState().document.rows[0]!.shapes[0]!.text).toBe("Titles\n");
});

test("a cell of a spreadsheet is pasted without the line break at its end", async () => {
  const { screen, translation } = await openTable([text("title")], ["en", "de"]);
  await screen.getByRole("button", { name: "de text" }).click();
  await userEvent.keyboard("Der ");
  const clipboardData = new DataTransfer();
  clipboardData.setData("text/plain", "Titel\r\n");
  const paste = new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true });
  document.activeElement!.dispatchEvent(paste);
  await userEvent.keyboard("{Tab}");
  expect(translation("de", "title")).toBe("Der Titel");
});

test("a cell keeps every letter while an agent writes files", async () => {
  const { screen, store, translation } = await openTable([text("title")], ["en", "de"]);
  const files = Promise.withResolvers<void>();
  const agentEdit = store.getState().applyAgentEdit("Picture", (data) => ({
    data,
    result: undefined,
    writeFiles: () => files.promise,
  }));
  const cell = screen.getByRole("button", { name: "de text" });
  await cell.click();
  await userEvent.keyboard("Neu{Tab}");
  expect(translation("de", "title")).toBe("Neu");

  await cell.click();
  await userEvent.keyboard("er Ti");
  files.resolve();
  await agentEdit;
  await userEvent.keyboard("tel{Tab}");
  expect(translation("de", "title")).toBe("Neuer Titel");
});

test("the keyboard reaches every cell of a large table, in all directions", async () => {
  const ids = Array.from({ length: 20 }, (_, index) => `text ${index}`);
  const codes = ["en", ...Array.from({ length: 12 }, (_, index) => `L${index}`)];
  const { focused, translation } = await openTable(
    ids.map((id) => text(id)),
    codes,
  );
  await expect.poll(focused).toBe("Base text: text 0");
  const seen = new Set<string | null | undefined>();
  for (let count = 0; count < 13; count++) {
    seen.add(focused());
    await userEvent.keyboard("{Tab}");
  }
  expect(seen.size).toBe(13);
  await expect.poll(focused).toBe("Base text: text 1");

  await userEvent.keyboard("{Shift>}{Tab}{/Shift}");
  await expect.poll(focused).toBe("L11 text");
  for (let count = 0; count < 19; count++) await userEvent.keyboard("{ArrowDown}");
  await userEvent.keyboard("{ArrowLeft}{Enter}");
  await userEvent.keyboard("last{Tab}");
  expect(translation("L10", "text 19")).toBe("last");
  await expect.poll(focused).toBe("L11 text");
});

test.each([
  ["ltr", 1],
  ["rtl", -1],
])("a large table shows the languages that one scrolls to, read %s", async (direction, sign) => {
  document.documentElement.dir = direction;
  onTestFinished(() => document.documentElement.removeAttribute("dir"));
  const codes = ["en", ...Array.from({ length: 30 }, (_, index) => `L${index}`)];
  const { screen } = await openTable([text("title")], codes);
  const cell = screen.getByRole("button", { name: "L15 text" });
  await expect.element(cell).not.toBeInTheDocument();
  screen.getByRole("table").element().scrollLeft = sign * 15 * COLUMN_WIDTH;
  await expect.element(cell).toBeInTheDocument();
});

test("Tab takes in what was typed, after a pause too, and opens the next text", async () => {
  const richText = RichText.encode([{ text: "Gros", fontName: "Inter" }]);
  const { screen, store, translation, focused } = await openTable(
    [text("title"), text("other")],
    ["en", "de", "fr"],
    { de: { other: { text: "Anderes" } }, fr: { title: { text: "Gros", richText } } },
  );
  const openText = () => document.activeElement instanceof HTMLTextAreaElement && focused();
  await screen.getByRole("button", { name: "Base text" }).first().click();
  await userEvent.keyboard("!{Tab}?{Tab}");
  await screen.getByRole("button", { name: "de text" }).first().click();
  await userEvent.keyboard("Titel");
  await expect.poll(() => translation("de", "title")).toBe("Titel");
  // Formatted texts are no texts to type in.
  await userEvent.keyboard("{Tab}");
  await expect.poll(openText).toBe("de text");
  await userEvent.keyboard(" x {Tab} y{Shift>}{Tab}{Tab}{/Shift}");
  await expect.poll(openText).toBe("de text");
  await userEvent.keyboard("{Enter}2{Escape}");
  expect(store.getState().document.rows[0]!.shapes).toMatchObject([
    { text: "title!" },
    { text: "other?" },
  ]);
  expect([
    translation("de", "other"),
    translation("fr", "other"),
    translation("de", "title"),
  ]).toEqual(["Anderes x ", " y", "Titel\n2"]);
});

test("letters that are typed on a cell begin its new text", async () => {
  const { translation, focused } = await openTable([text("title")], ["en", "de", "fr"], {
    de: { title: { text: "Titel" } },
  });
  await userEvent.keyboard("{Tab}");
  expect(focused()).toBe("de text: Titel");
  await userEvent.keyboard("Neuer Name{Tab}{Shift>}{Tab}{/Shift}!{Escape}");
  expect(translation("de", "title")).toBe("Neuer Name!");
});

test("a translation is reset by a key of its own, never by one that opens a text", async () => {
  const richText = RichText.encode([{ text: "Gros", fontName: "Inter" }]);
  const { focused, translation } = await openTable([text("title")], ["en", "de", "fr"], {
    de: { title: { text: "Titel" } },
    fr: { title: { text: "Gros", richText } },
  });
  await userEvent.keyboard("{Tab}{Tab}{Enter} ");
  expect(focused()).toBe("fr text");
  expect(translation("fr", "title")).toBe("Gros");
  await userEvent.keyboard("{Delete}");
  expect(translation("fr", "title")).toBeUndefined();
  expect(focused()).toBe("fr text");
  await userEvent.keyboard("{ArrowLeft}{Delete}");
  expect(translation("de", "title")).toBeUndefined();
  expect(focused()).toBe("de text");
});

test("formatted translations are only reset here, and long ones marked", async () => {
  const richText = RichText.encode([{ text: "Gros", fontName: "Inter" }]);
  const { screen, translation, focused } = await openTable([text("title")], ["en", "de", "fr"], {
    de: { title: { text: "Lang ".repeat(200) } },
    fr: { title: { text: "Gros", richText } },
  });
  await expect.element(screen.getByText("Doesn't fit")).toBeVisible();
  expect(screen.getByText("Doesn't fit").elements()).toHaveLength(1);
  await expect.element(screen.getByText("Formatted — edit on the canvas")).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "fr text" })).not.toBeInTheDocument();
  await screen.getByRole("button", { name: "Reset" }).last().click();
  expect(translation("fr", "title")).toBeUndefined();
  await expect.poll(focused).toBe("fr text");
});

test("a text joins another's string and leaves it with a copy of the translations", async () => {
  const { element, store, translation } = open([text("title"), text("other")], ["en", "de"], {
    de: { other: { text: "Anderes" } },
  });
  await render(element);
  await page.getByRole("button", { name: "Edit Translations…" }).click();
  const german = page.getByRole("textbox", { name: "de translation" });
  const reuse = async (entry: string) => {
    await page.getByRole("button", { name: "Reuse Translation" }).click();
    await page.getByRole("menuitem", { name: entry }).click();
  };
  await reuse("other");
  await expect.element(german).toHaveValue("Anderes");
  await german.fill("Neues");
  await reuse("Stop Reusing Translation");
  await expect.element(german).toHaveValue("Neues");
  expect(translation("de", "title")).toBe("Neues");

  await german.fill("Eigenes");
  await userEvent.keyboard("{Escape}");
  await expect.element(german).not.toBeInTheDocument();
  expect(translation("de", "title")).toBe("Eigenes");
  expect(store.getState().document.rows[0]!.shapes.map((shape) => shape.text)).toEqual([
    "other",
    "other",
  ]);
});

test("beside one text, too, Tab passes by what resets a translation", async () => {
  const richText = RichText.encode([{ text: "Gros", fontName: "Inter" }]);
  const { element, translation } = open([text("title")], ["en", "de", "fr"], {
    de: { title: { text: "Titel" } },
    fr: { title: { text: "Gros", richText } },
  });
  await render(element);
  await page.getByRole("button", { name: "Edit Translations…" }).click();
  const german = page.getByRole("textbox", { name: "de translation" });
  await german.click();
  await userEvent.keyboard("!{Enter}{Tab} ");
  await expect.element(german).toHaveValue("Titel!");
  expect([translation("de", "title"), translation("fr", "title")]).toEqual(["Titel!", "Gros"]);
  await userEvent.keyboard("{Delete}Neuf");
  await expect.poll(() => translation("fr", "title")).toBe("Neuf");
});
