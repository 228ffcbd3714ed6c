import type { ReactElement } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { mouse } from "#test/editor/realInput.ts";

const tour = page.getByRole("dialog", { name: "Editor tour" });

const ONE_ROW = (
  <div data-row-id="row" style={{ paddingTop: 30 }}>
    <canvas width={200} height={300} />
  </div>
);

/** A new run of the application: what it stored is all that stays. */
async function start(mode: string, rows: ReactElement = ONE_ROW) {
  vi.resetModules();
  Object.assign(globalThis, { host: { onboardingMode: () => Promise.resolve(mode) } });
  const { CoachTour } = await import("./CoachTour.tsx");
  const { prepareOnboarding, requestEditorTour } = await import("./coachStore.ts");
  const [selectRow, showRowSettings] = [vi.fn(), vi.fn()];
  const screen = await render(
    <UiProvider>
      {rows}
      <CoachTour selectRow={selectRow} showRowSettings={showRowSettings} />
    </UiProvider>,
  );
  await prepareOnboarding();
  const draw = (index = 0) =>
    document.querySelectorAll("canvas")[index]!.setAttribute("data-rendered", "");
  return { selectRow, showRowSettings, requestEditorTour, draw, unmount: screen.unmount };
}

beforeEach(() => localStorage.clear());

test("the tour begins once a screenshot is drawn, and again when it is asked for", async () => {
  const first = await start("normal");
  await expect.element(tour).not.toBeInTheDocument();
  await first.unmount();

  const second = await start("normal");
  second.draw();
  await expect.element(tour).toHaveTextContent("Drop a screenshot here");
  expect(second.selectRow).toHaveBeenCalledExactlyOnceWith("row");
  await expect.element(tour.getByRole("button", { name: "Next" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(tour).toHaveTextContent("Your selected row's editor");
  expect(second.showRowSettings).toHaveBeenCalledOnce();
  const [back, next] = ["Back", "Next"].map((name) => tour.getByRole("button", { name }));
  await expect.element(next!).toHaveFocus();
  await userEvent.tab();
  await expect.element(back!).toHaveFocus();
  await back!.click();
  await expect.element(tour).toHaveTextContent("Drop a screenshot here");
  // The next step stands elsewhere: the later press lands beside it.
  const { left, top } = next!.element().getBoundingClientRect();
  await mouse.click(left + 5, top + 5);
  await expect.element(tour).toHaveTextContent("Your selected row's editor");
  await mouse.click(left + 5, top + 5, { clicks: 2 });
  await expect.element(tour).toHaveTextContent("Your selected row's editor");
  await userEvent.keyboard("{Escape}");
  await expect.element(tour).not.toBeInTheDocument();
  await second.unmount();

  const third = await start("normal");
  third.draw();
  third.requestEditorTour();
  await expect.element(tour).toBeVisible();
  await third.unmount();
});

test("its first card stands on the first screenshot in view, however much of that is scrolled away", async () => {
  await page.viewport(900, 600);
  const { selectRow, requestEditorTour, draw } = await start(
    "normal",
    <main style={{ height: 600, overflow: "auto" }}>
      {["upper", "lower"].map((id) => (
        <div key={id} data-row-id={id}>
          <canvas width={200} height={500} />
        </div>
      ))}
    </main>,
  );
  requestEditorTour();
  draw(1);
  await new Promise((resolve) => setTimeout(resolve, 100));
  draw(0);
  for (const scrollTop of [0, 250, 400]) {
    document.querySelector("main")!.scrollTop = scrollTop;
    requestEditorTour();
    await expect.element(tour).toBeInViewport({ ratio: 1 });
    await userEvent.keyboard("{Escape}");
    await expect.element(tour).not.toBeInTheDocument();
  }
  expect(new Set(selectRow.mock.calls.flat())).toEqual(new Set(["upper"]));
});
