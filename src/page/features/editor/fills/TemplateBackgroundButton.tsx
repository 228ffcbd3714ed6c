/*
 * Renders the button that shows a screenshot's background override, together with the panel that
 * edits it. The button's icon is a paintbrush without an override, a swatch of the fill with one,
 * and a picture symbol if the fill is an image that the viewed language has no picture for. The
 * panel's switch and fields write through the store's template update, and the changed template
 * comes back in as a prop.
 */
import type { ReactElement } from "react";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import type { ScreenshotTemplate } from "#domain/document/rows/ScreenshotTemplate.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Stack } from "#page/ui/controls/layout.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { Panel } from "#page/ui/menus/Panel.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import { BackgroundFields } from "./BackgroundFields.tsx";
import styles from "./fills.module.css";
import { FillSwatch } from "./FillSwatch.tsx";

interface TemplateBackgroundProps {
  readonly store: EditorStore;
  readonly rowId: string;
  readonly template: ScreenshotTemplate;
}

/** Shows whether a screenshot has a background of its own, and opens what edits it. */
export function TemplateBackgroundButton(
  props: TemplateBackgroundProps & { readonly localeCode: string },
): ReactElement {
  // What remains in target is the store and the row's id, which the editor takes as they are. The
  // language matters only to the button.
  const { template, localeCode, ...target } = props;
  const { overrideBackground } = template;
  const fill = Fill.ofBackground(template);
  // Asks for the picture as the given language sees it. A color or gradient fill never counts as
  // lacking one, nor does an image fill whose override is off.
  const lacksPicture =
    overrideBackground &&
    fill.style === "image" &&
    !BackgroundImageConfig.hasImage(Fill.picture(fill, localeCode));
  // Built in either case, but shown only while the override is on.
  const own = lacksPicture ? (
    <span className={styles.lacksPicture}>
      <Icon name="image" />
    </span>
  ) : (
    <span className={styles.overrideSwatch}>
      <FillSwatch fill={fill} localeCode={localeCode} />
    </span>
  );
  return (
    <Panel
      title={t("Background Override")}
      width={320}
      trigger={
        <IconButton
          tabIndex={-1}
          label={
            lacksPicture ? t("Background override (image not selected)") : t("Background override")
          }
          icon={overrideBackground ? own : "paintbrush"}
        />
      }
    >
      <TemplateBackgroundEditor {...target} template={template} />
    </Panel>
  );
}

function TemplateBackgroundEditor(props: TemplateBackgroundProps): ReactElement {
  const { store, rowId, template } = props;
  const { updateTemplate } = store.getState();
  const { id } = template;
  // Switching off changes the flag alone, so the fill's other values stay in the template and are
  // there again when it is switched back on. Edits are passed as functions of the template being
  // edited, not as finished copies of the one rendered here.
  return (
    <Stack>
      <h2 className={styles.heading}>{t("Background Override")}</h2>
      <Switch
        spread
        label={t("Override background")}
        checked={template.overrideBackground}
        onChange={(overrideBackground) =>
          updateTemplate(rowId, id, (edited) => ({ ...edited, overrideBackground }))
        }
      />
      {template.overrideBackground && (
        <BackgroundFields
          store={store}
          rowId={rowId}
          templateId={id}
          background={template}
          update={(edit, continuous) => updateTemplate(rowId, id, edit, continuous)}
        />
      )}
    </Stack>
  );
}
