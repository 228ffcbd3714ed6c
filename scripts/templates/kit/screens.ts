/** The pictures in a template's devices: mock-ups of apps, written as page markup. */
import { icons } from "lucide-react";
import { createElement } from "react";
import { renderToStaticMarkup } from "react-dom/server";

export interface Picture {
  readonly width: number;
  readonly height: number;
  /** Pixels of the file to one of the markup. */
  readonly scale: number;
  readonly markup: string;
}

/** What surrounds the app's own markup on every screen of a kind. */
interface ScreenLook {
  readonly background: string;
  readonly ink: string;
  readonly font?: string;
  readonly scale?: number;
}

const PHONE_WIDTH = 440;
const PHONE_HEIGHT = 956;

export function phoneScreen(look: ScreenLook, content: string): Picture {
  return {
    width: PHONE_WIDTH,
    height: PHONE_HEIGHT,
    scale: look.scale ?? 2,
    markup: page(look, `<div class="status phone">${statusBar()}</div>${content}`),
  };
}

/** Android phones have the camera in a small hole and three buttons or a bar of their own. */
export function androidScreen(look: ScreenLook, content: string): Picture {
  return {
    width: 412,
    height: 892,
    scale: look.scale ?? 2,
    markup: page(look, `<div class="status android">${statusBar()}</div>${content}`),
  };
}

export function tabletScreen(look: ScreenLook, content: string): Picture {
  return {
    width: 1032,
    height: 1376,
    scale: look.scale ?? 1.5,
    markup: page(look, `<div class="status tablet">${statusBar()}</div>${content}`),
  };
}

/** Anything else: a painted scene, a watch, a desktop window. */
export function freePicture(width: number, height: number, scale: number, markup: string): Picture {
  return { width, height, scale, markup };
}

function page({ background, ink, font }: ScreenLook, content: string): string {
  const family = font ? `font-family:'${font}',Inter;` : "";
  return `<main style="background:${background};color:${ink};${family}">${content}</main>`;
}

function statusBar(): string {
  return `<b>9:41</b><span>
    <svg width="19" height="12" viewBox="0 0 19 12" fill="currentColor"><rect y="8" width="3.2" height="4" rx="1"/><rect x="5" y="5.6" width="3.2" height="6.4" rx="1"/><rect x="10" y="3" width="3.2" height="9" rx="1"/><rect x="15" width="3.2" height="12" rx="1"/></svg>
    <svg width="17" height="12" viewBox="0 0 17 12" fill="none" stroke="currentColor" stroke-width="2"><path d="M1 4.2a11 11 0 0 1 15 0M3.8 7.1a7 7 0 0 1 9.4 0M8.5 10.6h.01" stroke-linecap="round"/></svg>
    <svg width="27" height="13" viewBox="0 0 27 13"><rect x=".5" y=".5" width="23" height="12" rx="3.6" fill="none" stroke="currentColor" opacity=".4"/><rect x="2" y="2" width="20" height="9" rx="2.3" fill="currentColor"/><path d="M25 4.5v4a2 2 0 0 0 0-4" fill="currentColor" opacity=".5"/></svg>
  </span>`;
}

const ICONS = { ...icons };
export type IconName = keyof typeof ICONS;

export function icon(name: IconName, size = 24, stroke = 2, fill = "none"): string {
  return renderToStaticMarkup(createElement(ICONS[name], { size, strokeWidth: stroke, fill }));
}

/** The bottom bar of an app; the chosen entry comes first in colour. */
export function tabBar(
  entries: readonly (readonly [IconName, string])[],
  chosen: number,
  { accent, muted, background }: { accent: string; muted: string; background: string },
): string {
  const items = entries.map(
    ([name, label], index) =>
      `<div style="color:${index === chosen ? accent : muted}">${icon(name, 25, 2)}<span>${label}</span></div>`,
  );
  return `<nav style="background:${background}">${items.join("")}</nav>`;
}
