import type { ReactElement } from "react";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useDraft } from "#page/ui/controls/useDraft.ts";
import styles from "./colors.module.css";

interface HexFieldProps {
  readonly color: CodableColor;
  readonly supportsOpacity: boolean;
  readonly onPick: (color: CodableColor) => void;
}

export function HexField({ color, supportsOpacity, onPick }: HexFieldProps): ReactElement {
  const input = useDraft({
    value: CodableColor.hexKey(color),
    onCommit: (text) => {
      const picked = colorOf(text);
      if (picked && (supportsOpacity || picked.opacity === 1)) onPick(picked);
    },
  });
  return (
    <div className={styles.hexRow}>
      <span className={styles.muted}>{t("Hex")}</span>
      <input aria-label={t("Hex color")} className={styles.hexField} {...input} />
      {supportsOpacity && (
        <span className={styles.percentage}>{Math.round(color.opacity * 100)}%</span>
      )}
    </div>
  );
}

function colorOf(text: string): CodableColor | undefined {
  // A double press leaves the first "#" before what is typed.
  const digits = text.trim().replace(/^#+/, "");
  // "F60" is short for "FF6600".
  return CodableColor.fromHex(digits.length === 3 ? digits.replaceAll(/./g, "$&$&") : digits);
}
