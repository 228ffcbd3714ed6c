import type { ReactElement } from "react";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { classes } from "#page/ui/classes.ts";
import { Panel } from "#page/ui/menus/Panel.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { ColorPicker } from "./ColorPicker.tsx";
import styles from "./colors.module.css";

interface ColorWellProps {
  readonly label: string;
  readonly color: CodableColor;
  /** Called for every change, each move of a drag included. */
  readonly onChange: (color: CodableColor) => void;
  readonly supportsOpacity?: boolean;
  readonly disabled?: boolean;
  readonly title?: string;
}

/** A swatch button that opens the colour picker beside itself. */
export function ColorWell(props: ColorWellProps): ReactElement {
  const { label, color, onChange, supportsOpacity = false } = props;
  return (
    <Panel
      beside
      title={label}
      width={232}
      trigger={
        <Tip label={props.title ?? label}>
          <button
            type="button"
            aria-label={label}
            aria-description={CodableColor.hexKey(color)}
            disabled={props.disabled}
            className={classes(styles.well, styles.checker)}
          >
            <span className={styles.fill} style={{ background: CodableColor.css(color) }} />
          </button>
        </Tip>
      }
    >
      <ColorPicker color={color} supportsOpacity={supportsOpacity} onChange={onChange} />
    </Panel>
  );
}
