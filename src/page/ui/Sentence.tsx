import type { ReactNode } from "react";

/** A language as the stores write it: "de-DE". */
const CODE = /\b([a-z]{2,3}-[A-Z]\w+)/;

/** A text that is broken into lines, but not within the code of a language. */
export function Sentence({ text }: { readonly text: string }): ReactNode {
  return text.split(CODE).map((part, index) =>
    index % 2 === 0 ? (
      part
    ) : (
      <span key={index} style={{ whiteSpace: "nowrap" }}>
        {part}
      </span>
    ),
  );
}
