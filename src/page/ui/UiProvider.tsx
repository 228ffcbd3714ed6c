import { DirectionProvider } from "@base-ui/react/direction-provider";
import { type ReactElement, type ReactNode, useEffect } from "react";
import { keepToPressed } from "#page/lib/pressedPlace.ts";
import { keepFocus } from "./keepFocus.ts";
import { TipLayer } from "./TipLayer.tsx";

/** What every control of the kit finds around it: the reading direction, the tooltips, safe presses and a safe focus. */
export function UiProvider({ children }: { readonly children: ReactNode }): ReactElement {
  useEffect(keepToPressed, []);
  useEffect(keepFocus, []);
  const direction = document.documentElement.dir === "rtl" ? "rtl" : "ltr";
  return (
    <DirectionProvider direction={direction}>
      {children}
      <TipLayer />
    </DirectionProvider>
  );
}
