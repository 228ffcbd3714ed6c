/*
 * Draws a floating toolbar for the text being edited and turns each press into a FormatAction. The
 * bar keeps no state of its own: the selection's style and anchor come in as props, decide which
 * buttons look pressed and where the bar stands, and a press goes out through onFormat. The editor
 * hands that to its text session, and the bar shows the result once new props arrive. Much of the
 * rest deals with focus, which has to stay in the field or find its way back there.
 */
import type { FocusEvent, KeyboardEvent, MouseEvent, ReactElement } from "react";
import { createPortal } from "react-dom";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { RichTextStyle } from "#domain/text/RichTextRun.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isOwnEvent } from "#page/lib/isOwnEvent.ts";
import { partInView } from "#page/lib/partInView.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Separator } from "#page/ui/controls/layout.tsx";
import type { IconName } from "#page/ui/Icon.tsx";
import { isTextEntry, panelOpen } from "#page/ui/keyboardOwnership.ts";
import { FocusHome } from "#page/ui/menus/FocusHome.ts";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { TriggerButton } from "#page/ui/menus/TriggerButton.tsx";
import { ColorWell } from "../properties/ColorWell.tsx";
import { BAR_HEIGHT, BAR_WIDTH, barPosition } from "./barPosition.ts";
import type { TextSelection } from "./createTextSession.ts";
import type { FormatAction } from "./formatAction.ts";
import { region } from "../useRegionKeys.ts";
import styles from "./RichTextFormatBar.module.css";

/**
 * A step moves from the rounded size and stops at the range's ends: 17.6 shows as 18, and one
 * press down asks for 16.
 */
const SIZE_STEP = 2;
const { min: MIN_FONT_SIZE, max: MAX_FONT_SIZE } = TextProperties.FONT_SIZE_RANGE;

/**
 * One on/off button. The kind alone is the whole action, so whether a press sets or removes the
 * style is left to the receiver of onFormat.
 */
interface Toggle {
  readonly kind: "bold" | "italic" | "underline" | "strikethrough";
  readonly label: string;
  readonly icon: IconName;
  readonly isOn: (style: RichTextStyle) => boolean;
}

/**
 * The buttons appear in this order. RichText.isBold and RichText.isItalic are handed over as bare
 * functions, so they have to work without "this".
 */
const TOGGLES: readonly Toggle[] = [
  { kind: "bold", label: t("Toggle bold"), icon: "bold", isOn: RichText.isBold },
  { kind: "italic", label: t("Toggle italic"), icon: "italic", isOn: RichText.isItalic },
  {
    kind: "underline",
    label: t("Toggle underline"),
    icon: "underline",
    // A style may leave the property undefined. The comparison makes that false, so aria-pressed
    // still gets a value and the button is announced as a toggle.
    isOn: ({ underline }) => underline === true,
  },
  {
    kind: "strikethrough",
    label: t("Toggle strikethrough"),
    icon: "strikethrough",
    isOn: ({ strikethrough }) => strikethrough === true,
  },
];

interface RichTextFormatBarProps extends TextSelection {
  /**
   * Must be attached, since its parent element is what decides whether the bar is visible.
   */
  readonly field: HTMLElement;
  readonly onFormat: (action: FormatAction) => void;
  /** The focus came back to the bar from elsewhere; it belongs to the field. */
  readonly onFocusAway: () => void;
}

/** Formats the text being typed. It stands over the page, and leaves focus and selection there. */
export function RichTextFormatBar(props: RichTextFormatBarProps): ReactElement {
  const { style, hasRange, anchor, field, onFormat, onFocusAway } = props;
  // Without a size of its own, the text counts as having the default one, for the label as well as
  // for the steps.
  const size = Math.round(style.fontSize ?? CanvasShapeModel.DEFAULT_FONT_SIZE);
  const setSize = (next: number) => onFormat({ kind: "fontSize", size: next });
  // The page's body begins below the window's menu bar.
  const { top } = document.body.getBoundingClientRect();
  // With a top of 30 in a window 800 high, this is y 30 and height 770, so the lower edge stays at
  // 800.
  const page = { x: 0, y: top, width: innerWidth, height: innerHeight - top };
  const place = barPosition(anchor, page);
  // Held at the window's edge, it would take presses that are meant for what lies there.
  const isAway = !partInView(field.parentElement!);

  function onFocus({ target, relatedTarget, currentTarget }: FocusEvent): void {
    // Null when the focus comes from outside the document, which then counts as elsewhere.
    const left = relatedTarget instanceof Node ? relatedTarget : null;
    // The field counts as within, so the focus can move from the text to a button and stay there.
    const isWithin = currentTarget.contains(left) || field.contains(left);
    // React also passes on focus events from portals opened inside the bar, such as a menu.
    // Checking the target leaves their focus alone.
    if (currentTarget.contains(target) && !isWithin) onFocusAway();
  }

  /** Escape leads back to the text, once the bar's menu or colour picker is closed. */
  function onKeyDown(event: KeyboardEvent): void {
    // With a panel open, the key is left to that panel.
    if (event.key !== "Escape" || !isOwnEvent(event) || panelOpen()) return;
    event.preventDefault();
    // This only returns the focus. The edit goes on until an Escape in the field itself commits
    // it.
    onFocusAway();
  }

  // In the body, the bar is outside the editor's scaled box and keeps its size at each zoom. While
  // hidden it stays mounted, but takes neither presses nor focus.
  return createPortal(
    <FocusHome value={() => field}>
      <div
        role="toolbar"
        {...region("format")}
        aria-label={t("Text formatting")}
        className={styles.bar}
        style={{
          left: place.x,
          top: place.y,
          width: BAR_WIDTH,
          height: BAR_HEIGHT,
          visibility: isAway ? "hidden" : undefined,
        }}
        onMouseDown={keepFocus}
        onFocus={onFocus}
        onKeyDown={onKeyDown}
      >
        {TOGGLES.map(({ kind, label, icon, isOn }) => (
          <IconButton
            key={kind}
            label={label}
            icon={icon}
            aria-pressed={isOn(style)}
            onClick={() => onFormat({ kind })}
          />
        ))}
        <Separator />
        <IconButton
          label={t("Decrease font size")}
          icon="minus"
          onClick={() => setSize(Math.max(MIN_FONT_SIZE, size - SIZE_STEP))}
        />
        <Menu
          label={t("Font size")}
          width={90}
          trigger={<TriggerButton title={t("Font size")} label={String(size)} />}
        >
          {TextProperties.FONT_SIZE_PRESETS.map((preset) => (
            <TextMenuItem key={preset} onClick={() => setSize(preset)}>
              {preset} pt
            </TextMenuItem>
          ))}
        </Menu>
        <IconButton
          label={t("Increase font size")}
          icon="plus"
          onClick={() => setSize(Math.min(MAX_FONT_SIZE, size + SIZE_STEP))}
        />
        <Separator />
        <ColorWell
          label={t("Text color")}
          color={style.color ?? CodableColor.white}
          supportsOpacity={false}
          onChange={(color) => onFormat({ kind: "color", color })}
        />
        <Separator />
        <IconButton
          label={t("Clear formatting")}
          icon="eraser"
          disabled={!hasRange}
          onClick={() => onFormat({ kind: "clearFormatting" })}
        />
      </div>
    </FocusHome>,
    document.body,
  );
}

/** Presses in the bar's menu and colour picker come here, too. Their text fields do take the focus. */
function keepFocus(event: MouseEvent): void {
  // Preventing the default of mousedown keeps focus and selection in the field, while the click
  // still follows. A text entry needs that default to receive the focus and place its caret.
  if (!isTextEntry(event.target)) event.preventDefault();
}
