import type { ReactElement } from "react";
import { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import type { DeviceFrameGroup } from "#domain/deviceFrames/DeviceFrameGroup.ts";
import { WatchVariant } from "#domain/deviceFrames/WatchVariant.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection } from "#page/ui/menus/MenuItems.tsx";
import { TriggerButton } from "#page/ui/menus/TriggerButton.tsx";
import { DeviceItem } from "./DeviceMenu.tsx";

interface WatchStyleMenuProps {
  readonly group: DeviceFrameGroup;
  readonly selectedId: string | undefined;
  readonly placement?: "above" | "below";
  readonly onPick: (colorId: string) => void;
}

/** The cases and bands of a watch, band by band. */
export function WatchStyleMenu(props: WatchStyleMenuProps): ReactElement {
  const { group, selectedId, placement = "above", onPick } = props;
  const selected = group.colorGroups.find(({ id }) => id === selectedId);
  return (
    <Menu
      label={t("Watch style")}
      width={230}
      placement={placement}
      trigger={
        <TriggerButton
          bordered
          title={t("Watch style")}
          label={selected ? WatchVariant.of(selected.name).selectionLabel : t("Watch style")}
        />
      }
    >
      {WatchVariant.byBand(group.colorGroups).map(([bandName, colors]) => (
        <MenuSection key={bandName} title={bandName} checked={selectedId}>
          {colors.map(({ id, name, frames: [frame] }) => {
            const { title, subtitle } = WatchVariant.of(name);
            return (
              <DeviceItem
                key={id}
                value={id}
                symbol={frame ? DeviceFrame.icon(frame) : "applewatch"}
                frameId={frame?.id}
                label={title}
                subtitle={subtitle}
                onClick={() => onPick(id)}
              />
            );
          })}
        </MenuSection>
      ))}
    </Menu>
  );
}
