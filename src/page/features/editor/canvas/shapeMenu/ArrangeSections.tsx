import type { ReactElement } from "react";
import type { CopyDirection, MatchMode } from "#domain/canvas/ShapeArrange.ts";
import { inSense, t } from "#page/lib/interfaceLanguage.ts";
import {
  CheckMenuItem,
  MenuSection,
  SubmenuItem,
  TextMenuItem,
} from "#page/ui/menus/MenuItems.tsx";
import { ALIGN_SECTIONS, CENTER_AXES } from "#page/features/editor/inspector/alignSections.ts";
import { matchSize, type ShapeMenuSectionProps, type ShapeMenuTarget } from "./ShapeMenuTarget.ts";

const COPY_DIRECTIONS: readonly { readonly direction: CopyDirection; readonly label: string }[] = [
  { direction: "left", label: t("To All Screenshots on the Left") },
  { direction: "right", label: t("To All Screenshots on the Right") },
  { direction: "all", label: t("To All Screenshots") },
];

const MATCH_MODES: readonly { readonly mode: MatchMode; readonly label: string }[] = [
  { mode: "position", label: t("Position") },
  { mode: "size", label: t("Size") },
  { mode: "both", label: t("Position & Size") },
];

/** Where shapes stand in their screenshots and among each other. */
export function ArrangeSections({ target }: ShapeMenuSectionProps): ReactElement {
  const { store, row, shape, shapes, ids, isGroup, update } = target;
  const { centerShapes, duplicateToTemplates } = store.getState();
  const areDevices = isGroup && shapes.every(({ type }) => type === "device");
  return (
    <>
      <MenuSection>
        <CheckMenuItem
          checked={shape.clipToTemplate === true}
          onChange={(clipToTemplate) => update((edited) => ({ ...edited, clipToTemplate }))}
        >
          {t("Clip to Frame")}
        </CheckMenuItem>
        <SubmenuItem label={inSense("Center", "shapes")} width={170}>
          {CENTER_AXES.map(({ axis, label }) => (
            <TextMenuItem key={axis} onClick={() => centerShapes(row.id, ids, axis)}>
              {label}
            </TextMenuItem>
          ))}
        </SubmenuItem>
        {row.templates.length > 1 && (
          <SubmenuItem label={t("Duplicate")} width={230}>
            {COPY_DIRECTIONS.map(({ direction, label }) => (
              <TextMenuItem
                key={direction}
                onClick={() => duplicateToTemplates(row.id, ids, direction)}
              >
                {label}
              </TextMenuItem>
            ))}
          </SubmenuItem>
        )}
        {areDevices && (
          <TextMenuItem onClick={() => matchSelectedDevices(target)}>
            {t("Match Size to Selected Devices")}
          </TextMenuItem>
        )}
      </MenuSection>
      {isGroup && <SelectionSection target={target} />}
    </>
  );
}

function matchSelectedDevices(target: ShapeMenuTarget): void {
  const others = [...target.ids].filter((id) => id !== target.shape.id);
  matchSize(target, others, "Match Size to Selected Devices");
}

function SelectionSection({ target }: { readonly target: ShapeMenuTarget }): ReactElement {
  const { alignSelection, matchSelectionGeometry } = target.store.getState();
  return (
    <MenuSection>
      <SubmenuItem label={t("Align Selected")} width={190}>
        {ALIGN_SECTIONS.map((entries) => (
          <MenuSection key={entries[0]?.alignment}>
            {entries.map(({ alignment, label }) => (
              <TextMenuItem key={alignment} onClick={() => alignSelection(alignment)}>
                {label}
              </TextMenuItem>
            ))}
          </MenuSection>
        ))}
      </SubmenuItem>
      <SubmenuItem label={t("Match to This")} width={150}>
        {MATCH_MODES.map(({ mode, label }) => (
          <TextMenuItem key={mode} onClick={() => matchSelectionGeometry(target.shape.id, mode)}>
            {label}
          </TextMenuItem>
        ))}
      </SubmenuItem>
    </MenuSection>
  );
}
