/** The inspector's sections that only one kind of shape has. */
import type { ReactElement } from "react";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Row, TextButton } from "#page/ui/controls/layout.tsx";
import { LocaleOverrideCount } from "../locale/OverrideMarks.tsx";
import type { ShapeOverrides } from "../locale/useShapeOverrides.ts";
import { Device3DFields } from "../properties/Device3DControls.tsx";
import { DeviceSection } from "../properties/DeviceControls.tsx";
import { ImageCropSection, ImageSection, useIsCropping } from "../properties/ImageControls.tsx";
import { ReplaceSvgButton } from "../properties/ReplaceSvgButton.tsx";
import { CustomColorSwitch, SvgColor } from "../properties/ShapeFields.tsx";
import type { ShapeUpdate } from "../properties/ShapeUpdate.ts";
import { TextBackgroundFields } from "../properties/TextBackgroundControls.tsx";
import { TextFields } from "../properties/TextControls.tsx";
import { InspectorSection } from "./InspectorSection.tsx";

/**
 * The shape's type decides which of these a section uses: the SVG section, for one, takes neither
 * the row nor the overrides.
 */
interface KindSectionsProps {
  readonly row: ScreenshotRow;
  readonly shape: CanvasShapeModel;
  /**
   * Feeds the counts in the section headers. InspectorSection draws an accessory outside the part
   * that folds, so a count stays visible while its section is closed.
   */
  readonly overrides: ShapeOverrides;
  /**
   * Takes an edit as a function of the shape, which is why without3DAppearance can be handed over
   * as it is.
   */
  readonly update: ShapeUpdate;
}

/**
 * Picks the sections by the shape's type. Each kind is a component of its own, so hooks that only
 * one kind needs, such as useIsCropping, run only while that kind is shown.
 */
export function KindSections(props: KindSectionsProps): ReactElement | null {
  switch (props.shape.type) {
    case "device":
      return <DeviceSections {...props} />;
    case "text":
      return <TextSections {...props} />;
    case "image":
      return <ImageSections {...props} />;
    case "svg":
      return <SvgSections {...props} />;
    // Other types have no sections of their own, so a caller can render this for a shape of any
    // type.
    default:
      return null;
  }
}

/**
 * The 3D section appears only for a shape whose device model can be turned, and its reset button
 * only once the shape overrides some of the 3D appearance. The override count in the first header
 * covers the "media" group.
 */
function DeviceSections({ row, shape, overrides, update }: KindSectionsProps): ReactElement {
  return (
    <>
      <InspectorSection
        id="shapeDevice"
        title={t("Device")}
        accessory={<LocaleOverrideCount overrides={overrides} group="media" />}
      >
        <DeviceSection row={row} shape={shape} update={update} />
      </InspectorSection>
      {CanvasShapeModelDevice.supportsDeviceModelRotation(shape) && (
        <InspectorSection id="shape3D" title={t("3D Device")}>
          <Device3DFields shape={shape} update={update} />
          {CanvasShapeModelDevice.hasDevice3DAppearanceOverride(shape) && (
            <TextButton
              icon="reset"
              onClick={() => update(CanvasShapeModelDevice.without3DAppearance)}
            >
              {t("Reset all")}
            </TextButton>
          )}
        </InspectorSection>
      )}
    </>
  );
}

/**
 * Text and its background fold separately, as they have different ids. The count of "typography"
 * overrides stands at the first header only.
 */
function TextSections({ shape, overrides, update }: KindSectionsProps): ReactElement {
  return (
    <>
      <InspectorSection
        id="shapeText"
        title={t("Text")}
        accessory={<LocaleOverrideCount overrides={overrides} group="typography" />}
      >
        <TextFields shape={shape} update={update} />
      </InspectorSection>
      <InspectorSection id="shapeTextBackground" title={t("Text Background")}>
        <TextBackgroundFields shape={shape} update={update} />
      </InspectorSection>
    </>
  );
}

/**
 * Shares the id "shapeMedia" with the SVG section. Folding is remembered by id, so closing this
 * section for an image also leaves it closed when an SVG is selected next.
 */
function ImageSections({ row, shape, overrides, update }: KindSectionsProps): ReactElement {
  // Read before it is known whether the picture can be cropped, since a hook must run on every
  // render and not inside a condition.
  const isCropping = useIsCropping(shape.id);
  return (
    <InspectorSection
      id="shapeMedia"
      title={t("Image")}
      accessory={<LocaleOverrideCount overrides={overrides} group="media" />}
    >
      <ImageSection rowId={row.id} shape={shape} />
      {CanvasShapeModel.croppablePicture(shape) && (
        <ImageCropSection rowId={row.id} shape={shape} isCropping={isCropping} update={update} />
      )}
    </InspectorSection>
  );
}

/**
 * The color row follows svgUseColor, so it appears as soon as the switch above it is turned on.
 * Replacing the SVG needs only the shape and doesn't go through update.
 */
function SvgSections({ shape, update }: KindSectionsProps): ReactElement {
  return (
    <InspectorSection id="shapeMedia" title={t("SVG")}>
      <CustomColorSwitch
        spread
        shape={shape}
        update={update}
        title={t("Use custom color for SVG")}
      />
      {shape.svgUseColor && (
        <Row label={t("Color")} labelWidth={60}>
          <SvgColor shape={shape} update={update} />
        </Row>
      )}
      <ReplaceSvgButton shape={shape} />
    </InspectorSection>
  );
}
