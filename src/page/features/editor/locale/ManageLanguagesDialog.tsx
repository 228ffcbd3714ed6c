import { type DragEvent, type MouseEvent, type ReactElement, useRef, useState } from "react";
import { useStore } from "zustand";
import type { Point } from "#domain/core/geometry.ts";
import type { LocaleDefinition } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import type { TranslationProgress } from "#domain/localization/translations/translationProgress.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { classes } from "#page/ui/classes.ts";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { PointMenu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import { Told } from "#page/ui/Told.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import styles from "./languageDialogs.module.css";
import { LocalePresetsDialog } from "./LocalePresetsDialog.tsx";
import { useReordering } from "./useReordering.ts";

interface ManageLanguagesDialogProps {
  readonly store: EditorStore;
  readonly onClose: () => void;
}

/** A change that waits for the user's word. */
interface Pending {
  readonly kind: "promote" | "delete";
  readonly locale: LocaleDefinition;
}

/** The project's languages in their order. The first is the base of all others. */
export function ManageLanguagesDialog({
  store,
  onClose,
}: ManageLanguagesDialogProps): ReactElement {
  const document = useStore(store, (state) => state.document);
  const { locales } = ProjectData.resolvedLocaleState(document);
  const addButton = useRef<HTMLButtonElement>(null);
  const [isAdding, setIsAdding] = useState(false);
  const [pending, setPending] = useState<Pending>();
  const [menu, setMenu] = useState<{ readonly locale: LocaleDefinition; readonly at: Point }>();

  const [told, setTold] = useState("");

  /** Puts it before the language at that place. Who would be the first is asked: it is the base. */
  const move = (from: number, to: number) => {
    const locale = locales[from];
    if (!locale) return;
    if (to === 0) {
      setPending({ kind: "promote", locale });
      return;
    }
    store.getState().moveLocale(from, to);
    const place = to > from ? to : to + 1;
    setTold(`${locale.label}: ${t("%lld of %lld", place, locales.length)}`);
  };
  const reordering = useReordering(locales.length, move);
  const menuPlace = locales.findIndex(({ code }) => code === menu?.locale.code);

  return (
    <Modal label={t("Manage Languages")} className={styles.manage} onDismiss={onClose}>
      <header className={styles.header}>
        <h2 className={styles.title}>{t("Manage Languages")}</h2>
        <p className={styles.muted}>{t("The first language is the base. Drag to reorder.")}</p>
      </header>
      <ul className={styles.list}>
        {locales.map((locale, index) => (
          <LanguageLine
            key={locale.code}
            locale={locale}
            isBase={index === 0}
            progress={LocaleEditing.progress(document, locale.code)}
            className={reordering.classOf(index)}
            dragHandlers={reordering.handlersOf(index)}
            onMenu={(at) => setMenu({ locale, at })}
            onDelete={() => setPending({ kind: "delete", locale })}
          />
        ))}
      </ul>
      <footer className={styles.footer}>
        <Button ref={addButton} autoFocus onClick={() => setIsAdding(true)}>
          <Icon name="plus" size={12} />
          {t("Add Language")}
        </Button>
        <Button look="primary" onClick={onClose}>
          {t("Done")}
        </Button>
      </footer>

      <Told unseen>{told}</Told>
      {menu && (
        <PointMenu
          // English in every interface language.
          label={`${menu.locale.label} actions`}
          at={menu.at}
          width={170}
          onClose={() => setMenu(undefined)}
        >
          <MenuSection>
            <TextMenuItem onClick={() => setPending({ kind: "promote", locale: menu.locale })}>
              {t("Set as Base")}
            </TextMenuItem>
          </MenuSection>
          <MenuSection>
            <TextMenuItem onClick={() => move(menuPlace, menuPlace - 1)}>
              {t("Move up")}
            </TextMenuItem>
            <TextMenuItem
              disabled={menuPlace === locales.length - 1}
              onClick={() => move(menuPlace, menuPlace + 2)}
            >
              {t("Move down")}
            </TextMenuItem>
          </MenuSection>
          <MenuSection>
            <TextMenuItem
              destructive
              onClick={() => setPending({ kind: "delete", locale: menu.locale })}
            >
              {t("Delete language")}
            </TextMenuItem>
          </MenuSection>
        </PointMenu>
      )}
      {isAdding && <LocalePresetsDialog store={store} onClose={() => setIsAdding(false)} />}
      {pending && (
        <PendingQuestion
          store={store}
          {...pending}
          onDeleted={() => {
            setTold(`${t("Removed")}: ${pending.locale.label}`);
            // The pressed button goes with its line.
            addButton.current?.focus();
          }}
          onClose={() => setPending(undefined)}
        />
      )}
    </Modal>
  );
}

interface LanguageLineProps {
  readonly locale: LocaleDefinition;
  readonly isBase: boolean;
  readonly progress: TranslationProgress;
  readonly className: string;
  readonly dragHandlers: Record<string, (event: DragEvent) => void>;
  readonly onMenu: (at: Point) => void;
  readonly onDelete: () => void;
}

function LanguageLine(props: LanguageLineProps): ReactElement {
  const { locale, isBase } = props;
  const { translated, total } = props.progress;
  const onContextMenu = (event: MouseEvent) => {
    event.preventDefault();
    if (!isBase) props.onMenu({ x: event.clientX, y: event.clientY });
  };
  /** Serves those who have no mouse to drag the line or to press its right button. */
  const openMenu = ({ currentTarget }: MouseEvent) => {
    const { left, bottom } = currentTarget.getBoundingClientRect();
    props.onMenu({ x: left, y: bottom });
  };
  return (
    <li
      aria-label={locale.label}
      draggable={!isBase}
      className={classes(styles.line, props.className)}
      onContextMenu={onContextMenu}
      {...props.dragHandlers}
    >
      <button
        type="button"
        aria-label={`${locale.label}: ${t("More actions")}`}
        aria-haspopup="menu"
        className={styles.handle}
        style={{ visibility: isBase ? "hidden" : "visible" }}
        onClick={openMenu}
      >
        ≡
      </button>
      <span className={styles.label}>{locale.label}</span>
      <span className={styles.code}>{locale.code.toUpperCase()}</span>
      <span className={styles.space} />
      {isBase ? (
        <span className={classes(styles.capsule, styles.base)}>{t("Base")}</span>
      ) : (
        total > 0 && (
          <span className={classes(styles.capsule, translated >= total && styles.complete)}>
            {translated}
            {t("/")}
            {total}
          </span>
        )
      )}
      {!isBase && (
        <IconButton
          destructive
          // English in every interface language.
          label={`Delete ${locale.label}`}
          title={t("Delete language")}
          icon="trash"
          onClick={props.onDelete}
        />
      )}
    </li>
  );
}

interface PendingQuestionProps extends Pending {
  readonly store: EditorStore;
  readonly onDeleted: () => void;
  readonly onClose: () => void;
}

function PendingQuestion(props: PendingQuestionProps): ReactElement {
  const { store, kind, onClose } = props;
  const { code, label } = props.locale;
  if (kind === "promote") {
    return (
      <ConfirmDialog
        title={t("Make %@ the base language?", label)}
        message={t("All other languages will be re-anchored to it as translations.")}
        confirmLabel={t("Set as Base")}
        onConfirm={() => store.getState().setBaseLocale(code)}
        onClose={onClose}
      />
    );
  }
  return (
    <ConfirmDialog
      title={t("Delete %@?", label)}
      message={t("Its translations will be removed from every screenshot.")}
      confirmLabel={t("Delete language")}
      onConfirm={() => {
        store.getState().removeLocale(code);
        props.onDeleted();
      }}
      onClose={onClose}
    />
  );
}
