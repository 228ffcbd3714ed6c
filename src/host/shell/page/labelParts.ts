import { element } from "./element.ts";

/** A label's text, its access key underlined: "&File". "&&" stands for the character itself. */
export function labelParts(label: string): readonly (Node | string)[] {
  const parts = label.split(/&(.)/su);
  return parts.map((part, index) =>
    index % 2 === 1 && part !== "&" ? element("u", {}, part) : part,
  );
}
