import type { ReactElement } from "react";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { TranslationReuse } from "#domain/localization/translations/TranslationReuse.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { TextButton } from "#page/ui/controls/layout.tsx";
import { Chevron } from "#page/ui/menus/Chevron.tsx";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { useEditor } from "../EditorContext.ts";

interface ReuseMenuProps {
  readonly shape: CanvasShapeModel;
  readonly document: ProjectData;
}

/** Lets a text shape show the string of another one, with all its translations. */
export function ReuseMenu({ shape, document }: ReuseMenuProps): ReactElement {
  const { linkTranslation, unlinkTranslation } = useEditor().store.getState();
  const targets = TranslationReuse.targets(document, shape.id);
  const isLinked = shape.translationKey !== undefined;
  const isDisabled = !isLinked && targets.length === 0;
  return (
    <Menu
      label={t("Reuse Translation")}
      width={280}
      align="start"
      disabled={isDisabled}
      trigger={
        <TextButton disabled={isDisabled}>
          {t("Reuse Translation")}
          <Chevron />
        </TextButton>
      }
    >
      {isLinked && (
        <MenuSection>
          <TextMenuItem onClick={() => unlinkTranslation(shape.id)}>
            {t("Stop Reusing Translation")}
          </TextMenuItem>
        </MenuSection>
      )}
      {targets.length > 0 && (
        <MenuSection title={t("Reuse translation from")}>
          {targets.map(({ key, label }) => (
            <TextMenuItem key={key} onClick={() => linkTranslation(shape.id, key)}>
              <bdi>{label}</bdi>
            </TextMenuItem>
          ))}
        </MenuSection>
      )}
    </Menu>
  );
}
