import type { ReactElement } from "react";
import { LocaleState } from "#domain/document/LocaleState.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TextAlign } from "#domain/document/shapes/textAligns.ts";
import { TranslationReuse } from "#domain/localization/translations/TranslationReuse.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import {
  CheckMenuItem,
  MenuSection,
  RadioMenuItem,
  SubmenuItem,
  TextMenuItem,
} from "#page/ui/menus/MenuItems.tsx";
import type { ShapeMenuSectionProps, ShapeMenuTarget } from "./ShapeMenuTarget.ts";

const ALIGNMENTS: readonly { readonly value: TextAlign; readonly label: string }[] = [
  { value: "left", label: t("Left") },
  { value: "center", label: t("Center") },
  { value: "right", label: t("Right") },
];

export function TextMenuSections({ target }: ShapeMenuSectionProps): ReactElement {
  const { store, row, shape, shapes, isGroup } = target;
  const { copyTextStyle, canPasteTextStyle, pasteTextStyle } = store.getState();
  const textIds = new Set(shapes.filter(({ type }) => type === "text").map(({ id }) => id));
  return (
    <>
      <StyleSection target={target} />
      <MenuSection>
        {!isGroup && (
          <TextMenuItem onClick={() => copyTextStyle(shape)}>{t("Copy Text Style")}</TextMenuItem>
        )}
        <TextMenuItem
          disabled={!canPasteTextStyle()}
          onClick={() => pasteTextStyle(row.id, textIds)}
        >
          {t("Paste Text Style")}
        </TextMenuItem>
      </MenuSection>
      <TranslationSection target={target} textIds={textIds} />
    </>
  );
}

function StyleSection({ target }: ShapeMenuSectionProps): ReactElement {
  const { shape, update } = target;
  const size = Math.trunc(CanvasShapeModel.resolvedFontSize(shape));
  return (
    <MenuSection>
      <SubmenuItem label={t("Align")} width={120}>
        <MenuSection checked={shape.textAlign ?? "center"}>
          {ALIGNMENTS.map(({ value, label }) => (
            <RadioMenuItem
              key={value}
              value={value}
              onClick={() => update((text) => ({ ...text, textAlign: value }))}
            >
              {label}
            </RadioMenuItem>
          ))}
        </MenuSection>
      </SubmenuItem>
      <CheckMenuItem
        checked={shape.italic === true}
        onChange={(italic) => update((text) => ({ ...text, italic }))}
      >
        {t("Italic")}
      </CheckMenuItem>
      <CheckMenuItem
        checked={shape.uppercase === true}
        onChange={(uppercase) => update((text) => ({ ...text, uppercase }))}
      >
        {t("Uppercase")}
      </CheckMenuItem>
      <SubmenuItem label={t("Change Font Size")} width={100}>
        <MenuSection checked={String(size)}>
          {TextProperties.FONT_SIZE_PRESETS.map((fontSize) => (
            <RadioMenuItem
              key={fontSize}
              value={String(fontSize)}
              onClick={() => update((text) => ({ ...text, fontSize }))}
            >
              {fontSize}
            </RadioMenuItem>
          ))}
        </MenuSection>
      </SubmenuItem>
    </MenuSection>
  );
}

interface TranslationSectionProps {
  readonly target: ShapeMenuTarget;
  /** The texts among the shapes that the menu is for. */
  readonly textIds: ReadonlySet<string>;
}

function TranslationSection(props: TranslationSectionProps): ReactElement | null {
  const { target, textIds } = props;
  const { store, shape, isGroup, localeState } = target;
  const { document, resetAllTranslations, linkTranslation, unlinkTranslation } = store.getState();
  const resets =
    localeState.locales.length > 1 &&
    LocaleState.isBaseLocale(localeState, localeState.activeLocaleCode);
  const isLinked = !isGroup && shape.translationKey !== undefined;
  const reusable = isGroup ? [] : TranslationReuse.targets(document, shape.id);
  if (!resets && !isLinked && reusable.length === 0) return null;
  return (
    <MenuSection>
      {resets && (
        <SubmenuItem label={t("Localization")} width={240}>
          <TextMenuItem
            destructive
            disabled={!TranslationReuse.hasOverrides(document, textIds)}
            onClick={() => resetAllTranslations(textIds)}
          >
            {isGroup ? t("Reset All Translations for Selected") : t("Reset All Translations")}
          </TextMenuItem>
        </SubmenuItem>
      )}
      {(isLinked || reusable.length > 0) && (
        <SubmenuItem label={t("Reuse Translation")} width={280}>
          {isLinked && (
            <TextMenuItem onClick={() => unlinkTranslation(shape.id)}>
              {t("Stop Reusing Translation")}
            </TextMenuItem>
          )}
          {reusable.length > 0 && (
            <MenuSection title={t("Reuse translation from")}>
              {reusable.map(({ key, label }) => (
                <TextMenuItem key={key} onClick={() => linkTranslation(shape.id, key)}>
                  <bdi>{label}</bdi>
                </TextMenuItem>
              ))}
            </MenuSection>
          )}
        </SubmenuItem>
      )}
    </MenuSection>
  );
}
