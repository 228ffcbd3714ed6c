import { type ReactElement, useEffect, useRef, useState } from "react";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useNearness } from "#page/lib/useNearness.ts";
import styles from "./ScreenshotPreview.module.css";

/** The pixels that make it sharp at the height that it is shown at. */
const LONGEST_EDGE = 240;
/** How far from sight a picture is asked for. */
const MARGIN = 200;

interface ScreenshotPreviewProps {
  readonly file: StagedScreenshotFile | undefined;
}

/** A staged screenshot, small. It is read once it can almost be seen. */
export function ScreenshotPreview({ file }: ScreenshotPreviewProps): ReactElement {
  const box = useRef<HTMLDivElement>(null);
  const isNear = useNearness(box, MARGIN, { scrollMargin: MARGIN });
  const url = usePictureUrl(isNear ? file : undefined);
  return (
    <div ref={box} className={styles.preview}>
      {url === undefined ? (
        <span>{t("Preview unavailable")}</span>
      ) : (
        <img src={url} alt={t("Screenshot preview")} className={styles.picture} />
      )}
    </div>
  );
}

function usePictureUrl(file: StagedScreenshotFile | undefined): string | undefined {
  const [url, setUrl] = useState<string>();
  useEffect(() => {
    if (!file) return undefined;
    let made: string | undefined;
    let isShown = true;
    const show = (png: Uint8Array | null) => {
      if (!png || !isShown) return;
      made = URL.createObjectURL(new Blob([new Uint8Array(png)], { type: "image/png" }));
      setUrl(made);
    };
    // Without a picture the box says so, and the review goes on.
    host.appStoreConnect.screenshotPreview(file, LONGEST_EDGE).then(show, () => undefined);
    return () => {
      isShown = false;
      if (made !== undefined) URL.revokeObjectURL(made);
      setUrl(undefined);
    };
  }, [file]);
  return url;
}
