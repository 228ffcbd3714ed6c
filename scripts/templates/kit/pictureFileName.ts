import type { TemplateDesign } from "../TemplateDesign.ts";
import { translateTo } from "./words.ts";

/** Pictures of languages that show nothing of their own share the base language's file. */
export function pictureFileName(design: TemplateDesign, name: string, language: string): string {
  const { markup } = design.pictures[name]!;
  const base = design.languages[0]!;
  const isShared = markup(translateTo(language)) === markup(translateTo(base));
  return isShared ? `${name}.png` : `${name}-${language}.png`;
}
