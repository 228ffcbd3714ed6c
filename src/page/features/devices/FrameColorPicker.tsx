import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import type { ReactElement, ReactNode } from "react";
import type { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { DeviceFrameColorGroup } from "#domain/deviceFrames/DeviceFrameColorGroup.ts";
import { DeviceFrameGroup } from "#domain/deviceFrames/DeviceFrameGroup.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { keepOwnKeys } from "#page/ui/controls/keepOwnKeys.ts";
import { Tip } from "#page/ui/Tip.tsx";
import styles from "./devices.module.css";
import { WatchStyleMenu } from "./WatchStyleMenu.tsx";

interface FrameColorPickerProps {
  readonly frame: DeviceFrame;
  readonly placement?: "above" | "below";
  readonly onPick: (frame: DeviceFrame) => void;
  /** Lays out the picker with its label. */
  readonly children: (label: string, picker: ReactElement) => ReactNode;
}

/** The colours in which the frame's model comes; nothing for a model in one colour. */
export function FrameColorPicker(props: FrameColorPickerProps): ReactNode {
  const { frame, placement = "above", onPick, children } = props;
  const group = DeviceFrameCatalog.group(frame.id);
  if (!group || group.colorGroups.length < 2) return null;
  const selectedId = DeviceFrameCatalog.colorGroup(frame.id)?.id;
  const pickColor = (colorId: string) => {
    const colored = DeviceFrameCatalog.variant(frame.id, colorId);
    if (colored) onPick(colored);
  };
  const choice = { group, selectedId, onPick: pickColor };
  return DeviceFrameGroup.prefersVariantMenu(group)
    ? children(t("Watch style"), <WatchStyleMenu {...choice} placement={placement} />)
    : children(t("Frame color"), <FrameColors {...choice} />);
}

interface FrameColorsProps {
  readonly group: DeviceFrameGroup;
  readonly selectedId: string | undefined;
  readonly onPick: (colorId: string) => void;
}

function FrameColors({ group, selectedId, onPick }: FrameColorsProps): ReactElement {
  return (
    <RadioGroup
      aria-label={t("Frame color")}
      className={styles.colors}
      value={selectedId ?? ""}
      onValueChange={(colorId) => onPick(colorId)}
      onKeyDown={keepOwnKeys}
    >
      {group.colorGroups.map((color) => {
        const swatch = DeviceFrameColorGroup.swatch(color);
        return (
          <Tip key={color.id} label={t(color.name)}>
            <Radio.Root
              value={color.id}
              aria-label={t(color.name)}
              className={styles.color}
              style={{ background: swatch && CodableColor.css(swatch) }}
            />
          </Tip>
        );
      })}
    </RadioGroup>
  );
}
