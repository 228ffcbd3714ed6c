import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent } from "vitest/browser";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { createResourceLoader } from "#render/resources/ResourceLoader.ts";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { pixelAt } from "#test/drawing/pixels.ts";
import { noFiles } from "#test/editor/noFiles.ts";
import { createEditorStore } from "../store/EditorStore.ts";
import { TemplateBar } from "./TemplateBar.tsx";
import { buttonSlots, visibleButtons } from "./visibleButtons.ts";

test.each([
  [50, true, ["more"]],
  [62, true, ["more", "delete"]],
  [91, true, ["more", "delete"]],
  [92, true, ["more", "delete", "background"]],
  [92, false, ["more", "background", "preview"]],
  [212, true, ["more", "delete", "background", "preview", "moveLeft", "moveRight", "download"]],
])("a bar %d px wide shows what fits", (width, canDelete, buttons) => {
  expect([...visibleButtons(buttonSlots(width), canDelete)]).toEqual(buttons);
});

const stripe = (index: number, colorData: CodableColor) =>
  makeShape({ x: index * 100, width: 100, height: 200, colorData });

beforeEach(() => appSettings.setState({ confirmBeforeDeleting: true }));
afterEach(() => vi.restoreAllMocks());

async function open(index: number) {
  await page.viewport(900, 600);
  const row = makeRow({
    templateWidth: 100,
    templateHeight: 200,
    shapes: [
      stripe(0, CodableColor.make(1, 0, 0)),
      stripe(1, CodableColor.make(0, 1, 0)),
      stripe(2, CodableColor.make(0, 0, 1)),
    ],
  });
  const store = createEditorStore(makeDocument([row]), "Trips", noFiles);
  store.getState().selectRow("row");
  const bar = (isNear: boolean) => (
    <UiProvider>
      <TemplateBar
        store={store}
        loader={createResourceLoader("project", () => Promise.resolve([]))}
        rowId="row"
        template={row.templates[index]!}
        localeCode="en"
        index={index}
        count={3}
        slots={7}
        isNear={isNear}
      />
    </UiProvider>
  );
  const screen = await render(bar(true));
  const templates = () => store.getState().document.rows[0]!.templates;
  const scrollAway = () => screen.rerender(bar(false));
  return { store, screen, templates, row, scrollAway };
}

test("the preview steps through the row with the arrow keys and stops at its end", async () => {
  const { store, screen } = await open(1);
  await screen.getByRole("button", { name: "Preview" }).click();
  expect(store.getState().selection.rowId).toBeUndefined();
  await expect.element(screen.getByRole("button", { name: "Close" })).toHaveFocus();
  const shown = () => {
    const canvas = screen.getByRole("img").element() as HTMLCanvasElement;
    return [canvas.ariaLabel, ...pixelAt(canvas.getContext("2d")!, 50, 100).slice(0, 3)];
  };
  await expect.poll(shown).toEqual(["Screenshot 2", 0, 255, 0]);
  await userEvent.keyboard("{ArrowRight}{ArrowRight}");
  await expect.poll(shown).toEqual(["Screenshot 3", 0, 0, 255]);
  await expect.element(screen.getByText("3 of 3")).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Next" })).toBeDisabled();

  // The settings can be opened above it.
  const field = document.body.appendChild(document.createElement("input"));
  field.focus();
  await userEvent.keyboard("ac{ArrowLeft}b");
  expect(field.value).toBe("abc");
  field.remove();
  await expect.element(screen.getByText("3 of 3")).toBeVisible();

  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
});

test("the preview stays when a smaller window hides the buttons", async () => {
  const { screen, scrollAway } = await open(1);
  await screen.getByRole("button", { name: "Preview" }).click();
  await scrollAway();
  await expect
    .element(screen.getByRole("button", { name: "More actions" }))
    .not.toBeInTheDocument();
  await expect.element(screen.getByText("2 of 3")).toBeVisible();
});

test("a screenshot is deleted after a question, or at once when the user wants none", async () => {
  const { screen, templates, row } = await open(0);
  const remove = screen.getByRole("button", { name: "Delete Screenshot" });
  await remove.click();
  await expect.element(screen.getByRole("button", { name: "Cancel" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  expect(templates()).toHaveLength(3);
  appSettings.setState({ confirmBeforeDeleting: false });
  await remove.click();
  expect(templates()).toEqual(row.templates.slice(1));
});

test("the bar is one stop for Tab, and the arrow keys go along it", async () => {
  const { screen, templates, row } = await open(2);
  await userEvent.keyboard("{Tab}{ArrowRight}{ArrowLeft}{ArrowLeft}{ArrowLeft}{Enter}");
  const [first, second, third] = row.templates;
  expect(templates()).toEqual([first, third, second]);
  await userEvent.keyboard("{Shift>}{Tab}{/Shift}");
  expect(screen.container.contains(document.activeElement)).toBe(false);
});
