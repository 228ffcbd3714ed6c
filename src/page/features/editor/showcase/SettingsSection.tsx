/*
 * Puts a title, an optional element at its trailing end and the settings below it into one block,
 * so that the sections of the panel share their layout and styles.
 */
import type { ReactElement, ReactNode } from "react";
import { SectionTitle } from "#page/ui/controls/layout.tsx";
import styles from "./ShowcaseSettingsPanel.module.css";

interface SettingsSectionProps {
  readonly title: string;
  /** Stands at the title's trailing end. */
  readonly end?: ReactNode;
  readonly children: ReactNode;
}

export function SettingsSection({ title, end, children }: SettingsSectionProps): ReactElement {
  return (
    <div className={styles.section}>
      <div className={styles.sectionHeader}>
        <SectionTitle>{title}</SectionTitle>
        <span className={styles.sectionEnd}>{end}</span>
      </div>
      {children}
    </div>
  );
}
