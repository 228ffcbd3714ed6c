import { ChevronDown } from "lucide-react";
import type { ReactElement } from "react";
import styles from "./Menu.module.css";

/** The mark of a button that opens a menu or panel. */
export function Chevron(): ReactElement {
  return <ChevronDown aria-hidden size={12} strokeWidth={2} className={styles.chevron} />;
}
