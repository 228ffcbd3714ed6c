import type { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { RichTextStyle } from "#domain/text/RichTextRun.ts";

export type StyleAction =
  | { readonly kind: "bold" | "italic" | "underline" | "strikethrough" }
  | { readonly kind: "fontSize"; readonly size: number }
  | { readonly kind: "color"; readonly color: CodableColor };

/** What the format bar asks for. */
export type FormatAction = StyleAction | { readonly kind: "clearFormatting" };

/**
 * What an action changes of a run's style. Bold and italic flip for each run by itself, underline
 * and strikethrough for all as they do for the first.
 */
export function styleChange(
  action: StyleAction,
  first: RichTextStyle,
): (style: RichTextStyle) => RichTextStyle {
  switch (action.kind) {
    case "bold":
      return (style) => RichText.withTrait(style, "bold", !RichText.isBold(style));
    case "italic":
      return (style) => RichText.withTrait(style, "italic", !RichText.isItalic(style));
    case "underline":
      return () => ({ underline: !first.underline });
    case "strikethrough":
      return () => ({ strikethrough: !first.strikethrough });
    case "fontSize":
      return () => ({ fontSize: action.size });
    case "color":
      return () => ({ color: action.color });
  }
}
