import { Toolbar } from "@base-ui/react/toolbar";
import { type ComponentProps, memo, type ReactElement, useState } from "react";
import type { ScreenshotRow } from "../../../../domain/document/records.ts";
import { appSettings } from "../../../app/appSettings.ts";
import { t } from "../../../lib/interfaceLanguage.ts";
import { ConfirmDialog } from "../../../ui/ConfirmDialog.tsx";
import { IconButton } from "../../../ui/controls/IconButton.tsx";
import { Menu } from "../../../ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "../../../ui/menus/MenuItems.tsx";
import type { TemplateBarProps } from "../canvas/rowParts.ts";
import { rowForRender, saveTemplatePng } from "../templateImages.ts";
import styles from "./TemplateBar.module.css";
import { TemplatePreview } from "./TemplatePreview.tsx";
import { visibleButtons } from "./visibleButtons.ts";

/** The buttons under one screenshot. What doesn't fit is in the menu, which is always there. */
export const TemplateBar = memo(function TemplateBar(props: TemplateBarProps): ReactElement {
  const { store, loader, rowId, template, localeCode, index, count, width } = props;
  const [isAsking, setIsAsking] = useState(false);
  const [previewed, setPreviewed] = useState<ScreenshotRow>();
  const actions = store.getState();
  const { id } = template;
  const isFirst = index === 0;
  const isLast = index === count - 1;
  const canDelete = count > 1;
  const shown = visibleButtons(width, canDelete);

  const preview = () => {
    actions.selectRow(undefined);
    setPreviewed(rowForRender(store, rowId, localeCode));
  };
  const save = () => void saveTemplatePng(store, loader, rowId, id, localeCode);
  const moveLeft = () => actions.moveTemplate(rowId, id, false);
  const moveRight = () => actions.moveTemplate(rowId, id, true);
  const insert = (after: boolean) => actions.insertTemplate(rowId, { templateId: id, after });
  const remove = () => actions.removeTemplate(rowId, id);
  const askToRemove = () => {
    if (appSettings.getState().confirmBeforeDeleting) setIsAsking(true);
    else remove();
  };

  return (
    <Toolbar.Root aria-label={`Screenshot ${index + 1}`} className={styles.bar} style={{ width }}>
      {!isFirst && <span className={styles.divider} />}
      {shown.has("preview") && <BarButton label={t("Preview")} icon="eye" onClick={preview} />}
      {shown.has("download") && (
        <BarButton label={t("Save as PNG…")} icon="download" onClick={save} />
      )}
      {/* A row runs from left to right in every language, and so do these. */}
      {shown.has("moveLeft") && (
        <span dir="ltr" className={styles.moves}>
          <BarButton
            label={t("Move left")}
            icon="chevronRight"
            rotate={180}
            disabled={isFirst}
            onClick={moveLeft}
          />
          {shown.has("moveRight") && (
            <BarButton
              label={t("Move right")}
              icon="chevronRight"
              disabled={isLast}
              onClick={moveRight}
            />
          )}
        </span>
      )}
      <span className={styles.space} />
      {shown.has("delete") && (
        <BarButton destructive label={t("Delete Screenshot")} icon="trash" onClick={askToRemove} />
      )}
      <Menu
        label={t("More actions")}
        width={200}
        placement="above"
        align="end"
        trigger={<BarButton label={t("More actions")} icon="ellipsis" />}
      >
        <MenuSection first>
          <TextMenuItem onClick={preview}>{t("Preview")}</TextMenuItem>
          <TextMenuItem onClick={save}>{t("Save as PNG…")}</TextMenuItem>
          <TextMenuItem disabled={isFirst} onClick={moveLeft}>
            {t("Move Left")}
          </TextMenuItem>
          <TextMenuItem disabled={isLast} onClick={moveRight}>
            {t("Move Right")}
          </TextMenuItem>
          <TextMenuItem onClick={() => insert(false)}>{t("Add Screenshot Before")}</TextMenuItem>
          <TextMenuItem onClick={() => insert(true)}>{t("Add Screenshot After")}</TextMenuItem>
        </MenuSection>
        <MenuSection title={t("Duplicate Screenshot")}>
          <TextMenuItem onClick={() => actions.duplicateTemplate(rowId, id, false)}>
            {t("Place After This One")}
          </TextMenuItem>
          <TextMenuItem onClick={() => actions.duplicateTemplate(rowId, id, true)}>
            {t("Place at End")}
          </TextMenuItem>
        </MenuSection>
        {canDelete && (
          <MenuSection>
            <TextMenuItem destructive onClick={askToRemove}>
              {t("Delete Screenshot")}
            </TextMenuItem>
          </MenuSection>
        )}
      </Menu>
      {isAsking && (
        <ConfirmDialog
          title={t("Delete Screenshot")}
          message={t("Are you sure you want to delete this screenshot?")}
          confirmLabel={t("Delete")}
          onConfirm={remove}
          onClose={() => setIsAsking(false)}
        />
      )}
      {previewed && (
        <TemplatePreview
          row={previewed}
          localeCode={localeCode}
          startIndex={index}
          loader={loader}
          onClose={() => setPreviewed(undefined)}
        />
      )}
    </Toolbar.Root>
  );
});

/**
 * One of the bar's buttons, which are one stop for Tab: the arrow keys go from one to the next. It
 * keeps the focus when it is disabled, as by the last possible move.
 */
function BarButton({ disabled, ...rest }: ComponentProps<typeof IconButton>): ReactElement {
  return <Toolbar.Button disabled={disabled} render={<IconButton {...rest} />} />;
}
