/*
 * Renders two sections in a real browser and follows focus and folding through them. The steps
 * build on each other: each expectation depends on the sections left open by the step before.
 */
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { inspectorPrefs } from "#page/settings/inspectorPrefs.ts";
import "#page/ui/base.css";
import { InspectorSection } from "./InspectorSection.tsx";

// The store outlives a render, so folds from an earlier test would otherwise carry over.
beforeEach(() => inspectorPrefs.setState({ collapsed: [] }));

test("sections fold one by one, or all at once with Alt, and the Tab key finds all controls", async () => {
  const screen = await render(
    <>
      <InspectorSection id="size" title="Screenshot Size" accessory={<button>2 overrides</button>}>
        <button>Presets</button>
      </InspectorSection>
      <InspectorSection id="shape3D" title="3D Device">
        <button>Tilt</button>
      </InspectorSection>
    </>,
  );
  // The accessory is a button in the same region, so the header is picked by its exact name.
  const header = (name: string) =>
    screen.getByRole("region", { name }).getByRole("button", { name, exact: true });
  const controls = () =>
    ["Presets", "Tilt"].filter((name) => screen.getByRole("button", { name }).query());
  // The 3D section starts closed even with nothing listed as collapsed.
  expect(controls()).toEqual(["Presets"]);
  // Skips the open section's header and lands on its accessory.
  await userEvent.tab();
  await expect.element(screen.getByText("2 overrides")).toHaveFocus();
  await userEvent.tab();
  await expect.element(screen.getByText("Presets")).toHaveFocus();
  // Reaches the closed 3D header, which Enter then opens.
  await userEvent.tab();
  await userEvent.keyboard("{Enter}");
  await userEvent.tab();
  await expect.element(screen.getByText("Tilt")).toHaveFocus();

  await header("Screenshot Size").click();
  expect(controls()).toEqual(["Tilt"]);
  await header("Screenshot Size").click({ modifiers: ["Alt"] });
  expect(controls()).toEqual(["Presets", "Tilt"]);
  // This section is open, so Alt closes both.
  await header("3D Device").click({ modifiers: ["Alt"] });
  expect(controls()).toEqual([]);
  await expect.element(header("3D Device")).toHaveAttribute("aria-expanded", "false");
});
