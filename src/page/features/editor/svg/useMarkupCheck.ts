import { useEffect, useState } from "react";
import { SvgContent } from "#domain/document/shapes/SvgContent.ts";
import type { LoadedImage } from "#render/resources/LoadedImage.ts";
import { loadSvg } from "#render/resources/loadSvg.ts";
import { drawingProblem, SVG_PROBLEMS } from "./svgFiles.ts";

interface MarkupCheck {
  /** The markup without the blanks around it. */
  readonly text: string;
  /** Its picture, once decoded. */
  readonly preview: LoadedImage | undefined;
  /** Why it can't be used, in English. */
  readonly problem: string | undefined;
}

/** What the markup of this moment looks like, or what is wrong with it. */
export function useMarkupCheck(markup: string): MarkupCheck {
  const text = markup.trim();
  const refused = text ? SvgContent.problem(text) : undefined;
  const canDecode = text !== "" && refused === undefined;
  const [decoded, setDecoded] = useState<MarkupCheck>();
  useEffect(() => {
    if (!canDecode) return undefined;
    let isCurrent = true;
    void loadSvg(text).then((preview) => {
      if (isCurrent) setDecoded({ text, preview, problem: preview ? undefined : whyNot(text) });
    });
    return () => {
      isCurrent = false;
    };
  }, [text, canDecode]);

  if (refused) return { text, preview: undefined, problem: SVG_PROBLEMS[refused] };
  if (canDecode && decoded?.text === text) return decoded;
  return { text, preview: undefined, problem: undefined };
}

function whyNot(text: string): string {
  return drawingProblem(text) ?? "Could not render SVG \u2014 check for syntax errors";
}
