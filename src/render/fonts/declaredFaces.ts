/** A face that a style sheet declares, as a worker can declare it for itself. */
export interface DeclaredFace {
  readonly family: string;
  readonly source: string;
  readonly descriptors: FontFaceDescriptors & { readonly sizeAdjust: string };
}

/** The faces of the page's style sheets, which workers don't see. */
export function declaredFaces(): DeclaredFace[] {
  return [...document.styleSheets].flatMap((sheet) =>
    [...sheet.cssRules]
      .filter((rule) => rule instanceof CSSFontFaceRule)
      .map(({ style }) => ({
        // A face made by code takes its name as it stands, without quotes.
        family: style.getPropertyValue("font-family").replaceAll('"', ""),
        source: withWholeAddresses(style.getPropertyValue("src"), sheet.href ?? document.baseURI),
        descriptors: {
          weight: style.getPropertyValue("font-weight") || "normal",
          style: style.getPropertyValue("font-style") || "normal",
          unicodeRange: style.getPropertyValue("unicode-range") || "U+0-10FFFF",
          sizeAdjust: style.getPropertyValue("size-adjust") || "100%",
        },
      })),
  );
}

function withWholeAddresses(source: string, base: string): string {
  return source.replaceAll(/url\("([^"]*)"\)/g, (_, address: string) => {
    return `url("${new URL(address, base).href}")`;
  });
}
