/** A translation with formatting of its own, which only the canvas can edit. */
import type { ReactElement } from "react";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import styles from "./translations.module.css";

interface FormattedTextProps {
  readonly label: string;
  readonly override: ShapeLocaleOverride | undefined;
  readonly className?: string | undefined;
}

export function FormattedText(props: FormattedTextProps): ReactElement {
  return (
    <div
      role="textbox"
      aria-label={props.label}
      aria-multiline
      aria-readonly
      tabIndex={0}
      dir="auto"
      className={props.className}
    >
      {props.override?.text}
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
