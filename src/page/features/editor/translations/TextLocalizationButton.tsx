import type { ReactElement } from "react";
import type { LocaleOverrideField } from "#domain/localization/LocaleOverrideField.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { TextButton } from "#page/ui/controls/layout.tsx";
import { OverrideWash } from "#page/ui/controls/OverrideWash.tsx";
import { Panel } from "#page/ui/menus/Panel.tsx";
import { TextLocalizationControls } from "./TextLocalizationControls.tsx";

const TEXT: LocaleOverrideField = "text";

interface TextLocalizationButtonProps {
  readonly shapeId: string;
  /** In the properties bar it is small, and washed while the shown language has its own text. */
  readonly place: "inspector" | "bar";
}

/** Opens the translations of one text shape. */
export function TextLocalizationButton(props: TextLocalizationButtonProps): ReactElement {
  const { shapeId, place } = props;
  const panel = (trigger: ReactElement) => (
    <Panel title={t("Localization")} width={320} trigger={trigger}>
      {(close) => <TextLocalizationControls key={shapeId} shapeId={shapeId} onClose={close} />}
    </Panel>
  );
  return place === "inspector" ? (
    panel(<TextButton>{t("Edit Translations…")}</TextButton>)
  ) : (
    <OverrideWash field={TEXT}>
      {panel(<IconButton label={t("Localization")} icon="globe" />)}
    </OverrideWash>
  );
}
