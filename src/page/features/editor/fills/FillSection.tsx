/*
 * Puts a shape's fill on a button of the properties bar, with the swatch as its face and the fill
 * editor in the panel that it opens. Both are drawn from the same shape in the props, so an edit
 * in the panel shows on the button as soon as the changed shape comes back.
 */
import type { ReactElement } from "react";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Section, Stack } from "#page/ui/controls/layout.tsx";
import { Panel } from "#page/ui/menus/Panel.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { FillFields, type FillFieldsProps } from "./FillFields.tsx";
import { FillPreview } from "./FillSwatch.tsx";
import styles from "./fills.module.css";

/** The button of the properties bar that shows a shape's fill and opens its editor. */
export function FillSection(props: FillFieldsProps): ReactElement {
  const { shape } = props;
  // Serves as both the tip and the accessible name, since the button has no text.
  const label = shape.type === "text" ? t("Text color or gradient") : t("Fill");
  return (
    <Section>
      <Panel
        title={t("Fill")}
        width={260}
        trigger={
          <Tip label={label}>
            <button
              type="button"
              aria-label={label}
              aria-description={named(Fill.ofShape(shape))}
              className={styles.fillButton}
            >
              <FillPreview shape={shape} />
            </button>
          </Tip>
        }
      >
        <Stack>
          <FillFields {...props} />
        </Stack>
      </Panel>
    </Section>
  );
}

/**
 * Describes the swatch in words: a colour by its hex key, a gradient or picture by its kind only.
 */
function named(fill: Fill): string {
  if (fill.style === "color") return CodableColor.hexKey(fill.color);
  return fill.style === "gradient" ? t("Gradient") : t("Image");
}
