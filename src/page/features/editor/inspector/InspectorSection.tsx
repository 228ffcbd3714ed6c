import type { ReactElement, ReactNode } from "react";
import { useStore } from "zustand";
import {
  InspectorPrefs,
  inspectorPrefs,
  type InspectorSectionId,
} from "#page/settings/inspectorPrefs.ts";
import { BareSections } from "#page/ui/controls/contexts.ts";
import { Stack } from "#page/ui/controls/layout.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import styles from "./InspectorSection.module.css";

interface InspectorSectionProps {
  readonly id: InspectorSectionId;
  readonly title: string;
  /** Stands at the end of the header, outside its button. */
  readonly accessory?: ReactNode;
  readonly children: ReactNode;
}

/** A part of the inspector that folds away. Alt+click folds or opens all of them. */
export function InspectorSection(props: InspectorSectionProps): ReactElement {
  const { id, title, accessory, children } = props;
  const isExpanded = useStore(inspectorPrefs, (prefs) => InspectorPrefs.isExpanded(prefs, id));
  return (
    <section aria-label={title} className={styles.section}>
      <div className={styles.header}>
        <button
          type="button"
          // Open, it leaves the Tab key to its controls; closed, it is the only way to them.
          tabIndex={isExpanded ? -1 : 0}
          aria-expanded={isExpanded}
          className={styles.title}
          onClick={(event) => InspectorPrefs.setExpanded(id, !isExpanded, event.altKey)}
        >
          <span className={styles.chevron}>
            <Icon name={isExpanded ? "chevronDown" : "chevronRight"} size={12} />
          </span>
          {title}
        </button>
        {accessory}
      </div>
      {isExpanded && (
        <BareSections value={true}>
          <div className={styles.content}>
            <Stack>{children}</Stack>
          </div>
        </BareSections>
      )}
    </section>
  );
}
