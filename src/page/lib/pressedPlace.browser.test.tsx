/*
 * Clicks through a page whose layout shifts in the middle of the press, to check that
 * `keepToPressed` still gives the click to the button where it began.
 */
import { useState } from "react";
import { expect, onTestFinished, test } from "vitest";
import { render } from "vitest-browser-react";
import { mouse } from "#test/editor/realInput.ts";
import { keepToPressed } from "./pressedPlace.ts";

test("the button beside a field is pressed, though the page moves as the field is left", async () => {
  function Page() {
    const [isTyping, setTyping] = useState(true);
    const [pressed, setPressed] = useState("nothing");
    return (
      <>
        <input autoFocus onBlur={() => setTyping(false)} />
        {isTyping && <div style={{ height: 60 }} />}
        {["First", "Second"].map((name) => (
          <button
            key={name}
            onClick={() => setPressed(name)}
            style={{ display: "block", height: 60, width: 200 }}
          >
            {name}
          </button>
        ))}
        <output>{pressed}</output>
      </>
    );
  }
  onTestFinished(keepToPressed());
  const screen = await render(<Page />);
  const { left, top } = screen.getByText("First").element().getBoundingClientRect();
  // This is 30 pixels into First. The press blurs the field, the block of 60 pixels goes, and
  // Second has moved under the pointer by the release.
  await mouse.click(left + 20, top + 30);
  await expect.element(screen.getByRole("status")).toHaveTextContent("First");
});
