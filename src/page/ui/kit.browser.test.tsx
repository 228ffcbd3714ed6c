/*
 * Drives the shared controls, panels, menus and dialogs with presses and keys in a real browser,
 * and checks what they report, where they stand and what has the focus afterwards. Tests wrap
 * their content in the provider, act through roles and names as a user would, and read results
 * from mocks or from the document. Many of them are about order: a draft is settled before its
 * field goes, Escape ends the innermost thing first, and the focus passes on when its holder
 * disappears. Positions are compared in pixels, so those tests fix the size of the window
 * beforehand.
 */
import { createRef, type ReactNode, useState } from "react";
import { expect, test, vi } from "vitest";
import { type Locator, page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { mouse } from "#test/editor/realInput.ts";
import { useOwnPresses } from "#page/lib/presses.ts";
import "./base.css";
import { ConfirmDialog } from "./ConfirmDialog.tsx";
import { IconButton } from "./controls/IconButton.tsx";
import { NumberField } from "./controls/NumberField.tsx";
import { Segmented } from "./controls/Segmented.tsx";
import { Select } from "./controls/Select.tsx";
import { SliderFieldRow } from "./controls/Slider.tsx";
import { modalOpen } from "./keyboardOwnership.ts";
import { FocusHome } from "./menus/FocusHome.ts";
import { Menu, PointMenu, PresetMenu } from "./menus/Menu.tsx";
import { MenuSection, RadioMenuItem, TextMenuItem } from "./menus/MenuItems.tsx";
import { Panel, SIDEBAR } from "./menus/Panel.tsx";
import { PopoverButton } from "./menus/TriggerButton.tsx";
import { Modal } from "./Modal.tsx";
import { Sentence } from "./Sentence.tsx";
import truncated from "./truncated.module.css";
import { UiProvider } from "./UiProvider.tsx";

/**
 * Tests that render again build the provider into their own tree instead, because a rerender
 * replaces everything that was passed to the first render.
 */
const show = (content: ReactNode) => render(<UiProvider>{content}</UiProvider>);

test("a number field commits on Enter and on leaving, drops its draft on Escape, and commits when it goes away", async () => {
  const onCommit = vi.fn();
  const screen = await show(<NumberField label="X" value="5" onCommit={onCommit} />);
  const field = screen.getByLabelText("X");

  await field.fill("12");
  await userEvent.keyboard("{Escape}");
  // Escape also takes the focus out of the field, and that departure must not commit what was just
  // dropped.
  expect(onCommit).not.toHaveBeenCalled();
  await expect.element(field).toHaveValue("5");
  expect(document.activeElement).toBe(document.body);

  await field.fill("12");
  await userEvent.keyboard("{Enter}");
  expect(onCommit.mock.calls).toEqual([["12"]]);
  // The mock leaves the `value` prop at 5, so once the 12 is handed over the field shows 5 again,
  // selected and ready to be typed over.
  await expect.poll(() => document.getSelection()?.toString()).toBe("5");

  await field.fill("13");
  // Losing the focus is enough to commit, without any key or press.
  (document.activeElement as HTMLElement).blur();
  await field.fill("14");
  // The field goes away with 14 still open in it. No key ends that draft, so the third commit
  // comes from the unmounting.
  await screen.unmount();
  expect(onCommit.mock.calls).toEqual([["12"], ["13"], ["14"]]);
});

test("a slider's field clamps, takes a decimal comma and ignores what is no number", async () => {
  const onChange = vi.fn();
  const screen = await show(
    <SliderFieldRow label="Blur" value={40} min={0} max={100} onChange={onChange} />,
  );
  // 150 is clamped to 100, "letters" leaves no call behind, and "12,5" is read as 12.5.
  for (const text of ["150", "letters", "12,5"]) {
    await screen.getByLabelText("Blur value").fill(text);
    await userEvent.keyboard("{Enter}");
  }
  // The double-click on the label accounts for the call with 0.
  await userEvent.dblClick(screen.getByText("Blur"));
  // The press on the track comes after what was typed, and counts.
  await screen.getByLabelText("Blur value").fill("80");
  const track = screen.getByRole("group").element().getBoundingClientRect();
  // The middle of a track from 0 to 100 stands for 50. The open 80 has to be reported first, or it
  // would overwrite what the press has chosen.
  await mouse.click(track.left + track.width / 2, track.top + track.height / 2);
  // The second argument tells the two ways apart: it is false for typed values and the
  // double-click, and true for the press on the track.
  expect(onChange.mock.calls).toEqual([
    [100, false],
    [12.5, false],
    [0, false],
    [80, false],
    [50, true],
  ]);
});

test("keys that a control uses don't reach the window; the chosen segment reports nothing", async () => {
  const keys: string[] = [];
  // Listening on the window in the bubbling phase, as shortcuts would, this hears just those keys
  // that no control has stopped on the way.
  const listen = (event: KeyboardEvent) => keys.push(event.key);
  window.addEventListener("keydown", listen);
  const onChange = vi.fn();
  const screen = await show(
    <>
      <Segmented
        label="Side"
        value="a"
        options={[
          { value: "a", label: "A" },
          { value: "b", label: "B" },
        ]}
        onChange={onChange}
      />
      <SliderFieldRow label="Blur" value={40} min={0} max={100} onChange={onChange} />
    </>,
  );
  await screen.getByRole("radio", { name: "A" }).click();
  // A is chosen already, so the click gives it the focus without reporting a change.
  expect(onChange).not.toHaveBeenCalled();
  await userEvent.keyboard("{ArrowRight}");
  expect(onChange).toHaveBeenLastCalledWith("b");
  (screen.getByRole("slider", { name: "Blur" }).element() as HTMLElement).focus();
  await userEvent.keyboard("{ArrowLeft}{Delete}");
  // The mock doesn't store anything, so the slider still stands at 40 and one step to the left
  // makes 39.5.
  expect(onChange).toHaveBeenLastCalledWith(39.5, true);
  window.removeEventListener("keydown", listen);
  // Both arrows were used up by the controls. Delete means nothing to a slider, so it still
  // reaches the window.
  expect(keys).toEqual(["Delete"]);
});

test("a disabled button with a tooltip can't be pressed, nor open a menu", async () => {
  const onPress = vi.fn();
  const screen = await show(
    <>
      <IconButton label="Delete" icon="trash" disabled onClick={onPress} />
      <Menu label="More" disabled trigger={<IconButton label="More" icon="ellipsis" />}>
        <TextMenuItem onClick={onPress}>Again</TextMenuItem>
      </Menu>
    </>,
  );
  for (const name of ["Delete", "More"]) {
    const button = screen.getByRole("button", { name });
    await expect.element(button).toBeDisabled();
    // A click through the locator would wait for the button to become enabled. Sending the event
    // by hand reaches the element at once and shows that its handler stays silent.
    button.element().dispatchEvent(new MouseEvent("click", { bubbles: true }));
  }
  expect(onPress).not.toHaveBeenCalled();
  // An open menu would carry the marks that `modalOpen` looks for, so this also shows that the
  // disabled trigger has opened none.
  expect(modalOpen()).toBe(false);
});

test("Escape in a number field of a panel drops the draft and closes the panel", async () => {
  const onCommit = vi.fn();
  const screen = await show(
    <Panel title="Size" width={200} trigger={<button>Open</button>}>
      <NumberField label="Width" value="5" onCommit={onCommit} />
    </Panel>,
  );
  await screen.getByText("Open").click();
  await screen.getByLabelText("Width").fill("12");
  // One press has to do both: the field drops its draft and the panel closes too.
  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByRole("dialog", { name: "Size" })).not.toBeInTheDocument();
  // Checked after the panel is gone, because a field that is removed with an open draft commits
  // it. No call means that the draft was dropped before the removal.
  expect(onCommit).not.toHaveBeenCalled();
});

test("a panel stays in place while its button shows what is chosen in it", async () => {
  function Font() {
    const [name, setName] = useState("Mono");
    // The name is part of the button's text, so choosing a longer one widens the button to which
    // the panel is attached.
    const trigger = <button>Font {name}</button>;
    return (
      <Panel title="Font" width={200} trigger={trigger}>
        <button onClick={() => setName("A much longer name than before")}>Choose</button>
      </Panel>
    );
  }
  const screen = await show(
    <div style={{ padding: "200px 80px", whiteSpace: "nowrap" }}>
      <Font />
    </div>,
  );
  await screen.getByText("Font Mono").click();
  const choose = screen.getByRole("button", { name: "Choose" });
  await expect.element(choose).toBeVisible();
  // The panel itself grows as it opens.
  const place = choose.element().closest("[role=dialog]")!.parentElement!;
  const left = () => Math.round(place.getBoundingClientRect().left);
  const before = left();
  await choose.click();
  await expect.element(screen.getByText("Font A much longer")).toBeVisible();
  // Two frames give a panel that follows its button the time to move before it is measured again.
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  // The button has grown by now. A panel that was placed anew would most likely have a different
  // left edge.
  expect(left()).toBe(before);
});

test("a panel stays in the window while its button is scrolled out of it", async () => {
  await page.viewport(900, 600);
  const screen = await show(
    <div data-testid="rows" style={{ height: 600, padding: 300, overflow: "auto" }}>
      <div style={{ height: 1500, paddingTop: 700 }}>
        <Panel title="Fill" width={200} trigger={<button>Open</button>}>
          <button>Choose</button>
        </Panel>
      </div>
    </div>,
  );
  await screen.getByText("Open").click();
  const panel = screen.getByRole("dialog", { name: "Fill" });
  // The paddings put the button about 1000 pixels down in the scrolled content. At 0 it lies below
  // the window of 600, at 1200 about 200 pixels above it.
  for (const scrollTop of [0, 1200]) {
    screen.getByTestId("rows").element().scrollTop = scrollTop;
    // A ratio of 1 asks for the whole panel to be visible, not just an edge of it.
    await expect.element(panel).toBeInViewport({ ratio: 1 });
  }
});

test("a select reports the option's own value, and its open list takes the keyboard", async () => {
  const onChange = vi.fn();
  const screen = await show(
    <Select
      label="Weight"
      value={400}
      options={[
        { title: "Thin", options: [{ value: 100, label: "Hairline" }] },
        {
          title: "Strong",
          options: [
            { value: 400, label: "Regular" },
            { value: 700, label: "Bold" },
          ],
        },
      ]}
      onChange={onChange}
    />,
  );
  await screen.getByLabelText("Weight").click();
  // An open list counts as owning the keyboard, unlike a panel, so shortcuts can tell that the
  // keys are not for the canvas.
  await expect.poll(modalOpen).toBe(true);
  await screen.getByRole("option", { name: "Bold" }).click();
  // The option is found by its label, yet the number 700 comes back, neither the label nor the
  // number as a string.
  expect(onChange).toHaveBeenCalledExactlyOnceWith(700);
  // Choosing closes the list, and with it the claim on the keyboard ends.
  await expect.poll(modalOpen).toBe(false);
});

test("Escape closes the innermost panel only, and panels never take the keyboard", async () => {
  await page.viewport(900, 600);
  const screen = await show(
    <div style={{ position: "fixed", top: 300, left: 200 }}>
      <Panel title="Fill" width={200} trigger={<button>Open fill</button>}>
        <Panel title="Color" width={150} beside trigger={<button>Open color</button>}>
          picker
        </Panel>
      </Panel>
    </div>,
  );
  await screen.getByText("Open fill").click();
  const fill = screen.getByRole("dialog", { name: "Fill" });
  // Without `beside` the panel opens above its button here. The offset of 300 pixels from the top
  // leaves it room to do so.
  await expect.element(fill).toHaveAttribute("data-side", "top");
  await screen.getByText("Open color").click();
  const color = screen.getByRole("dialog", { name: "Color" });
  // With `beside` the inner panel goes to the right, so that it doesn't cover the one it belongs
  // to.
  await expect.element(color).toHaveAttribute("data-side", "right");
  // Two panels are open at this point, and still the keyboard isn't theirs.
  expect(modalOpen()).toBe(false);
  await userEvent.keyboard("{Escape}");
  await expect.element(color).not.toBeInTheDocument();
  // The inner panel lies inside the outer one in the React tree, so a key that wasn't held back
  // could close both at once.
  await expect.element(fill).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(fill).not.toBeInTheDocument();
});

test("a text selected in an inner panel beyond its edge leaves the panels open", async () => {
  await page.viewport(900, 600);
  const screen = await show(
    <div style={{ position: "fixed", inset: 0, padding: "300px 200px" }}>
      <Panel title="Fill" width={200} trigger={<button>Open fill</button>}>
        <Panel title="Color" width={150} beside trigger={<button>Open color</button>}>
          <input aria-label="Hex" defaultValue="#336699" />
        </Panel>
      </Panel>
    </div>,
  );
  await screen.getByText("Open fill").click();
  await screen.getByText("Open color").click();
  const field = screen.getByLabelText("Hex");
  // The click comes once its panel stands still.
  await field.click();
  const { left, top, width, height } = field.element().getBoundingClientRect();
  // The press begins in the field and is let go near the lower left corner, outside both panels,
  // as happens when one selects text with a wide sweep.
  await mouse.drag([
    [left + width / 2, top + height / 2],
    [20, 580],
  ]);
  // What counts is where the press began: both panels must still be open after the release
  // outside.
  expect(document.querySelectorAll("[data-panel][data-open]")).toHaveLength(2);
  // A whole click at the very point where the drag ended closes both panels. This proves that the
  // point does lie outside them, so the check before it means something.
  await mouse.click(20, 580);
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
});

test("a panel opened from the sidebar stands on its left, and the next one on the left of that", async () => {
  await page.viewport(900, 600);
  const screen = await show(
    <div {...SIDEBAR} style={{ position: "fixed", inset: "0 0 0 auto", width: 260 }}>
      <div style={{ height: 200 }} />
      <Panel title="Fill" width={200} trigger={<button>Open</button>}>
        <Panel title="Color" width={150} beside trigger={<button>Open color</button>}>
          <div style={{ height: 100 }}>picker</div>
        </Panel>
      </Panel>
    </div>,
  );
  const boxOf = (locator: Locator) => locator.element().getBoundingClientRect();
  await screen.getByText("Open").click();
  const fill = screen.getByRole("dialog", { name: "Fill" });
  // The sidebar takes the right 260 of 900 pixels and so begins at 640. The panel ends 8 pixels
  // before that, at 632.
  await expect.poll(() => boxOf(fill).right).toBe(900 - 260 - 8);
  const well = screen.getByText("Open color");
  await well.click();
  const color = screen.getByRole("dialog", { name: "Color" });
  // The inner panel keeps the same gap of 8 pixels, now measured from the left edge of the panel
  // that opened it instead of from the sidebar.
  await expect.poll(() => boxOf(color).right).toBe(boxOf(fill).left - 8);
  // The inner panel lines up with the lower edge of its own button, not with the panel around it.
  // Positions may be fractions of a pixel, hence the loose comparison.
  expect(boxOf(color).bottom).toBeCloseTo(boxOf(well).bottom);
});

test("the bar's buttons open a panel that a pick may close, and a list of values", async () => {
  await page.viewport(900, 600);
  const onPick = vi.fn();
  const screen = await show(
    <div style={{ position: "fixed", top: 400, left: 300 }}>
      <PopoverButton
        dot="Custom"
        icon="text"
        label="Inter"
        title="Font: Inter"
        popoverTitle="Font"
        width={200}
        content={(close) => <button onClick={close}>Inter Tight</button>}
      />
      <PresetMenu
        label="Sizes"
        options={[12, 24]}
        format={(size) => `${size} pt`}
        onPick={onPick}
      />
    </div>,
  );
  const button = screen.getByRole("button", { name: "Font: Inter" });
  // The button takes its accessible name from `title`, while the text of the dot is read out as an
  // addition to it.
  await expect.element(button).toHaveAccessibleDescription("Custom");
  await button.click();
  const panel = screen.getByRole("dialog", { name: "Font", exact: true });
  await expect.element(button).toHaveAttribute("aria-expanded", "true");
  // The content is a function that receives `close`, so it is the picked entry itself that ends
  // the popover.
  await panel.getByText("Inter Tight").click();
  await expect.element(panel).not.toBeInTheDocument();
  // Without a return to the button, whoever uses the keyboard would have to start from the top of
  // the page.
  await expect.element(button).toHaveFocus();

  await screen.getByRole("button", { name: "Sizes" }).click();
  await screen.getByRole("menuitem", { name: "24 pt" }).click();
  // The menu shows the formatted "24 pt", but the number from `options` is what it reports.
  expect(onPick).toHaveBeenCalledExactlyOnceWith(24);
});

test("an alert opens on Cancel; a dialog closes on Escape only through its owner", async () => {
  const onConfirm = vi.fn();
  const onDismiss = vi.fn();
  function Owner() {
    const [asking, setAsking] = useState(true);
    return (
      <Modal label="Settings" onDismiss={onDismiss}>
        <Menu label="More" trigger={<button>More</button>}>
          <MenuSection checked="x">
            <RadioMenuItem value="x" onClick={onConfirm}>
              Again
            </RadioMenuItem>
          </MenuSection>
        </Menu>
        {asking && (
          <ConfirmDialog
            title="Delete it?"
            message="It is gone for good."
            confirmLabel="Delete"
            onConfirm={onConfirm}
            onClose={() => setAsking(false)}
          />
        )}
      </Modal>
    );
  }
  const screen = await show(<Owner />);
  await expect.element(screen.getByRole("button", { name: "Cancel" })).toHaveFocus();
  // The focus begins on Cancel, so an Enter pressed without reading deletes nothing.
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByRole("alertdialog")).not.toBeInTheDocument();
  expect(onConfirm).not.toHaveBeenCalled();

  await screen.getByText("More").click();
  await screen.getByRole("menuitemradio", { name: "Again" }).click();
  // The item is the checked one already. It differs in this from a segment: choosing it again
  // still calls its handler. The call is also the first on this mock, which the alert shares.
  expect(onConfirm).toHaveBeenCalledOnce();
  await screen.getByText("More").click();
  await expect.element(screen.getByRole("menu", { name: "More" })).toBeVisible();
  await userEvent.keyboard("{Escape}");
  // The first Escape belongs to the open menu. The dialog below it must not hear of that press.
  expect(onDismiss).not.toHaveBeenCalled();
  await userEvent.keyboard("{Escape}");
  expect(onDismiss).toHaveBeenCalledOnce();
  // `onDismiss` is a mock that changes no state, so the dialog has reported the wish to close and
  // is still there. Taking it off the page is left to its owner.
  await expect.element(screen.getByRole("dialog", { name: "Settings" })).toBeVisible();
});

test("lines end between the codes of languages, not within them", async () => {
  const text = "Replaced: de-DE, fr-FR, zh-Hans, pt-BR and en-US";
  // Fourteen widths, from 60 to 190 pixels, let the lines end at many different places of the
  // sentence.
  for (let width = 60; width < 200; width += 10) {
    const { container, unmount } = await show(
      <p style={{ width }}>
        <Sentence text={text} />
      </p>,
    );
    // The wrapping must neither drop nor add a character that a reader would notice.
    expect(container).toHaveTextContent(text);
    const codes = [...container.querySelectorAll("span")];
    // An inline element has one rectangle for every line it touches. A code such as zh-Hans broken
    // at its hyphen would give 2 in place of 1.
    expect(codes.map((code) => code.getClientRects().length)).toEqual([1, 1, 1, 1, 1]);
    await unmount();
  }
});

test("a field has the focus in a dialog that takes another one's place", async () => {
  function Steps() {
    const [step, setStep] = useState(0);
    return (
      <>
        <button onClick={() => setStep(1)}>Open</button>
        {step === 1 && (
          <Modal label="First">
            <button onClick={() => setStep(2)}>Next</button>
          </Modal>
        )}
        {step === 2 && (
          <Modal label="Second">
            <input aria-label="Name" ref={(field) => field?.focus()} />
          </Modal>
        )}
      </>
    );
  }
  const screen = await show(<Steps />);
  await screen.getByRole("button", { name: "Open" }).click();
  // This press takes the first dialog away and brings the second in the same render. What the
  // first does with the focus as it closes must not win over the field.
  await screen.getByRole("button", { name: "Next" }).click();
  const field = screen.getByRole("textbox", { name: "Name" });
  await expect.element(field).toBeVisible();
  // Keys go to whatever has the focus. The field is never clicked, so the text arrives in it only
  // if it has the focus already.
  await userEvent.keyboard("Ada");
  await expect.element(field).toHaveValue("Ada");
});

test("a dialog keeps the focus when its row is deleted, or when one presses beside it", async () => {
  function Rows() {
    const [rows, setRows] = useState(["One", "Two"]);
    const remove = (row: string) => setRows(rows.filter((other) => other !== row));
    return (
      <Modal label="Rows">
        {rows.map((row) => (
          <button key={row} onClick={() => remove(row)}>
            {row}
          </button>
        ))}
      </Modal>
    );
  }
  const screen = await show(<Rows />);
  const dialog = screen.getByRole("dialog", { name: "Rows" });
  // The button removes itself while it has the focus.
  await screen.getByRole("button", { name: "Two" }).click();
  // For `keepFocus` a removed row that is itself the button has no successor among its neighbours,
  // so the next in line is what lies around it, the dialog.
  await expect.element(dialog).toHaveFocus();
  await userEvent.keyboard("{Tab}");
  const one = screen.getByRole("button", { name: "One" });
  await expect.element(one).toHaveFocus();
  // The point in the corner of the page lies beside the dialog. A press there would normally take
  // the focus from the button.
  await userEvent.click(document.body, { position: { x: 5, y: 5 }, force: true });
  await expect.element(one).toHaveFocus();
});

test.each(["disabled", "inert"])("a dialog has the focus while its button is %s", async (state) => {
  // Each render of the component puts its own setter in here, so the test can end the busy state
  // from outside, without a press that would itself move the focus.
  let finish: () => void = () => undefined;
  const Busy = () => {
    const [isBusy, setIsBusy] = useState(false);
    finish = () => setIsBusy(false);
    return (
      <Modal label="Upload">
        <div inert={isBusy && state === "inert"}>
          <button
            type="button"
            disabled={isBusy && state === "disabled"}
            onClick={() => setIsBusy(true)}
          >
            Next
          </button>
        </div>
      </Modal>
    );
  };
  const screen = await show(<Busy />);
  const next = screen.getByRole("button", { name: "Next" });
  // The press gives the button the focus and then makes it unusable, either by itself or through
  // the element around it.
  await next.click();
  await expect.element(screen.getByRole("dialog")).toHaveFocus();
  finish();
  // The dialog was just standing in. The focus returns to the button as soon as it can be used
  // again, since the user hasn't moved on in the meantime.
  await expect.element(next).toHaveFocus();
});

test("keys stay in a panel whose button has disabled itself, and end with what was removed", async () => {
  function Page() {
    const [isSet, setIsSet] = useState(true);
    const [isShown, setIsShown] = useState(true);
    return (
      <main tabIndex={-1}>
        <Panel title="Shadow" width={200} trigger={<button>Open</button>}>
          <button disabled={!isSet} onClick={() => setIsSet(false)}>
            Reset
          </button>
        </Panel>
        {isShown && <button onClick={() => setIsShown(false)}>Remove</button>}
      </main>
    );
  }
  const screen = await show(<Page />);
  await screen.getByText("Open").click();
  await screen.getByRole("button", { name: "Reset" }).click();
  // Reset has disabled itself under the press. If the focus fell to the page's body, the following
  // Escape would miss the panel.
  await expect.element(screen.getByRole("dialog", { name: "Shadow" })).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByText("Open")).toHaveFocus();
  // Tab leads from Open to Remove, and Enter makes that button take itself off the page.
  await userEvent.keyboard("{Tab}{Enter}");
  // What surrounds the removed button takes over. The main area can do so because its `tabIndex`
  // of -1 lets it have the focus without being a stop of Tab.
  await expect.element(screen.getByRole("main")).toHaveFocus();
});

test.each([
  [
    "dialog",
    "General",
    (onClose: () => void) => (
      <Modal label="Settings" onDismiss={onClose}>
        <button>General</button>
      </Modal>
    ),
  ],
  [
    "alertdialog",
    "Cancel",
    (onClose: () => void) => (
      <ConfirmDialog
        title="Reset?"
        message=""
        confirmLabel="Reset"
        onConfirm={() => {}}
        onClose={onClose}
      />
    ),
  ],
] as const)(
  "after a %s the keys belong to the area that had them, not to its first button",
  async (role, first, opened) => {
    // Collapse stands first in the area on purpose: it is the button that would wrongly get the
    // focus if the area were searched for something to focus.
    function Page() {
      const [isOpen, setOpen] = useState(false);
      return (
        <main tabIndex={-1} onKeyDown={({ key }) => key === "s" && setOpen(true)}>
          <button>Collapse</button>
          {isOpen && opened(() => setOpen(false))}
        </main>
      );
    }
    const screen = await show(<Page />);
    const main = screen.getByRole("main");
    // Tab passes by an element with a `tabIndex` of -1, so the focus has to be given by script.
    (main.element() as HTMLElement).focus();
    await userEvent.keyboard("s");
    // The dialog has really taken the focus, or its return at the end would prove nothing.
    await expect.element(screen.getByRole("button", { name: first })).toHaveFocus();
    await userEvent.keyboard("{Escape}");
    await expect.element(screen.getByRole(role)).not.toBeInTheDocument();
    // The area itself has the focus again, so its own key handler goes on hearing the keys.
    await expect.element(main).toHaveFocus();
  },
);

test("after a choice the keys belong to the canvas, or to the menu's button for who uses the keyboard", async () => {
  // The function given to `FocusHome` names this element after a choice by pointer. After one by
  // keyboard it names nothing, and the menu's button gets the focus.
  const canvas = createRef<HTMLDivElement>();
  function Page() {
    const [isOpen, setOpen] = useState(false);
    return (
      <FocusHome value={(byKeyboard) => (byKeyboard ? undefined : (canvas.current ?? undefined))}>
        <div ref={canvas} role="group" aria-label="Canvas" tabIndex={0} />
        <Menu label="Insert" trigger={<button>Insert</button>}>
          <TextMenuItem onClick={() => {}}>Star</TextMenuItem>
          <TextMenuItem onClick={() => setOpen(true)}>Artwork…</TextMenuItem>
        </Menu>
        {isOpen && (
          <Modal label="Artwork" onDismiss={() => setOpen(false)}>
            <button>Choose</button>
          </Modal>
        )}
      </FocusHome>
    );
  }
  const screen = await show(<Page />);
  const button = screen.getByRole("button", { name: "Insert" });
  const group = screen.getByRole("group", { name: "Canvas" });
  // The menu has to be gone before Escape is pressed, so that the key can mean nothing but the
  // dialog.
  const leaveDialog = async () => {
    await expect.element(screen.getByRole("dialog", { name: "Artwork" })).toBeVisible();
    await expect.element(screen.getByText("Star")).not.toBeInTheDocument();
    await userEvent.keyboard("{Escape}");
  };
  await button.click();
  await screen.getByRole("menuitem", { name: "Star" }).click();
  await expect.element(group).toHaveFocus();
  await button.click();
  await screen.getByRole("menuitem", { name: "Artwork…" }).click();
  await leaveDialog();
  // The detour through a dialog changes nothing: once it closes, the focus goes where the choice
  // in the menu would have sent it.
  await expect.element(group).toHaveFocus();

  // The second half repeats both choices without the pointer. From the canvas Tab leads to the
  // button, and Enter opens the menu.
  await userEvent.keyboard("{Tab}{Enter}");
  await expect.element(screen.getByRole("menuitem", { name: "Star" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  // Whoever chose with the keyboard stays at the button and can open the menu again at once, as
  // the next Enter does.
  await expect.element(button).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByRole("menuitem", { name: "Star" })).toHaveFocus();
  // One step down from Star is the entry that opens the dialog.
  await userEvent.keyboard("{ArrowDown}{Enter}");
  await leaveDialog();
  await expect.element(button).toHaveFocus();
});

test("a key right after a choice is no second choice", async () => {
  const onPick = vi.fn();
  // Notes the keys that arrive at the menu's button, to tell them from those that the menu has
  // taken.
  const keys = vi.fn();
  const screen = await show(
    <Menu label="Insert" trigger={<button onKeyDown={({ key }) => keys(key)}>Insert</button>}>
      <TextMenuItem onClick={onPick}>Star</TextMenuItem>
    </Menu>,
  );
  await screen.getByRole("button", { name: "Insert" }).click();
  // Opened by pointer, the menu itself has the focus and no entry does, hence the arrow before the
  // first Enter.
  await expect.element(screen.getByRole("menu")).toHaveFocus();
  // The four keys follow each other without a pause. The first Enter chooses Star; Delete and the
  // second Enter come while the menu may still be disappearing.
  await userEvent.keyboard("{ArrowDown}{Enter}{Delete}{Enter}");
  // The second Enter went to the button and opened the menu anew, which puts the focus on the
  // first entry.
  await expect.element(screen.getByRole("menuitem", { name: "Star" })).toHaveFocus();
  // Had the closing menu taken the second Enter, there would be two choices here.
  expect(onPick).toHaveBeenCalledOnce();
  // The arrow and the first Enter are absent, as the menu used them. The later two belong to the
  // button already.
  expect(keys.mock.calls).toEqual([["Delete"], ["Enter"]]);
});

test("the wheel scrolls nothing away under a menu at a point", async () => {
  const menu = (
    <PointMenu label="Actions" at={{ x: 50, y: 50 }} onClose={() => {}}>
      <TextMenuItem onClick={() => {}}>Delete</TextMenuItem>
    </PointMenu>
  );
  // The scrolled area is in the tree with and without the menu, so it keeps its element and its
  // scroll position when the menu goes.
  const page = (isOpen: boolean) => (
    <UiProvider>
      <div data-testid="page" style={{ height: 300, overflow: "auto" }}>
        <div style={{ height: 3000 }} />
      </div>
      {isOpen && menu}
    </UiProvider>
  );
  const screen = await render(page(true));
  await expect.element(screen.getByRole("menuitem")).toBeVisible();
  const scrolled = screen.getByTestId("page").element();
  // The pointer is over the scrolled area and away from the menu's point, and the menu is still
  // open. These 100 pixels must have no effect.
  await mouse.wheel(300, 250, 0, 100);
  await screen.rerender(page(false));
  await mouse.wheel(300, 250, 0, 30);
  // 30 is the second turn of the wheel alone; 130 would mean that the first had counted as well.
  // The second also shows that the wheel does reach the area, which a check for 0 would leave
  // open.
  await expect.poll(() => scrolled.scrollTop).toBe(30);
});

test("a menu stays under the pointer when a banner appears above its button", async () => {
  const page = (banner: number) => (
    <UiProvider>
      <div style={{ height: banner }} />
      <Menu label="Insert" trigger={<button>Insert</button>}>
        <TextMenuItem onClick={() => {}}>Star</TextMenuItem>
      </Menu>
    </UiProvider>
  );
  const screen = await render(page(100));
  await screen.getByRole("button").click();
  const entry = screen.getByRole("menuitem");
  await expect.element(entry).toBeVisible();
  const top = () => entry.element().getBoundingClientRect().top;
  const before = top();
  // The banner grows from 100 to 140 pixels and pushes the button down by 40 while the menu is
  // open.
  await screen.rerender(page(140));
  // A menu that follows its button does so within a few frames.
  for (let frame = 0; frame < 20; frame++) await new Promise(requestAnimationFrame);
  // The entry hasn't moved with the button, so a click already on its way still meets the entry it
  // was aimed at.
  expect(top()).toBe(before);
});

test("a double-click that opens another screen moves no slider there", async () => {
  const onChange = vi.fn();
  function Settings() {
    // Belongs to the screen that appears under the pointer, not to the one whose button was
    // pressed.
    useOwnPresses();
    return <SliderFieldRow label="Blur" value={40} min={0} max={100} onChange={onChange} />;
  }
  function Page() {
    const [isOpen, setOpen] = useState(false);
    return isOpen ? (
      <Settings />
    ) : (
      <button onClick={() => setOpen(true)} style={{ width: 400, height: 24 }}>
        Open
      </button>
    );
  }
  const screen = await show(<Page />);
  // The first click replaces the button with the slider, and the second lands at the same point.
  await mouse.doubleClick(150, 12);
  const track = screen.getByRole("group").element().getBoundingClientRect();
  // Makes sure that the track does lie across the place of the double-click. Otherwise the mock
  // would stay silent merely because the second click had missed.
  expect(track.left < 150 && track.right > 150).toBe(true);
  expect(onChange).not.toHaveBeenCalled();
});

test("a long name keeps its beginning, whichever way it runs", async () => {
  // Hebrew letters, which run from right to left. Repeated twenty times they are far wider than
  // the 80 pixels of the paragraph.
  const name = "\u05DE\u05EA\u05DB\u05E0\u05DF ".repeat(20);
  const screen = await show(
    <p className={truncated.truncated} style={{ width: 80 }}>
      {name}
    </p>,
  );
  const shown = screen.getByText(name.trim()).element();
  // A range over a single character gives the box of that letter, which the element as a whole
  // couldn't tell.
  const first = document.createRange();
  first.setStart(shown.firstChild!, 0);
  first.setEnd(shown.firstChild!, 1);
  const [letter, box] = [first.getBoundingClientRect(), shown.getBoundingClientRect()];
  // In text that runs to the left the beginning is at the right edge. If the name were cut at the
  // wrong end, its first letter would lie outside the box.
  expect(letter.right).toBeCloseTo(box.right, 0);
});

test.each(["Escape", "Tab"])(
  "a menu at a point stays inside the window, and %s leads back from it",
  async (key) => {
    await page.viewport(600, 400);
    function Canvas() {
      const [isOpen, setOpen] = useState(false);
      return (
        <>
          <button onClick={() => setOpen(true)}>Canvas</button>
          {isOpen && (
            <PointMenu
              label="Shape"
              at={{ x: 590, y: 390 }}
              width={160}
              onClose={() => setOpen(false)}
            >
              <TextMenuItem onClick={() => {}}>Delete</TextMenuItem>
            </PointMenu>
          )}
          <button>Next</button>
        </>
      );
    }
    const screen = await show(<Canvas />);
    const canvas = screen.getByRole("button", { name: "Canvas" });
    await canvas.click();
    const menu = screen.getByRole("menu", { name: "Shape" });
    // From 590 a menu 160 wide would reach 750, beyond the window of 600. It is moved back until 8
    // pixels are left at the edge.
    await expect.poll(() => menu.element().getBoundingClientRect().right).toBe(592);
    // The same margin holds below, where 400 less 8 makes 392.
    expect(menu.element().getBoundingClientRect().bottom).toBeLessThanOrEqual(392);
    await expect.element(menu).toHaveFocus();
    await userEvent.keyboard(`{${key}}`);
    await expect.element(menu).not.toBeInTheDocument();
    // Tab leads back as well: the focus doesn't go on to Next, although that button follows in the
    // page.
    await expect.element(canvas).toHaveFocus();
  },
);
