/*
 * Lists the device catalog as menu entries and reports a pick through onPick, as a frame or as a
 * category. An entry is known by a text value with the prefix "category:", "group:" or "frame:".
 * chosenValue writes the current choice in the same form, and the menu sections receive it as
 * their checked value. preferredFrames decides both how a model is listed and which prefix its
 * entries carry, so the values built in the entries and in chosenValue have to change together.
 */
import type { ReactElement } from "react";
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { DeviceFrameGroup } from "#domain/deviceFrames/DeviceFrameGroup.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { MenuSection, RadioMenuItem, SubmenuItem } from "#page/ui/menus/MenuItems.tsx";
import styles from "./devices.module.css";
import { DeviceThumbnail } from "./DeviceThumbnail.tsx";
import { SymbolIcon } from "./SymbolIcon.tsx";

/** A device picked in the menu: a frame of the catalog or a generic device. */
export type DeviceChoice = { readonly frame: DeviceFrame } | { readonly category: DeviceCategory };

interface DeviceMenuProps {
  readonly selectedCategory?: DeviceCategory | undefined;
  /**
   * Outweighs selectedCategory when both are given.
   */
  readonly selectedFrameId?: string | undefined;
  /** One entry a model, which keeps the chosen colour and orientation where the model has them. */
  readonly preferredFrames?: boolean;
  readonly onPick: (choice: DeviceChoice) => void;
}

/** The catalog family by family, generic devices first: entries for a menu of the caller's. */
export function DeviceMenu(props: DeviceMenuProps): ReactElement {
  const { selectedFrameId, preferredFrames = false, onPick } = props;
  const selected = chosenValue(props);
  return (
    <>
      {DeviceFrameCatalog.sections.map(({ family, categories, groups }) => (
        <MenuSection key={family} title={family} checked={selected}>
          {categories.map((category) => (
            <DeviceItem
              key={category}
              value={`category:${category}`}
              symbol={DeviceCategory.icon(category)}
              label={genericLabel(category)}
              onClick={() => onPick({ category })}
            />
          ))}
          {groups.map((group) =>
            preferredFrames ? (
              <ModelItem
                key={group.id}
                group={group}
                selectedFrameId={selectedFrameId}
                onPick={onPick}
              />
            ) : (
              <GroupItems key={group.id} group={group} selected={selected} onPick={onPick} />
            ),
          )}
        </MenuSection>
      ))}
    </>
  );
}

/**
 * Gives the value of the entry to mark. For frame "x" of model "m" that is "frame:x" when frames
 * are listed singly and "group:m" when there is one entry a model.
 */
function chosenValue({
  selectedCategory,
  selectedFrameId,
  preferredFrames,
}: DeviceMenuProps): string | undefined {
  // With neither a frame nor a category this is undefined, and no entry's value matches.
  if (!selectedFrameId) return selectedCategory && `category:${selectedCategory}`;
  if (!preferredFrames) return `frame:${selectedFrameId}`;
  // One entry stands for the whole model here, so the frame's id is traded for its group's,
  // whichever colour or orientation is chosen.
  return `group:${DeviceFrameCatalog.group(selectedFrameId)?.id}`;
}

/**
 * The label is translated first and then set into the translated "Generic %@". The category
 * "invisible" keeps its bare label.
 */
function genericLabel(category: DeviceCategory): string {
  const label = t(DeviceCategory.label(category));
  return category === "invisible" ? label : t("Generic %@", label);
}

interface ModelItemProps {
  readonly group: DeviceFrameGroup;
  readonly selectedFrameId: string | undefined;
  readonly onPick: (choice: DeviceChoice) => void;
}

/**
 * The entry is marked by its group but picks a frame, so onPick doesn't have to deal with groups.
 * The frame comes from the catalog, which gets the selected id to choose by; a model for which it
 * finds none is left out.
 */
function ModelItem({ group, selectedFrameId, onPick }: ModelItemProps): ReactElement | null {
  const frame = DeviceFrameCatalog.preferredFrame(group.id, selectedFrameId);
  if (!frame) return null;
  return (
    <DeviceItem
      value={`group:${group.id}`}
      symbol={DeviceFrame.icon(frame)}
      frameId={frame.id}
      label={group.name}
      onClick={() => onPick({ frame })}
    />
  );
}

interface GroupItemsProps {
  readonly group: DeviceFrameGroup;
  readonly selected: string | undefined;
  readonly onPick: (choice: DeviceChoice) => void;
}

/** Every frame of a model, in a submenu where there are several. */
function GroupItems({ group, selected, onPick }: GroupItemsProps): ReactElement | null {
  const frames = DeviceFrameGroup.frames(group);
  const [first] = frames;
  // A group without frames shows nothing; past this check `first` is known to exist.
  if (!first) return null;
  // With one frame there is nothing to tell apart, so the entry takes the model's name and needs
  // no submenu.
  if (frames.length === 1) {
    return (
      <DeviceItem
        value={`frame:${first.id}`}
        symbol={DeviceFrame.icon(first)}
        frameId={first.id}
        label={group.name}
        onClick={() => onPick({ frame: first })}
      />
    );
  }
  // The submenu's row shows the first frame's symbol and picture on behalf of the model. `bdi`
  // keeps the name's writing direction from mixing with that of the text around it.
  const label = (
    <>
      <SymbolIcon symbol={DeviceFrame.icon(first)} />
      <bdi>{group.name}</bdi>
      <DeviceThumbnail frameId={first.id} />
    </>
  );
  // The label is made of elements, so the name is passed as plain text too. Inside, a colour with
  // one frame goes by the colour's name; a colour with two gives two entries, which the frames'
  // short labels tell apart.
  return (
    <SubmenuItem label={label} name={group.name}>
      <MenuSection checked={selected}>
        {group.colorGroups.flatMap((color) =>
          color.frames.map((frame) => (
            <DeviceItem
              key={frame.id}
              value={`frame:${frame.id}`}
              symbol={DeviceFrame.icon(frame)}
              frameId={frame.id}
              label={color.frames.length === 1 ? color.name : DeviceFrame.shortLabel(frame)}
              onClick={() => onPick({ frame })}
            />
          )),
        )}
      </MenuSection>
    </SubmenuItem>
  );
}

interface DeviceItemProps {
  /**
   * Has to be written as chosenValue writes it, or the entry isn't marked when its device is
   * chosen.
   */
  readonly value: string;
  readonly symbol: string;
  /** The frame that the entry shows; generic devices have none. */
  readonly frameId?: string | undefined;
  readonly label: string;
  readonly subtitle?: string | undefined;
  readonly onClick: () => void;
}

/**
 * The row that the menu's entries share. A missing or empty subtitle adds no element, and without
 * a frameId there is no picture.
 */
export function DeviceItem(props: DeviceItemProps): ReactElement {
  return (
    <RadioMenuItem value={props.value} onClick={props.onClick}>
      <SymbolIcon symbol={props.symbol} />
      <span className={styles.itemText}>
        <span className={styles.itemLabel}>{props.label}</span>
        {props.subtitle && <span className={styles.itemSubtitle}>{props.subtitle}</span>}
      </span>
      {props.frameId !== undefined && <DeviceThumbnail frameId={props.frameId} />}
    </RadioMenuItem>
  );
}
