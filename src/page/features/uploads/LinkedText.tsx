import type { ReactElement } from "react";
import { ExternalLink } from "#page/ui/ExternalLink.tsx";

/** An address ends before the full stop of its sentence. */
const ADDRESS = /(https:\/\/[^\s"<>]*[^\s"<>.,;:!?)])/;

/** A text in which the stores' own addresses can be followed. */
export function LinkedText({ text }: { readonly text: string }): ReactElement {
  // Every other part is an address.
  const parts = text.split(ADDRESS);
  return (
    <>
      {parts.map((part, index) =>
        index % 2 === 0 ? (
          part
        ) : (
          // oxlint-disable-next-line react/no-array-index-key
          <ExternalLink key={index} href={part}>
            {part}
          </ExternalLink>
        ),
      )}
    </>
  );
}
