import { expect, onTestFinished, test } from "vitest";
import { startApplication } from "./startApplication.ts";

test("a page that hangs for half a minute lets go of its window", async () => {
  const application = await startApplication();
  onTestFinished(() => application.dispose());
  const { page } = application;
  const crash = page.waitForEvent("crash", { timeout: 50_000 });
  await page.evaluate(() => {
    setTimeout(() => {
      for (;;);
    }, 100);
  });
  await crash;
  application.process.kill("SIGTERM");
  expect(await application.ended).toBe(0);
});
