import { DirectionProvider } from "@base-ui/react/direction-provider";
import type { ReactElement, ReactNode } from "react";
import { TipLayer } from "./TipLayer.tsx";

/** What every control of the kit finds around it: the reading direction and the tooltips. */
export function UiProvider({ children }: { readonly children: ReactNode }): ReactElement {
  const direction = document.documentElement.dir === "rtl" ? "rtl" : "ltr";
  return (
    <DirectionProvider direction={direction}>
      {children}
      <TipLayer />
    </DirectionProvider>
  );
}
