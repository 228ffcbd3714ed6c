/*
 * Mounts the controls in a browser with the base styles and checks what they report, how they lie
 * and where focus and selection go. `show` puts the content inside UiProvider. Locators press a
 * control by its name, while `mouse` works at measured coordinates where the pointer's path
 * matters, and `inputMethod` composes text. Mock functions collect the reports; where the props
 * stay fixed, a control must go on showing its old value. The tooltip tests wait by the clock, a
 * little longer than TIP_DELAY_MS.
 */
import { type ReactNode, useState } from "react";
import { expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { inputMethod, mouse } from "#test/editor/realInput.ts";
import "../base.css";
import { TIP_DELAY_MS } from "../TipLayer.tsx";
import { UiProvider } from "../UiProvider.tsx";
import { Checkbox } from "./Checkbox.tsx";
import { OverrideMarks } from "./contexts.ts";
import { IconButton } from "./IconButton.tsx";
import { NumberField } from "./NumberField.tsx";
import { PresetButtons } from "./PresetButtons.tsx";
import { Segmented } from "./Segmented.tsx";
import { Select } from "./Select.tsx";
import { Slider, SliderRow } from "./Slider.tsx";
import { Stepper } from "./Stepper.tsx";
import { Switch } from "./Switch.tsx";

const show = (content: ReactNode) => render(<UiProvider>{content}</UiProvider>);

// Each row holds the shown value and the results of the lower and the upper button, with undefined
// for a disabled one. Values outside the range come back to its ends: 25 steps down to 24, which
// is clamped to 20, and 1 steps up to 3.
test.each([
  [3, undefined, 4],
  [20, 19, undefined],
  [25, 20, undefined],
  [1, undefined, 3],
])("a stepper between 3 and 20 that shows %i", async (value, fewer, more) => {
  let stepped = value;
  const screen = await show(
    <Stepper
      label="Points"
      value={value}
      min={3}
      max={20}
      onStep={(step) => (stepped = step(value))}
    />,
  );
  const group = screen.getByRole("group", { name: "Points" });
  for (const [name, expected] of [
    ["Fewer Points", fewer],
    ["More Points", more],
  ] as const) {
    const button = group.getByRole("button", { name });
    if (expected === undefined) {
      await expect.element(button).toBeDisabled();
    } else {
      await button.click();
      expect(stepped).toBe(expected);
    }
  }
});

// The prop stays at 5 while `points` goes through 6 and 7 to 8. A stepper that counted from the
// number it shows would report 6 three times.
test("three presses on + add three, though the new value has yet to show", async () => {
  let points = 5;
  const screen = await show(
    <Stepper
      label="Points"
      value={5}
      min={3}
      max={20}
      onStep={(stepped) => (points = stepped(points))}
    />,
  );
  await screen.getByRole("button", { name: "More Points" }).click({ clickCount: 3 });
  expect(points).toBe(8);
});

test("switches and boxes follow a press on their label, unless they are disabled", async () => {
  const onChange = vi.fn();
  const screen = await show(
    <>
      <Switch spread label="Camera" title="Show it" checked onChange={onChange} />
      <Checkbox label="Borders" icon="borders" checked={false} onChange={onChange} />
      <Switch disabled label="Stretch" checked={false} onChange={onChange} />
      <Checkbox disabled label="Devices" checked onChange={onChange} />
    </>,
  );
  for (const label of ["Camera", "Borders", "Stretch", "Devices"]) {
    // `force` skips the driver's own checks of whether a target can be pressed, as two of these
    // controls are disabled.
    await screen.getByText(label).click({ force: true });
  }
  // Camera was on and reports false, Borders was off and reports true, and the disabled pair adds
  // no call.
  expect(onChange.mock.calls).toEqual([[false], [true]]);
  // Its owner ignored the report, so the switch still shows the prop.
  await expect.element(screen.getByRole("switch", { name: "Camera" })).toBeChecked();
  await expect.element(screen.getByRole("checkbox", { name: "Devices" })).toBeChecked();
});

test("preset buttons mark the chosen one and report it again", async () => {
  // Kept in a constant because the chosen option is found by identity; a second `{ blur: 20 }` in
  // `selected` would mark nothing.
  const soft = { blur: 20 };
  const onPick = vi.fn();
  const screen = await show(
    <PresetButtons
      options={[{ blur: 0 }, soft]}
      label={({ blur }) => `Blur ${blur}`}
      selected={soft}
      onPick={onPick}
    />,
  );
  await screen.getByRole("button", { name: "Blur 20", pressed: true }).click();
  expect(onPick).toHaveBeenCalledExactlyOnceWith(soft);
  await expect.element(screen.getByRole("button", { pressed: false })).toHaveTextContent("Blur 0");
});

test("a select's list lies over its button, the chosen entry level with it", async () => {
  // The padding gives the list room to reach above the button, since two entries come before the
  // chosen one.
  const screen = await show(
    <div style={{ padding: 150 }}>
      <Select
        label="Weight"
        value="regular"
        options={["thin", "light", "regular", "bold"].map((value) => ({ value, label: value }))}
        onChange={() => {}}
      />
    </div>,
  );
  const button = screen.getByRole("combobox", { name: "Weight" });
  await button.click();
  const middleOf = (element: Element) => {
    const { top, height } = element.getBoundingClientRect();
    return top + height / 2;
  };
  const chosen = screen.getByRole("option", { name: "regular" });
  // Polled because the list may take a moment to reach its place; then the two middles must be
  // less than a pixel apart.
  await expect
    .poll(() => Math.abs(middleOf(chosen.element()) - middleOf(button.element())))
    .toBeLessThan(1);
});

// The wash is around the input from the start, as `override` is set in both renders. What changes
// is the map of marks, so React keeps the same input element.
test("a field keeps its focus and draft when it becomes overridden", async () => {
  const field = (marks: readonly string[]) => (
    <OverrideMarks value={new Map(marks.map((field) => [field, `Overridden: ${field}`]))}>
      <NumberField label="X" value="5" override="positionX" onCommit={() => {}} />
    </OverrideMarks>
  );
  const screen = await render(field([]));
  const input = screen.getByLabelText("X");
  // Types a draft without committing it. The value stays "5" throughout, so a field that was built
  // anew would show "5" at the end.
  await input.fill("12");
  await screen.rerender(field(["positionX"]));
  await expect.element(input).toHaveFocus();
  await expect.element(input).toHaveValue("12");
});

test("a field keeps what an input method composes, and lets the focus go right after Enter", async () => {
  const onCommit = vi.fn();
  const screen = await show(
    <>
      <NumberField label="X" value="5" onCommit={onCommit} />
      <button>Next</button>
    </>,
  );
  const field = screen.getByLabelText("X");
  await field.click();
  await inputMethod.compose("１２");
  // Dispatched by hand to set `isComposing`, which marks a key that belongs to the input method.
  const press = (key: string, isComposing: boolean) =>
    field
      .element()
      .dispatchEvent(new KeyboardEvent("keydown", { key, isComposing, bubbles: true }));
  // While text is being composed, Enter must not commit it and Escape must not leave the field.
  press("Enter", true);
  press("Escape", true);
  expect(onCommit).not.toHaveBeenCalled();
  await expect.element(field).toHaveFocus();

  await inputMethod.confirm("12");
  press("Enter", false);
  const next = screen.getByRole("button", { name: "Next" });
  (next.element() as HTMLElement).focus();
  // Waits a frame, so that a field that took the focus back late would be caught.
  await new Promise(requestAnimationFrame);
  await expect.element(next).toHaveFocus();
  // Enter and the loss of focus that follows make one commit together, not two.
  expect(onCommit).toHaveBeenCalledOnce();
});

test("the press that enters a field selects its value, or the part over which it is drawn", async () => {
  const screen = await show(
    <>
      <NumberField label="X" value="1200" width={100} onCommit={() => {}} />
      <NumberField label="Y" value="62" width={100} onCommit={() => {}} />
    </>,
  );
  // The point is halfway across a field 100 pixels wide. It falls between 12 and 00 in one field
  // and between 6 and 2 in the other, on which the drags below depend.
  const middleOf = (name: string) => {
    const { left, top } = screen.getByLabelText(name).element().getBoundingClientRect();
    return [left + 50, top + 12] as const;
  };
  const [x, y] = [middleOf("X"), middleOf("Y")];
  const selected = () => document.getSelection()?.toString();
  // Takes the focus away, so that the next press enters the field once more.
  const leave = () => (document.activeElement as HTMLElement).blur();
  await mouse.click(...x);
  expect(selected()).toBe("1200");
  leave();
  await mouse.click(...x);
  expect(selected()).toBe("1200");
  // The field has the focus already, so this press just places the caret and clears the selection.
  await mouse.click(...x);
  expect(selected()).toBe("");
  await mouse.click(...y);
  expect(selected()).toBe("62");
  // The selected digits stay in their field.
  await mouse.drag([y, [y[0] - 20, y[1]], x]);
  // The pointer went left over the 6 and ended on the other field, yet the selection did not grow
  // into it.
  expect(selected()).toBe("6");
  leave();
  // This drag enters the field itself: the part it passes over is selected, and not the whole
  // value.
  await mouse.drag([x, [x[0] + 20, x[1]], y]);
  expect(selected()).toBe("00");
});

test("the button beside a field is pressed, though the page moves as the field is left", async () => {
  const onPress = vi.fn();
  // Leaving the field commits "7" and removes the block of 60 pixels. The buttons, 60 pixels high
  // as well, move up by one place, so Second comes under the pointer between the press and its
  // release.
  function Page() {
    const [text, setText] = useState("5");
    return (
      <>
        <NumberField label="X" value={text} onCommit={setText} />
        {text === "5" && <div style={{ height: 60 }} />}
        {["First", "Second"].map((name) => (
          <button
            key={name}
            onClick={() => onPress(name)}
            style={{ display: "block", height: 60, width: 200 }}
          >
            {name}
          </button>
        ))}
      </>
    );
  }
  const screen = await show(<Page />);
  await screen.getByLabelText("X").fill("7");
  // Measured while the block is still there, as `fill` has not committed the draft.
  const { left, top } = screen.getByText("First").element().getBoundingClientRect();
  await mouse.click(left + 20, top + 30);
  // The whole list of calls is compared, so a lost press fails here as well as one on Second.
  expect(onPress.mock.calls).toEqual([["First"]]);
});

test("sliders show their value beside them, as their owner writes it or rounded", async () => {
  // A value with a half shows which text is used: the owner's readout, the rounded number or the
  // owner's format.
  const range = { value: 62.5, min: 0, max: 100, onChange: () => {} };
  const screen = await show(
    <>
      <Slider {...range} label="Opacity" readout="62%" />
      <SliderRow {...range} label="Blur" />
      <SliderRow {...range} label="Angle" format={(value) => `${value}°`} />
    </>,
  );
  const shown = { Opacity: "62%", Blur: "63", Angle: "62.5°" };
  for (const [name, text] of Object.entries(shown)) {
    await expect.element(screen.getByText(text, { exact: true })).toBeVisible();
    const slider = screen.getByRole("slider", { name });
    await expect.element(slider).toHaveAttribute("aria-valuetext", text);
  }
});

test("in a right-to-left interface, a place on the canvas is still set from left to right", async () => {
  document.documentElement.dir = "rtl";
  // Registered before anything can fail, because the document outlives this test and the next one
  // would inherit the direction.
  onTestFinished(() => document.documentElement.removeAttribute("dir"));
  const set = { blur: vi.fn(), offset: vi.fn() };
  // Without a `step`, one key press moves a two-hundredth of the range, here 0.5.
  const range = { value: 20, min: 0, max: 100 };
  const screen = await show(
    <>
      <SliderRow {...range} label="Blur" onChange={set.blur} />
      <SliderRow {...range} dir="ltr" label="Offset" onChange={set.offset} />
    </>,
  );
  for (const name of ["Blur", "Offset"]) {
    (screen.getByRole("slider", { name }).element() as HTMLElement).focus();
    await userEvent.keyboard("{ArrowRight}");
  }
  // The right arrow lowers a value in a right-to-left slider and raises it in the one that is
  // fixed to left-to-right.
  expect(set.blur).toHaveBeenLastCalledWith(19.5);
  expect(set.offset).toHaveBeenLastCalledWith(20.5);
});

test("what a closed dialog leaves under the mouse shows no tooltip until the mouse moves", async () => {
  const screen = await show(<IconButton label="Delete" title="Delete the row" icon="trash" />);
  const { x, y } = screen.getByRole("button").element().getBoundingClientRect();
  const dialog = document.body.appendChild(document.createElement("div"));
  // Covers the window, so the mouse comes to rest on the dialog and not on the button below it.
  // Removing the dialog then puts the button under a mouse that has not moved.
  Object.assign(dialog.style, { position: "fixed", inset: 0 });
  await mouse.move(x + 5, y + 5);
  dialog.remove();
  await new Promise((resolve) => setTimeout(resolve, TIP_DELAY_MS + 200));
  await expect.element(screen.getByText("Delete the row")).not.toBeInTheDocument();
  // A single pixel counts as a move.
  await mouse.move(x + 6, y + 5);
  await expect.element(screen.getByText("Delete the row")).toBeVisible();
});

test("a tooltip opens for the resting pointer only, and Tab passes what is disabled", async () => {
  const screen = await show(
    <>
      <IconButton label="Delete" title="Delete the row" icon="trash" />
      <Segmented
        disabled
        label="Mode"
        value="a"
        options={[{ value: "a", label: "Presets" }]}
        onChange={() => {}}
      />
      <IconButton label="Copy" icon="duplicate" />
      <IconButton disabled label="Remove" title="Remove stop (min 2)" icon="removeStop" />
      <IconButton label="3D" title="Rotation" icon="device" aria-haspopup="dialog" aria-expanded />
    </>,
  );
  // Puts the pointer at a known place, wherever an earlier test left it.
  await mouse.move(200, 200);
  await userEvent.tab();
  await expect.element(screen.getByRole("button", { name: "Delete" })).toHaveFocus();
  // Outlasts the delay, so a tooltip that the focus had opened would show by now.
  await new Promise((resolve) => setTimeout(resolve, TIP_DELAY_MS + 100));
  await expect.element(screen.getByText("Delete the row")).not.toBeInTheDocument();
  // Goes past the disabled segments, which stand between the two buttons.
  await userEvent.tab();
  await expect.element(screen.getByRole("button", { name: "Copy" })).toHaveFocus();
  await screen.getByRole("button", { name: "Delete" }).hover();
  await expect.element(screen.getByText("Delete the row")).toBeVisible();
  // A disabled button still shows its tooltip, which here says why it can't be pressed.
  const { left, top } = screen.getByLabelText("Remove").element().getBoundingClientRect();
  await mouse.move(left + 5, top + 5);
  await expect.element(screen.getByText("Remove stop (min 2)")).toBeVisible();
  // The tooltip would be in the way over what the button has opened.
  await screen.getByRole("button", { name: "3D" }).hover();
  // Absence proves something only once the delay has run out.
  await new Promise((resolve) => setTimeout(resolve, TIP_DELAY_MS + 100));
  await expect.element(screen.getByText("Rotation")).not.toBeInTheDocument();
});
