import { DirectionProvider } from "@base-ui/react/direction-provider";
import { type ReactElement, type ReactNode, useEffect } from "react";
import { keepFocus } from "./keepFocus.ts";
import { TipLayer } from "./TipLayer.tsx";

/** Gives all controls of the kit their reading direction, tooltips and a safe focus. */
export function UiProvider({ children }: { readonly children: ReactNode }): ReactElement {
  useEffect(keepFocus, []);
  const direction = document.documentElement.dir === "rtl" ? "rtl" : "ltr";
  return (
    <DirectionProvider direction={direction}>
      {children}
      <TipLayer />
    </DirectionProvider>
  );
}
