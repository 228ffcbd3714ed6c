/*
 * Lays out the toolbar of one screenshot from the number of slots it is given, and puts the
 * actions into a menu that is rendered whatever the slots. Buttons and menu items share the same
 * handlers: moving, inserting and duplicating go straight to the store, while preview, saving and
 * deleting are handed to the parent. The toolbar is one stop for the Tab key, and stepAlong moves
 * the focus inside it.
 */
import type { KeyboardEvent, ReactElement } from "react";
import type { ScreenshotTemplate } from "#domain/document/rows/ScreenshotTemplate.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isOwnEvent } from "#page/lib/isOwnEvent.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { TemplateBackgroundButton } from "../fills/TemplateBackgroundButton.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import styles from "./TemplateButtons.module.css";
import { visibleButtons } from "./visibleButtons.ts";

interface TemplateButtonsProps {
  readonly store: EditorStore;
  readonly rowId: string;
  readonly template: ScreenshotTemplate;
  readonly localeCode: string;
  /**
   * Zero-based place in the row; the label adds one, so index 0 reads "Screenshot 1".
   */
  readonly index: number;
  /**
   * How many screenshots the row has. It decides which one is last and whether deleting is
   * offered.
   */
  readonly count: number;
  /** How many buttons there is room for. */
  readonly slots: number;
  readonly onPreview: () => void;
  readonly onSave: () => void;
  /**
   * Called by the button and by the menu item alike. Whether to ask first is up to the parent.
   */
  readonly onDelete: () => void;
}

/** The buttons under one screenshot. What doesn't fit is in the menu, which is always there. */
export function TemplateButtons(props: TemplateButtonsProps): ReactElement {
  const { store, rowId, template, localeCode, index, count, slots } = props;
  const { onPreview, onSave, onDelete } = props;
  const actions = store.getState();
  const { id } = template;
  const isFirst = index === 0;
  const isLast = index === count - 1;
  // The only screenshot of a row can't be deleted from here: with a count of 1, both the button
  // and its menu section are left out.
  const canDelete = count > 1;
  // The menu takes the first slot, although it is rendered without looking at this set. With 4
  // slots the set is more, delete, background and preview; if deleting is not possible, moveLeft
  // moves up into the free slot. As moveLeft ranks before moveRight, the right button can be
  // nested in the left one's group below.
  const shown = visibleButtons(slots, canDelete);
  // The last argument is the direction: false for left, true for right. The controls are disabled
  // at the row's ends, so neither is called there.
  const moveLeft = () => actions.moveTemplate(rowId, id, false);
  const moveRight = () => actions.moveTemplate(rowId, id, true);
  // The new screenshot is placed relative to this one, before it or after it.
  const insert = (after: boolean) => actions.insertTemplate(rowId, { templateId: id, after });

  return (
    <div
      role="toolbar"
      // English in every interface language.
      aria-label={`Screenshot ${index + 1}`}
      className={styles.bar}
      onKeyDown={stepAlong}
    >
      {!isFirst && <span className={styles.divider} />}
      {shown.has("preview") && (
        <IconButton tabIndex={-1} label={t("Preview")} icon="eye" onClick={onPreview} />
      )}
      {shown.has("download") && (
        <IconButton tabIndex={-1} label={t("Save as PNG…")} icon="download" onClick={onSave} />
      )}
      {/* A row runs from left to right in every language, and so do these. */}
      {shown.has("moveLeft") && (
        <span dir="ltr" className={styles.moves}>
          <IconButton
            label={t("Move left")}
            tabIndex={-1}
            icon="chevronRight"
            rotate={180}
            disabled={isFirst}
            onClick={moveLeft}
          />
          {shown.has("moveRight") && (
            <IconButton
              label={t("Move right")}
              tabIndex={-1}
              icon="chevronRight"
              disabled={isLast}
              onClick={moveRight}
            />
          )}
        </span>
      )}
      {shown.has("background") && (
        <TemplateBackgroundButton {...{ store, rowId, template, localeCode }} />
      )}
      <span className={styles.space} />
      {shown.has("delete") && (
        <IconButton
          destructive
          tabIndex={-1}
          label={t("Delete Screenshot")}
          icon="trash"
          onClick={onDelete}
        />
      )}
      <Menu
        label={t("More actions")}
        width={200}
        placement="above"
        align="end"
        trigger={<IconButton label={t("More actions")} icon="ellipsis" />}
      >
        <MenuSection>
          <TextMenuItem onClick={onPreview}>{t("Preview")}</TextMenuItem>
          <TextMenuItem onClick={onSave}>{t("Save as PNG…")}</TextMenuItem>
          <TextMenuItem disabled={isFirst} onClick={moveLeft}>
            {t("Move Left")}
          </TextMenuItem>
          <TextMenuItem disabled={isLast} onClick={moveRight}>
            {t("Move Right")}
          </TextMenuItem>
          <TextMenuItem onClick={() => insert(false)}>{t("Add Screenshot Before")}</TextMenuItem>
          <TextMenuItem onClick={() => insert(true)}>{t("Add Screenshot After")}</TextMenuItem>
        </MenuSection>
        <MenuSection title={t("Duplicate Screenshot")}>
          <TextMenuItem onClick={() => actions.duplicateTemplate(rowId, id, false)}>
            {t("Place After This One")}
          </TextMenuItem>
          <TextMenuItem onClick={() => actions.duplicateTemplate(rowId, id, true)}>
            {t("Place at End")}
          </TextMenuItem>
        </MenuSection>
        {canDelete && (
          <MenuSection>
            <TextMenuItem destructive onClick={onDelete}>
              {t("Delete Screenshot")}
            </TextMenuItem>
          </MenuSection>
        )}
      </Menu>
    </div>
  );
}

/** Tab stops at the menu only, which has everything; the arrow keys go on to the other buttons. */
function stepAlong(event: KeyboardEvent): void {
  // Any key but these two gives undefined here and keeps its normal effect.
  const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
  if (step === undefined || !isOwnEvent(event)) return;
  event.preventDefault();
  const left = (button: Element) => button.getBoundingClientRect().left;
  // Disabled buttons can't take the focus, so they are left out; "Move left" on the first
  // screenshot is stepped over.
  const buttons = [...event.currentTarget.querySelectorAll<HTMLElement>("button:enabled")];
  // Sorted by where they stand on the screen, because the order in the markup can differ from it:
  // the move buttons run from left to right even where the rest of the bar is mirrored. So the
  // right arrow goes to the right in every language.
  buttons.sort((a, b) => left(a) - left(b));
  const from = buttons.findIndex((button) => button === document.activeElement);
  // There is no wrapping: with 5 buttons, a step right from index 4 looks up index 5, finds
  // nothing, and the focus stays.
  buttons[from + step]?.focus();
}
