import type { ReactElement } from "react";
import darkLogo from "#resources/logo/logo-dark.svg";
import lightLogo from "#resources/logo/logo-light.svg";
import styles from "./Logo.module.css";

/** The application's name as a picture, one for each appearance. */
export function Logo(): ReactElement {
  return (
    <picture className={styles.logo}>
      <source srcSet={darkLogo} media="(prefers-color-scheme: dark)" />
      <img src={lightLogo} alt="Zentarro" height={26} draggable={false} />
    </picture>
  );
}
