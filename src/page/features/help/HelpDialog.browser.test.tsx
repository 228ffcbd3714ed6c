/*
 * Walks through the help dialog in a browser as one continuous session: search, follow a related
 * topic, search in vain, dismiss, replay the tour. The steps depend on their order, since each
 * starts from the query and topic that the one before left behind.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { HelpDialog } from "./HelpDialog.tsx";

const topics = page.getByRole("navigation", { name: "Help topics" });
const titles = () =>
  topics
    .getByRole("button")
    .all()
    .map((button) => button.element().textContent);

test("a search marks what it finds, and a related topic ends it", async () => {
  const [onClose, onTour] = [vi.fn(), vi.fn()];
  await render(
    <UiProvider>
      <HelpDialog onClose={onClose} onTour={onTour} />
    </UiProvider>,
  );
  await expect.element(page.getByRole("searchbox")).toHaveFocus();
  // The 17 topics and the tour button, which stands in the same navigation.
  expect(titles()).toHaveLength(18);
  await userEvent.keyboard("CTRL+Z");
  expect(titles()).toContain("Keyboard Shortcuts");
  expect(titles()).not.toContain("Showcase Export");
  await expect.poll(() => document.querySelectorAll("mark").length).toBeGreaterThan(0);

  await topics.getByRole("button", { name: "Keyboard Shortcuts" }).click();
  await page.getByRole("article").getByRole("button", { name: "Editing on the Canvas" }).click();
  await expect.element(page.getByRole("searchbox")).toHaveValue("");
  await expect
    .element(page.getByRole("heading", { level: 1 }))
    .toHaveTextContent("Editing on the Canvas");

  await page.getByRole("searchbox").fill("xylophone");
  await expect.element(topics).toHaveTextContent("No results for “xylophone”.");
  await userEvent.keyboard("{Escape}");
  // Checked before the tour button is pressed, because that press calls onClose again. The mock
  // doesn't unmount the dialog, so the button is still there.
  expect(onClose).toHaveBeenCalledOnce();
  await topics.getByRole("button", { name: "Replay Tour" }).click();
  expect(onTour).toHaveBeenCalledOnce();
});
