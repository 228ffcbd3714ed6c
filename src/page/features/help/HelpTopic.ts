import type { IconName } from "#page/ui/Icon.tsx";

/** An article of the help. Title, heading and subtitle speak the interface's language. */
export interface HelpTopic {
  readonly id: string;
  readonly title: string;
  readonly icon: IconName;
  readonly heading: string;
  readonly subtitle?: string;
  readonly blocks: readonly HelpBlock[];
  /** The ids of related topics. */
  readonly seeAlso: readonly string[];
}

/** Texts are English, with the marks that `parseInline` reads. */
export type HelpBlock = TextBlock | ShortcutBlock;

export interface TextBlock {
  readonly kind: "heading" | "paragraph" | "bullet" | "tip";
  readonly text: string;
}

export interface ShortcutBlock {
  readonly kind: "shortcuts";
  readonly rows: readonly Shortcut[];
}

export interface Shortcut {
  readonly keys: string;
  readonly description: string;
}

export const heading = (text: string): HelpBlock => ({ kind: "heading", text });
export const paragraph = (text: string): HelpBlock => ({ kind: "paragraph", text });
export const bullet = (text: string): HelpBlock => ({ kind: "bullet", text });
export const tip = (text: string): HelpBlock => ({ kind: "tip", text });

export const shortcuts = (pairs: readonly (readonly [string, string])[]): HelpBlock => ({
  kind: "shortcuts",
  rows: pairs.map(([keys, description]) => ({ keys, description })),
});
