import type { ReactElement, WheelEvent } from "react";
import { LocaleState } from "#domain/document/LocaleState.ts";
import { withKeys } from "#page/lib/commandKeys.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isOwnEvent } from "#page/lib/isOwnEvent.ts";
import { OverrideMarks } from "#page/ui/controls/contexts.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Badge, Section } from "#page/ui/controls/layout.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { useEditor } from "../EditorContext.ts";
import { LocaleOverrideChip } from "../locale/OverrideMarks.tsx";
import { useIsCropping } from "./ImageControls.tsx";
import styles from "./PropertiesBar.module.css";
import { SelectionActions } from "./SelectionActions.tsx";
import { isShared, shapeSections, type ShapeSection } from "./shapeSections.tsx";
import { type SelectedShapes, useSelectedShapes } from "./useSelectedShapes.ts";

/** Edits the selected shapes, along the bottom of the editor. */
export function PropertiesBar(): ReactElement | null {
  const { store } = useEditor();
  const selected = useSelectedShapes();
  if (!selected) return null;
  const { row, shape, type, isAlone } = selected;
  return (
    <section tabIndex={-1} aria-label={t("Common properties")} className={styles.bar}>
      <div
        // What is chosen next is shown from its first section, unless it has the same ones.
        key={`${isAlone} ${type}`}
        className={styles.sections}
        onWheel={scrollSideways}
      >
        {/* Keyed by the shape, so that what is being typed lands on the shape that it was typed for. */}
        <Sections key={isAlone ? shape.id : "several"} {...selected} />
      </div>
      <IconButton
        label={withKeys(isAlone ? t("Deselect shape") : t("Deselect all"), "deselect")}
        icon="close"
        onClick={() => store.getState().selectRow(row.id)}
      />
    </section>
  );
}

function Sections(selected: SelectedShapes): ReactElement {
  const { row, shapes, shape, type, isAlone, overrides, localeState } = selected;
  const isCropping = useIsCropping(shape.id);
  const sections = inOrder(selected);
  const leads = ({ name }: ShapeSection) => isCropping && name === "crop";
  const show = ({ name, bar: Controls }: ShapeSection) => <Controls key={name} {...selected} />;
  return (
    <OverrideMarks value={overrides.marks}>
      <Badge>
        {type && <Icon name={type} />}
        {!isAlone && t("%lld shapes", shapes.length)}
      </Badge>
      {sections.filter(leads).map(show)}
      <LocaleOverrideChip
        rowId={row.id}
        shapeId={shape.id}
        overrides={overrides}
        keepsPlace={isAlone && !LocaleState.isBaseLocale(localeState)}
      />
      {sections.filter((section) => !leads(section)).map(show)}
      <Section>
        <SelectionActions {...selected} />
      </Section>
    </OverrideMarks>
  );
}

/** What only the type of several shapes has comes first. Different types get nothing here. */
function inOrder(selected: SelectedShapes): readonly ShapeSection[] {
  const sections = shapeSections(selected);
  if (selected.isAlone) return sections;
  if (!selected.type) return [];
  return [...sections.filter((section) => !isShared(section)), ...sections.filter(isShared)];
}

/** A wheel that only turns up and down moves the strip as well, except over its menus and panels. */
function scrollSideways(event: WheelEvent): void {
  const { currentTarget: strip, deltaX, deltaY } = event;
  if (deltaX !== 0 || !isOwnEvent(event)) return;
  strip.scrollLeft += document.documentElement.dir === "rtl" ? -deltaY : deltaY;
}
