/** Small capsules that mark what belongs to a language other than the base. */
import type { ReactElement, ReactNode } from "react";
import { counted } from "#domain/core/counted.ts";
import {
  LOCALE_OVERRIDE_FIELDS,
  LocaleOverrideField,
  type OverrideFieldGroup,
} from "#domain/localization/overrides/LocaleOverrideField.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { classes } from "#page/ui/classes.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { useEditor } from "../EditorContext.ts";
import styles from "./OverrideMarks.module.css";
import type { ShapeOverrides } from "./shapeOverrides.ts";

interface LocalePillProps {
  readonly title?: string | undefined;
  readonly children: ReactNode;
}

export function LocalePill({ title, children }: LocalePillProps): ReactElement {
  return (
    <Tip label={title}>
      <span className={styles.pill}>{children}</span>
    </Tip>
  );
}

interface RowOverrideBadgeProps {
  readonly count: number;
  readonly language: string;
  readonly onSelect: () => void;
}

/** Counts the shapes of a row that the shown language overrides; a click selects them. */
export function RowOverrideBadge({
  count,
  language,
  onSelect,
}: RowOverrideBadgeProps): ReactElement {
  // English in every interface language.
  const label = `${counted(count, "shape")} overridden for ${language} — click to select them`;
  return (
    <Tip label={label}>
      <button
        type="button"
        aria-label={label}
        className={styles.badge}
        onPointerDown={(event) => event.stopPropagation()}
        onClick={onSelect}
      >
        <LocalePill>
          <span className={styles.dot} />
          {count}
        </LocalePill>
      </button>
    </Tip>
  );
}

interface LocaleOverrideChipProps {
  readonly rowId: string;
  readonly shapeId: string;
  readonly overrides: ShapeOverrides;
  /** Leaves its place free without changes: the first one would move what the pointer holds. */
  readonly keepsPlace?: boolean;
}

/** Counts what the shown language changes of a shape, and takes it back; nothing without changes. */
export function LocaleOverrideChip(props: LocaleOverrideChipProps): ReactElement | null {
  const { rowId, shapeId, keepsPlace } = props;
  const { fields, language } = props.overrides;
  const { clearLocaleOverrideField, resetLocaleOverrides } = useEditor().store.getState();
  const isEmpty = fields.size === 0;
  if (isEmpty && !keepsPlace) return null;
  return (
    <span className={classes(styles.chip, isEmpty && styles.empty)}>
      <LocalePill
        title={isEmpty ? undefined : LocaleOverrideField.overriddenHelp(fields, language)}
      >
        <Icon name="globe" size={10} />
        {language}
        <span>{fields.size}</span>
      </LocalePill>
      <Menu
        label={t("Reset for this language")}
        width={180}
        placement="above"
        trigger={
          <IconButton
            label={t("Reset language override")}
            title={t("Reset overrides for this language")}
            icon="reset"
            iconSize={12}
          />
        }
      >
        <MenuSection title={t("Reset for this language")}>
          {LOCALE_OVERRIDE_FIELDS.filter((field) => fields.has(field)).map((field) => (
            <TextMenuItem
              key={field}
              onClick={() => clearLocaleOverrideField(rowId, shapeId, field)}
            >
              {LocaleOverrideField.label(field)}
            </TextMenuItem>
          ))}
        </MenuSection>
        <MenuSection>
          <TextMenuItem destructive onClick={() => resetLocaleOverrides(rowId, new Set([shapeId]))}>
            {t("Reset All")}
          </TextMenuItem>
        </MenuSection>
      </Menu>
    </span>
  );
}

interface LocaleOverrideCountProps {
  readonly overrides: ShapeOverrides;
  readonly group: OverrideFieldGroup;
}

/** Counts the changes among one group of properties; nothing without changes. */
export function LocaleOverrideCount(props: LocaleOverrideCountProps): ReactElement | null {
  const { fields, language } = props.overrides;
  const counted = new Set(
    [...fields].filter((field) => LocaleOverrideField.group(field) === props.group),
  );
  if (counted.size === 0) return null;
  return (
    <LocalePill title={LocaleOverrideField.overriddenHelp(counted, language)}>
      {counted.size}
    </LocalePill>
  );
}
