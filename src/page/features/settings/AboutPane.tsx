import type { ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import { WEBSITE_URL } from "#shared/product.ts";
import { ExternalLink } from "#page/ui/ExternalLink.tsx";
import styles from "./AboutPane.module.css";
import { Group } from "./paneLayout.tsx";
import { UpdatesGroup } from "./UpdatesGroup.tsx";

export function AboutPane(): ReactElement {
  const version = useAsync(() => host.appVersion(), []);
  return (
    <>
      <div className={styles.product}>
        <div className={styles.name}>Zentarro</div>
        <div>{t("Version %@", version.state === "loaded" ? version.value : "")}</div>
      </div>
      <UpdatesGroup />
      <Group>
        <ExternalLink href={WEBSITE_URL}>{t("Website")}</ExternalLink>
      </Group>
    </>
  );
}
