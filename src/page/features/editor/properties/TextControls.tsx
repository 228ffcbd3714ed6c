/** The typography of one text shape, in the bar's panel and in the inspector. */
import type { ReactElement } from "react";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TextVerticalAlign } from "#domain/document/shapes/textAligns.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import {
  Divider,
  Group,
  Line,
  Row,
  Section,
  Stack,
  TextButton,
} from "#page/ui/controls/layout.tsx";
import { NumberField } from "#page/ui/controls/NumberField.tsx";
import { OverrideWash } from "#page/ui/controls/OverrideWash.tsx";
import { Segmented, type SegmentedOption } from "#page/ui/controls/Segmented.tsx";
import { Slider } from "#page/ui/controls/Slider.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { PresetMenu } from "#page/ui/menus/Menu.tsx";
import { PopoverButton } from "#page/ui/menus/TriggerButton.tsx";
import { systemLineHeight } from "#render/text/measureText.ts";
import { useEditor } from "../EditorContext.ts";
import type { ShapeEdit } from "../store/shapeActions.ts";
import type { ShapeUpdate } from "./ShapeUpdate.ts";
import { useFontStyle } from "./useFontStyle.tsx";

/**
 * A function and not a constant, so that `t` runs at each render and the labels follow the
 * interface language instead of the one in force when the module loaded.
 */
const verticalAligns = (): readonly SegmentedOption<TextVerticalAlign>[] => [
  { value: "top", label: t("Align Top"), icon: "alignTop" },
  { value: "center", label: t("Align Middle"), icon: "alignMiddle" },
  { value: "bottom", label: t("Align Bottom"), icon: "alignBottom" },
];

/**
 * One shape only: the font controls below get it as a list of one, and the values shown are its
 * own.
 */
interface TextProps {
  readonly shape: CanvasShapeModel;
  readonly update: ShapeUpdate;
}

/**
 * The button's label sums up the text's style, so it can be read without opening the panel. The
 * fields themselves are the same as in the inspector.
 */
export function TextSection({ shape, update }: TextProps): ReactElement {
  return (
    <Section>
      <PopoverButton
        icon="text"
        label={TextProperties.summary(shape)}
        title={t("Text")}
        width={300}
        content={
          <Stack>
            <TextFields shape={shape} update={update} />
          </Stack>
        }
      />
    </Section>
  );
}

export function TextFields({ shape, update }: TextProps): ReactElement {
  // One hook supplies several ready-made controls (font, weight, alignment, italic, uppercase),
  // which are then set into different rows. It takes a list of shapes, here just this one. As a
  // hook it has to be called unconditionally, before the markup.
  const style = useFontStyle(shape, [shape], update);
  return (
    <>
      <Row label={t("Font")}>{style.font}</Row>
      <Row label={t("Size")}>
        <Line>
          <Group>
            <FontSize shape={shape} update={update} />
          </Group>
          {style.weight}
        </Line>
      </Row>
      <Divider />
      <Row label={t("Align")}>
        <Line>
          {style.align}
          <Segmented
            label={t("Vertical alignment")}
            value={shape.textVerticalAlign ?? "center"}
            options={verticalAligns()}
            onChange={(textVerticalAlign) => update((text) => ({ ...text, textVerticalAlign }))}
          />
        </Line>
      </Row>
      <Line>
        {style.italic}
        {style.uppercase}
        <Switch
          label={t("Shrink to Fit")}
          title={t("Scale the text down so every line fits the box, in every language")}
          checked={shape.shrinkToFit === true}
          onChange={(shrinkToFit) => update((text) => ({ ...text, shrinkToFit }))}
        />
      </Line>
      <Divider />
      <LetterSpacing shape={shape} update={update} />
      <LineSpacing shape={shape} update={update} />
      {shape.richText !== undefined && (
        <>
          <Divider />
          <TextButton onClick={() => update((text) => ({ ...text, richText: undefined }))}>
            {t("Clear Formatting")}
          </TextButton>
        </>
      )}
    </>
  );
}

/** The shape follows each keystroke. What can't be read in the end changes nothing. */
function useTyping(update: ShapeUpdate, read: (text: string) => ShapeEdit | undefined) {
  // The returned handlers are spread into a `NumberField`. Live edits are provisional: they show
  // on the shape at once, but can be withdrawn through `takeBackTyping` when the typing is dropped
  // or ends in something unreadable.
  const { takeBackTyping } = useEditor().store.getState();
  return {
    onLive: (text: string) => {
      // Half-typed text that can't be read is skipped, so the shape keeps the last readable value
      // while the user goes on typing.
      const edit = read(text);
      // The "typing" mark sets these edits apart from the final one.
      if (edit) update(edit, "typing");
    },
    onCommit: (text: string) => {
      // Read once more, since the final text decides. If it is readable, it goes out as an
      // ordinary edit. If someone types a good value and then ends on an unreadable one, the
      // earlier live edits are taken back.
      const edit = read(text);
      if (edit) update(edit);
      else takeBackTyping();
    },
    onDrop: takeBackTyping,
  };
}

function FontSize({ shape, update }: TextProps): ReactElement {
  // `read` returns an edit and not a number, so `useTyping` needs to know nothing about font sizes
  // and can serve the line spacing too.
  const typing = useTyping(update, (text) => {
    const fontSize = TextProperties.parseFontSize(text);
    // Compared with `undefined` because that is the parser's answer for unreadable text.
    return fontSize === undefined ? undefined : (edited) => ({ ...edited, fontSize });
  });
  // The field shows whole numbers: a resolved size of 40.7 reads "40". The shape keeps its
  // fraction until a new size is entered. A preset is applied as a single finished edit, without
  // the typing steps.
  return (
    <>
      <NumberField
        label={t("Font size")}
        width={48}
        override="fontSize"
        value={String(Math.trunc(CanvasShapeModel.resolvedFontSize(shape)))}
        {...typing}
      />
      <PresetMenu
        label={`${t("Font size")} · ${t("Presets")}`}
        options={TextProperties.FONT_SIZE_PRESETS}
        onPick={(fontSize) => update((text) => ({ ...text, fontSize }))}
      />
    </>
  );
}

function LetterSpacing({ shape, update }: TextProps): ReactElement {
  // A missing spacing counts as 0, which also disables the reset button. Resetting stores 0 and
  // doesn't remove the field. The readout has one decimal, so 1 is written "1.0" and its width
  // stays steady during a drag.
  const { letterSpacing: spacing = 0 } = shape;
  return (
    <Row label={t("Letter Spacing")}>
      <OverrideWash field="letterSpacing">
        <Slider
          label={t("Letter Spacing")}
          value={spacing}
          {...TextProperties.LETTER_SPACING_RANGE}
          readout={spacing.toFixed(1)}
          readoutWidth={32}
          onChange={(letterSpacing) => update((text) => ({ ...text, letterSpacing }), true)}
        />
      </OverrideWash>
      <IconButton
        label={t("Reset letter spacing")}
        icon="reset"
        disabled={spacing === 0}
        onClick={() => update((text) => ({ ...text, letterSpacing: 0 }))}
      />
    </Row>
  );
}

function LineSpacing({ shape, update }: TextProps): ReactElement {
  // The line height that comes from size and weight alone, with 400 for a missing weight. It is
  // the reference by which the shape's spacing is expressed in percent, so it has to be worked out
  // again when either changes.
  const natural = systemLineHeight(
    CanvasShapeModel.resolvedFontSize(shape),
    shape.fontWeight ?? 400,
  );
  // Typed text is parsed to a multiple, whereas the presets are percentages and are divided by 100
  // first: 120 becomes 1.2. Both then go through `withLineHeight`, so typing and picking store the
  // spacing in the same way.
  const typing = useTyping(update, (text) => {
    const multiple = TextProperties.parseLineHeight(text);
    if (multiple === undefined) return undefined;
    return (edited) => TextProperties.withLineHeight(edited, multiple);
  });
  return (
    <Row label={t("Line Spacing")}>
      <NumberField
        label={t("Line Spacing")}
        width={48}
        suffix="%"
        override="lineHeight"
        value={String(TextProperties.lineHeightPercent(shape, natural))}
        {...typing}
      />
      <PresetMenu
        label={`${t("Line Spacing")} · ${t("Presets")}`}
        options={TextProperties.LINE_HEIGHT_PRESETS}
        format={(percent) => `${percent}%`}
        onPick={(percent) => update((text) => TextProperties.withLineHeight(text, percent / 100))}
      />
    </Row>
  );
}
