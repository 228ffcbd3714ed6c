/*
 * Puts the device menu behind a button, with an optional entry for no device at all. The caller
 * supplies what the button shows as well as what is selected, and picks go straight back through
 * its callbacks; the picker keeps no state of its own. defaultDeviceSummary works out a symbol and
 * label that suit the button from a category or frame.
 */
import type { ReactElement } from "react";
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { TriggerButton } from "#page/ui/menus/TriggerButton.tsx";
import { type DeviceChoice, DeviceMenu } from "./DeviceMenu.tsx";
import { SymbolIcon } from "./SymbolIcon.tsx";

interface DevicePickerProps {
  /**
   * Symbol, label and title describe the button alone. They aren't derived from the selection, so
   * a caller has to change them along with it.
   */
  readonly symbol: string;
  readonly label: string;
  readonly title: string;
  /**
   * Names the menu itself; "Device" when absent.
   */
  readonly menuLabel?: string;
  readonly placement?: "above" | "below";
  readonly align?: "center" | "start" | "end";
  readonly selectedCategory?: DeviceCategory | undefined;
  readonly selectedFrameId?: string | undefined;
  readonly preferredFrames?: boolean;
  /** Offers "No device" first. */
  readonly onNone?: () => void;
  readonly onPick: (choice: DeviceChoice) => void;
}

/**
 * Opens above the button and lines up with its start unless told otherwise. Leaving out onNone
 * drops the "No device" section.
 */
export function DevicePicker(props: DevicePickerProps): ReactElement {
  return (
    <Menu
      label={props.menuLabel ?? t("Device")}
      width={250}
      placement={props.placement ?? "above"}
      align={props.align ?? "start"}
      trigger={
        <TriggerButton
          bordered
          icon={<SymbolIcon symbol={props.symbol} />}
          label={props.label}
          title={props.title}
        />
      }
    >
      {props.onNone && (
        // A section of its own whose text starts in line with the marked entries below.
        <MenuSection checked={undefined}>
          <TextMenuItem onClick={props.onNone}>
            <SymbolIcon symbol={NO_DEVICE} />
            {t("No device")}
          </TextMenuItem>
        </MenuSection>
      )}
      <DeviceMenu
        selectedCategory={props.selectedCategory}
        selectedFrameId={props.selectedFrameId}
        preferredFrames={props.preferredFrames ?? false}
        onPick={props.onPick}
      />
    </Menu>
  );
}

/**
 * DevicePicker stands above this line but reads it only while rendering, when the module has
 * finished loading.
 */
const NO_DEVICE = "rectangle.dashed";

/** What a picker's button says of a row's default device. */
export function defaultDeviceSummary(
  category: DeviceCategory | undefined,
  frame: DeviceFrame | undefined,
): { readonly symbol: string; readonly label: string } {
  // A frame goes before a category when both are given, and shows its model name untranslated.
  if (frame) return { symbol: DeviceFrame.icon(frame), label: frame.modelName };
  if (category) {
    return { symbol: DeviceCategory.icon(category), label: t(DeviceCategory.label(category)) };
  }
  // The same symbol and words as the menu's "No device" entry.
  return { symbol: NO_DEVICE, label: t("No device") };
}
