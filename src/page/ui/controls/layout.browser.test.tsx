/*
 * Renders rows of labelled controls at fixed panel widths and measures their boxes, since the
 * outcome hangs on the stylesheet and the length of the words and not on the markup alone. German
 * and Russian labels stand for long words. The first two tests compare the edges of labels and
 * controls; the third mirrors the whole document and checks both the place of the segments and the
 * meaning of an arrow key.
 */
import { afterEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import "../base.css";
import { UiProvider } from "../UiProvider.tsx";
import { Row, Stack } from "./layout.tsx";
import { Segmented } from "./Segmented.tsx";
import { SliderRow } from "./Slider.tsx";

// The mirrored direction is set on the root element, which outlives a rendered tree. Left there,
// it would turn round the left and right edges that other tests measure.
afterEach(() => document.documentElement.removeAttribute("dir"));

test("a panel's labels are as wide as their longest word, and push no control out", async () => {
  const range = { min: 0, max: 100, value: 0, onChange: () => undefined };
  const styles = ["Gleichmäßig", "Winkelförmig", "Reflektiert"];
  const screen = await render(
    <div style={{ width: 214 }}>
      <Stack>
        <SliderRow label="Stil" {...range} />
        <SliderRow label="Weichzeichnen" {...range} />
        <Row label="Typ">
          <Segmented
            label="Typ"
            value={undefined}
            options={styles.map((label) => ({ value: label, label }))}
            onChange={() => undefined}
          />
        </Row>
      </Stack>
    </div>,
  );
  const panel = screen.container.getBoundingClientRect();
  const label = screen.getByText("Weichzeichnen").element().getBoundingClientRect();
  // A label broken into two lines would be taller than this.
  expect(label.height).toBe(16);
  const groups = screen.getByRole("group").elements();
  // The two sliders have the role of a group and the segmented control that of a radiogroup, so
  // this gathers three left edges.
  const starts = [...groups, screen.getByRole("radiogroup").element()].map(
    (control) => control.getBoundingClientRect().left,
  );
  // The set has one member only if the three controls start at the same place, 8 pixels after the
  // longest label. A row that sized its label by itself would add a second number.
  expect(new Set(starts)).toEqual(new Set([label.right + 8]));
  for (const segment of screen.getByRole("radio").elements()) {
    // A segment whose text is cut off has more to scroll than it shows.
    expect(segment.scrollWidth).toBeLessThanOrEqual(segment.clientWidth);
    expect(segment.getBoundingClientRect().right).toBeLessThanOrEqual(panel.left + 214);
  }
});

test("choices stay in one line, below their label where they have no room beside it", async () => {
  const choices = {
    Typ: ["Linear", "Radial", "Winkel"],
    Тип: ["Линейный", "Радиальный", "Угловой"],
  };
  const screen = await render(
    <div style={{ width: 240 }}>
      <Stack>
        <SliderRow label="Weichzeichnen" min={0} max={1} value={0} onChange={() => undefined} />
        {Object.entries(choices).map(([label, names]) => (
          <Row wraps key={label} label={label} labelWidth={60}>
            <Segmented
              label={label}
              value={undefined}
              options={names.map((name) => ({ value: name, label: name }))}
              onChange={() => undefined}
            />
          </Row>
        ))}
      </Stack>
    </div>,
  );
  const bounds = (name: string) => {
    const group = screen.getByRole("radiogroup", { name }).element().getBoundingClientRect();
    const label = screen.getByText(name, { exact: true }).element().getBoundingClientRect();
    // Rounding down lets a line be somewhat higher than 20 pixels: a group of 24 counts as one
    // line, one of 48 as two.
    return { lines: Math.floor(group.height / 20), isBelow: group.top >= label.bottom };
  };
  expect(bounds("Typ")).toEqual({ lines: 1, isBelow: false });
  // In the same 240 pixels the longer Russian choices find no room beside their label, so they
  // move below it as a whole instead of breaking.
  expect(bounds("Тип")).toEqual({ lines: 1, isBelow: true });
});

test("what is left and right on the canvas stays so in a mirrored interface", async () => {
  document.documentElement.dir = "rtl";
  const onChange = vi.fn();
  const screen = await render(
    <UiProvider>
      <Segmented
        leftToRight
        label="Alignment"
        value="center"
        options={["left", "center", "right"].map((value) => ({ value, label: value }))}
        onChange={onChange}
      />
    </UiProvider>,
  );
  const place = (name: string) =>
    screen.getByRole("radio", { name }).element().getBoundingClientRect().left;
  expect(place("left")).toBeLessThan(place("right"));
  await userEvent.tab();
  await userEvent.keyboard("{ArrowRight}");
  // Tab enters at the chosen middle segment, so one step to the right must report "right" although
  // the document runs from right to left.
  expect(onChange.mock.calls).toEqual([["right"]]);
});
