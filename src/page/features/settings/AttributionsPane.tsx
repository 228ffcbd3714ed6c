import type { ReactElement } from "react";
import { ExternalLink } from "#page/ui/ExternalLink.tsx";
import { ATTRIBUTIONS } from "./attributions.ts";
import styles from "./AttributionsPane.module.css";
import { Group, SectionHeading } from "./paneLayout.tsx";

/** English in every interface language. */
export function AttributionsPane(): ReactElement[] {
  return Object.entries(ATTRIBUTIONS).map(([category, credits]) => (
    <section key={category} aria-label={category}>
      <SectionHeading>{category}</SectionHeading>
      <Group>
        {credits.map(({ title, subtitle, license, url, site }) => (
          <div key={title} className={styles.credit}>
            <div>
              <div className={styles.title}>{title}</div>
              <div className={styles.details}>
                {subtitle} · {license}
              </div>
            </div>
            <ExternalLink href={url}>View on {site}</ExternalLink>
          </div>
        ))}
      </Group>
    </section>
  ));
}
