/*
 * Drives the row inspector in a real browser and checks what its controls write to the document.
 * Each test opens a canvas with one row through inspect, works the controls by their accessible
 * names, and then reads the row back from the store. Sizes, the default device, visibility and the
 * preview are covered.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useStore } from "zustand";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { makeDocument, makeRow } from "#test/documents.ts";
import { box, openCanvas } from "#test/editor/openCanvas.tsx";
import { useEditor } from "../EditorContext.ts";
import { RowInspector } from "./RowInspector.tsx";

/**
 * Subscribes to the first row, so that an edit made through the store comes back to the inspector
 * as a new prop, as the assertions on the fields need.
 */
function Panel() {
  const row = useStore(useEditor().store, ({ document }) => document.rows[0]!);
  return (
    <div role="complementary">
      <RowInspector row={row} />
    </div>
  );
}

/**
 * The given fields are spread last and so win over the single box. The returned row is a function
 * that reads the store on each call, because a row captured before an edit would still show the
 * old values.
 */
async function inspect(fields: Partial<ScreenshotRow>) {
  const row = makeRow({ shapes: [box("box", 0, 0)], ...fields });
  const canvas = await openCanvas(makeDocument([row]), { panel: <Panel /> });
  return { ...canvas, row: () => canvas.store.getState().document.rows[0]! };
}

const inspector = page.getByRole("complementary");
const choice = (name: string) => inspector.getByRole("radio", { name });

test.each([
  ["99", 1000],
  ["5001", 1000],
  ["12.5", 1000],
  ["", 1000],
  [" 5000 ", 5000],
  ["+200", 200],
])("a width typed as %j gives %i", async (text, expected) => {
  // 1000×1000 is no preset size, so the section opens in custom mode and the width field is there
  // without a click.
  const { row } = await inspect({ templateWidth: 1000, templateHeight: 1000 });
  await expect.element(choice("Custom")).toBeChecked();
  const width = inspector.getByLabelText("Width");
  await width.fill(text);
  await userEvent.keyboard("{Enter}");
  // Refused text gives way to the old value: 99 and 5001 lie one beyond the limits of 100 and
  // 5000, while " 5000 " is trimmed and accepted.
  await expect.element(width).toHaveValue(String(expected));
  expect(row().templateWidth).toBe(expected);
  expect(row().templateHeight).toBe(1000);
});

test("a size of the stores is turned, and another one picked that way up", async () => {
  const { row, steps } = await inspect({ templateWidth: 1242, templateHeight: 2688 });
  const size = () => `${row().templateWidth}x${row().templateHeight}`;
  const preset = inspector.getByRole("combobox", { name: "Preset" });
  await expect.element(preset).toHaveTextContent("1242×2688 — iPhone 11 Pro Max / XS Max / XR");
  await choice("Landscape").first().click();
  expect(size()).toBe("2688x1242");
  await preset.click();
  // The row is landscape by now, so the options are offered with the long side first.
  await page.getByRole("option", { name: "2868×1320" }).click();
  await expect.poll(size).toBe("2868x1320");
  expect(steps()).toEqual(["Resize Row", "Resize Row"]);
});

test("the default device is a frame with its colour and orientation, a generic one, or none", async () => {
  const { row } = await inspect({});
  const device = () => [row().defaultDeviceCategory, row().defaultDeviceFrameId];
  const pick = async (name: string) => {
    await inspector.getByRole("button", { name: /default (abstract )?device/ }).click();
    await page.getByRole("menu").getByText(name, { exact: true }).click();
  };
  await pick("iPhone 17 Pro");
  // Only the frame is kept; its colour part isn't spelled out here, just the start and the
  // orientation at the end.
  const [, upright] = device();
  expect(upright).toMatch(/^iphone17pro-.*-portrait$/);
  await inspector.getByRole("region", { name: "Device" }).getByLabelText("Landscape").click();
  // Turning changes the orientation in the frame's id and leaves the colour before it alone.
  expect(device()).toEqual(["iphone", upright!.replace("portrait", "landscape")]);
  await pick("Generic iPhone");
  // A generic device is a category without a frame; with neither, the row has no default device.
  expect(device()).toEqual(["iphone", undefined]);
  await expect.element(inspector.getByRole("button", { name: "Default color" })).toBeVisible();
  await pick("No device");
  expect(device()).toEqual([undefined, undefined]);
});

test("all is hidden at once, one type shown again, and a preview leaves only its way out", async () => {
  const { row, store } = await inspect({});
  await inspector.getByRole("button", { name: "Hide All" }).click();
  expect(row().showBorders).toBe(false);
  await inspector.getByRole("checkbox", { name: "Devices" }).click();
  // Hide All clears the borders' checkbox too, so the one box still ticked is that of the devices.
  const ticked = inspector.getByRole("checkbox", { checked: true }).elements();
  expect(ticked).toHaveLength(1);
  expect(row().hiddenShapeTypes).not.toContain("device");

  store.getState().setPreviewing("row", true);
  await expect.element(inspector.getByRole("checkbox")).not.toBeInTheDocument();
  await inspector.getByRole("button", { name: "Exit Preview Mode" }).click();
  await expect.element(inspector.getByRole("button", { name: "Hide All" })).toBeVisible();
});
