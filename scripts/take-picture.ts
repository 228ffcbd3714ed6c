/** Takes the README's picture: a project from the first template, open in the editor. */
import { startApplication } from "#test/scenarios/startApplication.ts";

const application = await startApplication();
const { page } = application;
await page.getByRole("button", { name: "New Project" }).click();
await page.getByRole("button", { name: "Create from Template" }).click();
await page.getByText("Export…").waitFor();
// The device frames and fonts load after the screen stands.
await page.waitForLoadState("networkidle");
await page.waitForTimeout(1000);
// A selected phone, with everything that can be said of it.
await page.mouse.click(360, 450);
// Away from what lights up under it.
await page.mouse.move(0, 0);
await page.waitForTimeout(300);
await page.screenshot({ path: "docs/zentarro.png" });
await application.dispose();
