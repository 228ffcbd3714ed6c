/*
 * Lays out the properties of a single shape as folding sections under a breadcrumb. The controls
 * show the shape as the viewed language has it, and most of them write through one update function
 * bound to that shape. What the language changes is worked out from the stored shape and fed to
 * the chip, the counts and, through a context, the marks. Which sections appear depends on the
 * shape's type, its outline support and the number of languages.
 */
import type { ReactElement } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ShadowConfig } from "#domain/document/shapes/ShadowConfig.ts";
import { SHAPE_LABELS } from "#domain/document/shapes/shapeTypes.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { OverrideMarks } from "#page/ui/controls/contexts.ts";
import { Row, TextButton } from "#page/ui/controls/layout.tsx";
import { FillFields } from "../fills/FillFields.tsx";
import { LocaleOverrideChip, LocaleOverrideCount } from "../locale/OverrideMarks.tsx";
import { useShapeOverrides } from "../locale/useShapeOverrides.ts";
import { SelectionActions } from "../properties/SelectionActions.tsx";
import { ShadowFields } from "../properties/ShadowControls.tsx";
import { ClipToFrameSwitch, OpacityField } from "../properties/ShapeFields.tsx";
import { useShapeUpdate } from "../properties/useShapeUpdate.ts";
import { TextLocalizationButton } from "../translations/TextLocalizationButton.tsx";
import { Breadcrumb } from "./Breadcrumb.tsx";
import styles from "./Inspector.module.css";
import { InspectorSection } from "./InspectorSection.tsx";
import { KindSections } from "./KindSections.tsx";
import { LiveGeometry } from "./LiveGeometry.tsx";
import { CornerRadius, OutlineRows, StarPoints } from "./shapeRows.tsx";

/**
 * Both shapes have to be the same one in two states: edits are addressed by the id of the viewed
 * shape, while the overrides are computed from the stored one. With two different shapes the marks
 * would describe one and the edits change the other.
 */
interface ShapeInspectorProps {
  readonly row: ScreenshotRow;
  /** As stored. */
  readonly base: CanvasShapeModel;
  /** As the viewed language shows it. */
  readonly shape: CanvasShapeModel;
  /**
   * Also decides whether a text gets the Localization section, which needs more than one language.
   */
  readonly localeState: LocaleState;
}

export function ShapeInspector(props: ShapeInspectorProps): ReactElement {
  const { row, base, shape, localeState } = props;
  // Takes a function from the edited shape to the new one, as the shadow's reset shows: it spreads
  // the shape it is given and replaces the shadow alone, so the other properties survive.
  const update = useShapeUpdate(row.id, shape.id);
  // Starts from the stored shape, because the viewed one already has the language's changes in it
  // and couldn't show what differs.
  const overrides = useShapeOverrides(base, localeState);
  // The order of row.shapes is the stacking order: of a, b and c, only c can't be brought to the
  // front and only a can't be sent to the back, and a shape alone in its row can do neither. The
  // note on gradients needs a text with a gradient fill and rich text, as only there are colors
  // replaced. The shadow's reset is offered only for a shadow that isn't empty, and it removes the
  // shadow altogether.
  return (
    <OverrideMarks value={overrides.marks}>
      <Breadcrumb
        row={row}
        icon={shape.type}
        title={t(SHAPE_LABELS[shape.type])}
        chip={<LocaleOverrideChip rowId={row.id} shapeId={shape.id} overrides={overrides} />}
      >
        <SelectionActions
          canBringToFront={row.shapes.at(-1)?.id !== shape.id}
          canSendToBack={row.shapes[0]?.id !== shape.id}
        />
      </Breadcrumb>
      <InspectorSection
        id="shapeGeometry"
        title={t("Position & Size")}
        accessory={<LocaleOverrideCount overrides={overrides} group="geometry" />}
      >
        <LiveGeometry row={row} shape={shape} update={update} />
      </InspectorSection>
      <KindSections row={row} shape={shape} overrides={overrides} update={update} />
      <InspectorSection id="shapeAppearance" title={t("Appearance")}>
        <Row label={t("Opacity")} labelWidth={60}>
          <OpacityField shape={shape} update={update} />
        </Row>
        {CanvasShapeModel.supportsCornerRadius(shape) && (
          <CornerRadius first={shape} update={update} />
        )}
        {shape.type === "star" && <StarPoints first={shape} update={update} />}
        <ClipToFrameSwitch spread shape={shape} update={update} />
      </InspectorSection>
      {CanvasShapeModel.typeSupportsFill(shape.type) && (
        <InspectorSection id="shapeFill" title={t("Fill")}>
          <FillFields rowId={row.id} shape={shape} update={update} />
          {shape.type === "text" && shape.fillStyle === "gradient" && shape.richText && (
            <p className={styles.note}>
              {t("A gradient replaces the colors set on parts of the text.")}
            </p>
          )}
        </InspectorSection>
      )}
      {CanvasShapeModel.supportsOutlineEditing(shape) && (
        <InspectorSection id="shapeOutline" title={t("Outline")}>
          <OutlineRows
            first={shape}
            hasOutline={ShapeProperties.hasOutline(shape)}
            update={update}
          />
        </InspectorSection>
      )}
      <InspectorSection id="shapeShadow" title={t("Shadow")}>
        <ShadowFields shadow={shape.shadow} update={update} />
        {shape.shadow && !ShadowConfig.isEmpty(shape.shadow) && (
          <TextButton
            icon="reset"
            onClick={() => update((edited) => ({ ...edited, shadow: undefined }))}
          >
            {t("Reset")}
          </TextButton>
        )}
      </InspectorSection>
      {shape.type === "text" && localeState.locales.length > 1 && (
        <InspectorSection
          id="shapeLocalization"
          title={t("Localization")}
          accessory={<LocaleOverrideCount overrides={overrides} group="translation" />}
        >
          <TextLocalizationButton place="inspector" shapeId={shape.id} />
        </InspectorSection>
      )}
    </OverrideMarks>
  );
}
