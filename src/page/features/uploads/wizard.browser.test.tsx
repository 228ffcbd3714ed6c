/*
 * Renders the wizard's frame, its issue list and its progress bar in a real browser, and checks
 * them by role, text and measured size. Each test renders once and then rerenders with other
 * props, so it also covers what a component keeps or drops between two states.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Wording } from "#domain/core/Wording.ts";
import type { UploadIssue } from "#domain/store/UploadIssue.ts";
import "#page/ui/base.css";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import { StoreWizard } from "./StoreWizard.tsx";
import { StoreWizardFooter } from "./StoreWizardFooter.tsx";
import { UploadIssuesPanel } from "./UploadIssuesPanel.tsx";
import { UploadProgressPanel } from "./UploadProgressPanel.tsx";

/**
 * The fix key is left out altogether when none is given, so such an issue has no fix to offer.
 */
const issue = (severity: UploadIssue["severity"], message: string, fix?: string) => ({
  severity,
  message: Wording.of(message),
  ...(fix !== undefined && { fix }),
});

test("the first issues shown are those that block the upload", async () => {
  const issues = [
    issue("warning", "First"),
    issue("warning", "Second"),
    issue("error", "Blocking", "mend it"),
    issue("warning", "Third"),
  ];
  const onFix = vi.fn();
  const screen = await render(<UploadIssuesPanel issues={issues} onFix={onFix} />);
  const shown = () =>
    screen
      .getByRole("listitem")
      .elements()
      .map((item) => item.querySelector("p")?.textContent);
  // The blocking issue is third in the input but comes first here, and the warnings keep their own
  // order. Two of four are shown, hence "Show 2 more" below.
  expect(shown()).toEqual(["Blocking", "First"]);
  await screen.getByRole("button", { name: "Fix" }).click();
  expect(onFix).toHaveBeenCalledWith("mend it");
  await screen.getByRole("button", { name: "Show 2 more" }).click();
  expect(shown()).toEqual(["Blocking", "First", "Second", "Third"]);

  // The slice holds "Second" and "Blocking". The blocking issue still has its fix, but without
  // onFix there is no button for it, and two issues leave nothing to expand.
  await screen.rerender(<UploadIssuesPanel issues={issues.slice(1, 3)} />);
  expect(screen.getByRole("button", { name: "Fix" }).elements()).toEqual([]);
  expect(screen.getByText(/^Show/).elements()).toEqual([]);
});

test("Escape leaves the wizard only where it may be left, and its frame fits the window", async () => {
  await page.viewport(900, 600);
  const onDismiss = vi.fn();
  // Being busy and having no onDismiss go together here, as one flag sets both.
  const wizard = (mayLeave: boolean) => (
    <UiProvider>
      <StoreWizard
        title="Upload"
        subtitle="Choose"
        icon="upload"
        isBusy={!mayLeave}
        onDismiss={mayLeave ? onDismiss : undefined}
        footer={
          <StoreWizardFooter
            error={Wording.of("Refused")}
            actions={<button type="button">Go</button>}
          />
        }
      >
        <div style={{ flexShrink: 0, height: 2000 }} />
      </StoreWizard>
    </UiProvider>
  );
  const screen = await render(wizard(false));
  const frame = screen.getByRole("dialog", { name: "Upload" });
  await expect.element(frame).toBeVisible();
  await expect.element(frame).toHaveFocus();
  const { width, height } = frame.element().getBoundingClientRect();
  // The window is 900 by 600, so 20 pixels stay free on each side. The child of 2000 pixels that
  // can't shrink must not stretch the frame.
  expect([width, height]).toEqual([860, 560]);
  await expect.element(screen.getByRole("status", { name: "Working…" })).toBeVisible();
  await expect.element(screen.getByRole("alert")).toHaveTextContent(/^Refused$/);

  // Pressed first while leaving is barred, then again in the same frame once it is allowed: the
  // single call at the end can only come from the second press.
  await userEvent.keyboard("{Escape}");
  expect(onDismiss).not.toHaveBeenCalled();
  await screen.rerender(wizard(true));
  await userEvent.keyboard("{Escape}");
  expect(onDismiss).toHaveBeenCalledOnce();
});

test("a report without steps leaves the progress where it is", async () => {
  const panel = (completedSteps: number, totalSteps: number) => (
    <UploadProgressPanel
      progress={{ completedSteps, totalSteps, currentLabel: Wording.of("Working") }}
    />
  );
  const screen = await render(panel(0, 0));
  const bar = screen.getByRole("progressbar");
  await expect.element(bar).toHaveAttribute("aria-valuenow", "0");
  // The order matters, as each row starts from the bar the last one left. 1 of 4 gives 25, 0 of 0
  // keeps that 25, and 2 of 4 gives 50. 0 of 8 does return to 0, because its total is known.
  for (const [completed, total, percent] of [
    [1, 4, "25"],
    [0, 0, "25"],
    [2, 4, "50"],
    [0, 8, "0"],
  ] as const) {
    await screen.rerender(panel(completed, total));
    await expect.element(bar).toHaveAttribute("aria-valuenow", percent);
  }
});
