/*
 * Turns the selection into a breadcrumb with actions and a list of folding sections.
 * useSelectedShapes describes the selection, shapeSections picks the controls that suit it, and
 * Sections sorts these under the fixed headings in the order of SHAPE_INSPECTOR_SECTIONS. The
 * whole description is spread into the actions and each control, so they work on the same shapes.
 * The override marks reach the controls through a context.
 */
import type { ReactElement } from "react";
import { SHAPE_LABELS } from "#domain/document/shapes/shapeTypes.ts";
import type { OverrideFieldGroup } from "#domain/localization/overrides/LocaleOverrideField.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import {
  SHAPE_INSPECTOR_SECTIONS,
  type ShapeInspectorSectionId,
} from "#page/settings/inspectorPrefs.ts";
import { OverrideMarks } from "#page/ui/controls/contexts.ts";
import { LocaleOverrideChip, LocaleOverrideCount } from "../locale/OverrideMarks.tsx";
import { SelectionActions } from "../properties/SelectionActions.tsx";
import { shapeSections } from "../properties/shapeSections.tsx";
import { type SelectedShapes, useSelectedShapes } from "../properties/useSelectedShapes.ts";
import { AlignmentBar } from "./AlignmentBar.tsx";
import { Breadcrumb } from "./Breadcrumb.tsx";
import { InspectorSection } from "./InspectorSection.tsx";

interface Heading {
  /** Absent where the shape's type is the title. */
  readonly title?: string;
  /** What languages change among these fields is counted beside the title. */
  readonly counts?: OverrideFieldGroup;
}

/**
 * The record type demands an entry for each section id, so a new id doesn't compile without its
 * heading. The titles are translated once, when the module loads.
 */
const HEADINGS: Readonly<Record<ShapeInspectorSectionId, Heading>> = {
  shapeGeometry: { title: t("Position & Size"), counts: "geometry" },
  shapeDevice: { counts: "media" },
  shape3D: { title: t("3D Device") },
  shapeText: { counts: "typography" },
  shapeTextBackground: { title: t("Text Background") },
  shapeMedia: { counts: "media" },
  shapeAppearance: { title: t("Appearance") },
  shapeFill: { title: t("Fill") },
  shapeOutline: { title: t("Outline") },
  shapeShadow: { title: t("Shadow") },
  shapeLocalization: { title: t("Localization"), counts: "translation" },
};

/** The properties of the selected shapes, as sections that fold. */
export function SelectionInspector(): ReactElement | null {
  const selected = useSelectedShapes();
  // Without selected shapes there is no inspector at all, so Sections can rely on having a shape.
  if (!selected) return null;
  // Keyed by the shape, so that what is being typed lands on the shape that it was typed for.
  return <Sections key={selected.isAlone ? selected.shape.id : "several"} {...selected} />;
}

function Sections(selected: SelectedShapes): ReactElement {
  const { row, shapes, shape, type, isAlone, overrides } = selected;
  // Taken from the one shape that stands for the selection, even when several are selected; the
  // breadcrumb then shows their number instead.
  const typeLabel = t(SHAPE_LABELS[shape.type]);
  const sections = shapeSections(selected);
  return (
    <OverrideMarks value={overrides.marks}>
      <Breadcrumb
        row={row}
        icon={type ?? "duplicate"}
        title={isAlone ? typeLabel : t("%lld shapes", shapes.length)}
        chip={<LocaleOverrideChip rowId={row.id} shapeId={shape.id} overrides={overrides} />}
      >
        <SelectionActions {...selected} />
      </Breadcrumb>
      {!isAlone && <AlignmentBar canDistribute={shapes.length >= 3} />}
      {SHAPE_INSPECTOR_SECTIONS.map((id) => {
        // A heading without a title takes the type's name: the shapeText section of a text is
        // called Text, and shapeMedia is called Image or SVG.
        const { title = typeLabel, counts } = HEADINGS[id];
        // Controls under the same heading keep the order that shapeSections gave them. Those
        // without a version for the inspector fall back to the one for the bar.
        const shown = sections.filter(({ under }) => under === id);
        // A heading that no control belongs to is left out, so the selection alone decides which
        // sections appear.
        if (shown.length === 0) return null;
        return (
          <InspectorSection
            key={id}
            id={id}
            title={title}
            accessory={counts && <LocaleOverrideCount overrides={overrides} group={counts} />}
          >
            {shown.map(({ name, bar, inspector: Controls = bar }) => (
              <Controls key={name} {...selected} />
            ))}
          </InspectorSection>
        );
      })}
    </OverrideMarks>
  );
}
