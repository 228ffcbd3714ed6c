import type { ReactElement } from "react";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { useEditor } from "../EditorContext.ts";
import { ALIGN_SECTIONS } from "./alignSections.ts";
import styles from "./Inspector.module.css";

/** Lines up the selected shapes. */
export function AlignmentBar({ canDistribute }: { readonly canDistribute: boolean }): ReactElement {
  const { alignSelection } = useEditor().store.getState();
  return (
    // The canvas has its left and right where they are in every language, and so have these.
    <div dir="ltr" className={styles.alignment}>
      {ALIGN_SECTIONS.flat().map(({ alignment, label, icon }) => (
        <IconButton
          key={alignment}
          label={label}
          icon={icon}
          disabled={!canDistribute && alignment.startsWith("distribute")}
          onClick={() => alignSelection(alignment)}
        />
      ))}
    </div>
  );
}
