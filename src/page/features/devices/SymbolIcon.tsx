import type { ReactElement } from "react";
import { Icon, type IconName } from "#page/ui/Icon.tsx";

/** The icons of the symbols that the device catalog names, with their turn in degrees. */
const SYMBOL_ICONS: Readonly<Record<string, { name: IconName; rotate?: number }>> = {
  iphone: { name: "phone" },
  "iphone.landscape": { name: "phone", rotate: 90 },
  "iphone.gen3": { name: "phone" },
  "iphone.gen3.landscape": { name: "phone", rotate: 90 },
  ipad: { name: "tablet" },
  "ipad.landscape": { name: "tablet", rotate: 90 },
  "ipad.gen2": { name: "tablet" },
  "ipad.gen2.landscape": { name: "tablet", rotate: 90 },
  laptopcomputer: { name: "laptop" },
  applewatch: { name: "watch" },
  "rectangle.dashed": { name: "dashedRect" },
};

export function SymbolIcon({ symbol }: { readonly symbol: string }): ReactElement {
  return <Icon {...(SYMBOL_ICONS[symbol] ?? { name: "device" })} />;
}
