/** A translation with formatting of its own, which only the canvas can edit. */
import type { ReactElement } from "react";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { RichText } from "#domain/text/RichText.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import styles from "./translations.module.css";

interface FormattedTextProps {
  readonly override: ShapeLocaleOverride;
  readonly className?: string | undefined;
}

export function FormattedText({ override, className }: FormattedTextProps): ReactElement {
  const { text, richText } = override;
  const plain = text || (richText !== undefined && RichText.plainText(richText));
  return (
    <div dir="auto" className={className}>
      {plain || <span className={styles.placeholder}>{t("Same as base language")}</span>}
    </div>
  );
}

export function FormattedMark({ title }: { readonly title?: string }): ReactElement {
  return (
    <Tip label={title}>
      <span className={styles.formattedMark}>
        <Icon name="paintbrush" size={12} />
        {t("Formatted — edit on the canvas")}
      </span>
    </Tip>
  );
}
