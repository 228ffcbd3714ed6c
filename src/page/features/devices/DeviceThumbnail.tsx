import type { ReactElement } from "react";
import styles from "./devices.module.css";

const FOLDER = "../../../../resources/device-thumbnails/";

const addresses = import.meta.glob<string>("../../../../resources/device-thumbnails/*.png", {
  query: "?url",
  import: "default",
  eager: true,
});

/** A device frame in small. The frames' own pictures are far too large for a list of them. */
export function DeviceThumbnail({ frameId }: { readonly frameId: string }): ReactElement {
  return (
    <img
      src={addresses[`${FOLDER}${frameId}.png`]}
      alt=""
      loading="lazy"
      draggable={false}
      className={styles.thumbnail}
    />
  );
}
