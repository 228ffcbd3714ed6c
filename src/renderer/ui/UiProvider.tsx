import { DirectionProvider } from "@base-ui/react/direction-provider";
import { Tooltip } from "@base-ui/react/tooltip";
import type { ReactElement, ReactNode } from "react";
import { TIP_DELAY_MS } from "./Tip.tsx";

/** What every control of the kit finds around it: the reading direction and the tooltips' delay. */
export function UiProvider({ children }: { readonly children: ReactNode }): ReactElement {
  const direction = document.documentElement.dir === "rtl" ? "rtl" : "ltr";
  return (
    <DirectionProvider direction={direction}>
      <Tooltip.Provider delay={TIP_DELAY_MS} timeout={0}>
        {children}
      </Tooltip.Provider>
    </DirectionProvider>
  );
}
