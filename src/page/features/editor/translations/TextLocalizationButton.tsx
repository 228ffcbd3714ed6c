import type { ReactElement } from "react";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { LocaleOverrideField } from "#domain/localization/overrides/LocaleOverrideField.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Section, TextButton } from "#page/ui/controls/layout.tsx";
import { OverrideWash } from "#page/ui/controls/OverrideWash.tsx";
import { Panel } from "#page/ui/menus/Panel.tsx";
import { TextLocalizationControls } from "./TextLocalizationControls.tsx";

const TEXT: LocaleOverrideField = "text";

interface TextLocalizationProps {
  readonly shape: CanvasShapeModel;
}

/** The inspector's button, which opens the translations of one text. */
export function TextLocalizationButton({ shape }: TextLocalizationProps): ReactElement {
  return (
    <TranslationsPanel shape={shape} trigger={<TextButton>{t("Edit Translations…")}</TextButton>} />
  );
}

/** The button is small in the bar, and washed while the shown language has its own text. */
export function TextLocalizationSection({ shape }: TextLocalizationProps): ReactElement {
  return (
    <Section>
      <OverrideWash field={TEXT}>
        <TranslationsPanel
          shape={shape}
          trigger={<IconButton label={t("Localization")} icon="globe" />}
        />
      </OverrideWash>
    </Section>
  );
}

interface TranslationsPanelProps extends TextLocalizationProps {
  readonly trigger: ReactElement;
}

function TranslationsPanel({ shape, trigger }: TranslationsPanelProps): ReactElement {
  return (
    <Panel title={t("Localization")} width={320} trigger={trigger}>
      {(close) => <TextLocalizationControls key={shape.id} shapeId={shape.id} onClose={close} />}
    </Panel>
  );
}
