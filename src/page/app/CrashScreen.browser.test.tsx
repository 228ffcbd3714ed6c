/*
 * Renders a component that throws inside the guard and checks that the crash screen's button
 * restarts the application.
 */
import type { ReactElement } from "react";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { FailureGuard } from "../ui/FailureGuard.tsx";
import { CrashScreen } from "./CrashScreen.tsx";

const Faulty = (): ReactElement => {
  throw new Error("A fault");
};

test("from a screen that failed, the application starts anew", async () => {
  // React reports caught render errors on the console; this keeps the expected one out of the
  // test's output.
  vi.spyOn(console, "error").mockImplementation(() => {});
  const restartApp = vi.fn(async () => {});
  // CrashScreen reads `host` as a global.
  vi.stubGlobal("host", { restartApp });
  const screen = await render(
    <FailureGuard fallback={<CrashScreen />}>
      <Faulty />
    </FailureGuard>,
  );
  await screen.getByRole("button", { name: "Reload" }).click();
  expect(restartApp).toHaveBeenCalledOnce();
});
