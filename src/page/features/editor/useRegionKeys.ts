import { useEffect } from "react";
import { pressedCommand } from "#page/lib/commandKeys.ts";
import { modalOpen } from "#page/ui/keyboardOwnership.ts";
import { selectedCanvas } from "./canvas/selectedCanvas.ts";

/** The parts of the editor's window, in the order in which the keys go round; not all are always there. */
const REGIONS = ["toolbar", "languages", "canvas", "format", "properties", "inspector"] as const;
type Region = (typeof REGIONS)[number];

/** Marks the element that is this part. */
export const region = (name: Region) => ({ "data-region": name });

/** One key leads from a shape to its properties, or from a text to its format, and one back. */
export function useRegionKeys(): void {
  useEffect(() => {
    /** What had the focus when the user left a part. */
    const left = new Map<string, Element>();
    const onKeyDown = (event: KeyboardEvent) => {
      const command = pressedCommand(event, ["nextRegion", "previousRegion"]);
      if (!command || modalOpen()) return;
      event.preventDefault();
      const step = command === "nextRegion" ? 1 : -1;
      const focused = document.activeElement;
      const current = focused?.closest<HTMLElement>("[data-region]")?.dataset["region"];
      if (focused && current) left.set(current, focused);
      // From a panel or from nowhere, the canvas comes next.
      const known = REGIONS.findIndex((name) => name === current);
      const from = known < 0 ? REGIONS.indexOf("canvas") - step : known;
      for (let count = 1; count < REGIONS.length; count++) {
        const name = REGIONS.at((from + count * step) % REGIONS.length)!;
        const entry = entryOf(name, left.get(name));
        entry?.focus({ preventScroll: name === "canvas" });
        if (entry) return;
      }
    };
    window.addEventListener("keydown", onKeyDown);
    return () => window.removeEventListener("keydown", onKeyDown);
  }, []);
}

/** What takes the focus: where the user was, else the first control. */
function entryOf(name: Region, left: Element | undefined): HTMLElement | undefined {
  const part = document.querySelector(`[data-region="${name}"]`);
  if (name === "canvas") {
    const text = part?.querySelector<HTMLElement>("[contenteditable]");
    return (
      text ?? selectedCanvas() ?? part?.querySelector<HTMLElement>("[data-canvas]") ?? undefined
    );
  }
  const controls = [...(part?.querySelectorAll<HTMLElement>("button, input, [tabindex]") ?? [])];
  const usable = controls.filter(
    (control) =>
      control.tabIndex >= 0 && !control.matches(":disabled") && control.checkVisibility(),
  );
  return usable.find((control) => control === left) ?? usable[0];
}
