import { expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { ReferenceDate } from "#domain/core/ReferenceDate.ts";
import { ReviewPrompt } from "./ReviewPrompt.tsx";
import { followReviewPrompts, recordReviewSuccess } from "./reviewPrompts.ts";

test("the third success asks for a rating, once the user has stopped typing", async () => {
  const openStoreReview = vi.fn(async () => undefined);
  openStoreReview.mockRejectedValueOnce(new Error("No store"));
  vi.stubGlobal("host", {
    reviewAvailability: async () => ({ available: true, version: "1.2.0" }),
    openStoreReview,
  });
  localStorage.setItem("reviewExportCount", "2");
  localStorage.setItem("reviewFirstExportDate", String(ReferenceDate.now() - 15 * 86_400));
  const screen = await render(
    <>
      <input aria-label="Name" />
      <button type="button">Elsewhere</button>
      <ReviewPrompt />
    </>,
  );
  onTestFinished(followReviewPrompts());
  const prompt = screen.getByRole("dialog", { name: "Rate Zentarro" });
  await screen.getByRole("textbox").click();
  recordReviewSuccess();
  await new Promise((resolve) => setTimeout(resolve, 3000));
  await expect.element(prompt).not.toBeInTheDocument();
  await screen.getByRole("button").click();
  await expect.element(prompt).toBeVisible();
  expect(localStorage.getItem("reviewLastPromptedVersion")).toBe("1.2.0");

  await screen.getByRole("button", { name: "Open Microsoft Store" }).click();
  await expect.element(screen.getByRole("alert")).toBeVisible();
  await screen.getByRole("button", { name: "Open Microsoft Store" }).click();
  await expect.element(prompt).not.toBeInTheDocument();
  expect(openStoreReview).toHaveBeenCalledTimes(2);
});
