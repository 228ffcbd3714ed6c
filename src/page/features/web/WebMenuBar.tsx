/*
 * Draws the menus that webMenus describes and sends the chosen commands to the web host, along
 * with two keyboard shortcuts. The host reports the language state, which decides what the
 * Language menu offers. A ref shared by the bar, its menus and the commands remembers the page
 * element that last had the focus.
 */
import { type ReactElement, useEffect, useRef, useState } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { FocusHome } from "#page/ui/menus/FocusHome.ts";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import type { LanguageMenuState } from "#shared/LanguageMenuState.ts";
import type { WebHost } from "#shared/WebHost.ts";
import styles from "./WebMenuBar.module.css";
import { webMenus } from "./webMenus.ts";

/** Stands in for the window's menu bar, which a browser doesn't have. */
export function WebMenuBar({ web }: { readonly web: WebHost }): ReactElement {
  const [languages, setLanguages] = useState<LanguageMenuState | null>(null);
  // The subscription's return value serves as the effect's cleanup. Until the first report the
  // state is null, and the menus are built for that too.
  useEffect(() => web.onLanguageMenu(setLanguages), [web]);
  useEffect(() => {
    const takeKey = (event: KeyboardEvent) => {
      const command = commandOf(event);
      if (!command) return;
      // Only the keys taken here lose their browser action; all others returned above untouched.
      event.preventDefault();
      web.sendMenuCommand(command);
    };
    window.addEventListener("keydown", takeKey);
    return () => window.removeEventListener("keydown", takeKey);
  }, [web]);
  /** What had the focus before a menu opened gets the keys back, and the command that was chosen. */
  const before = useRef<HTMLElement>(undefined);
  /** The command runs once the menu is closed: the page takes none while a menu is open. */
  const choose = (command: string) =>
    setTimeout(() => {
      // Focus goes back before the command is sent, so that a command such as paste finds the
      // field the user was in. Without preventScroll the page could jump to that field.
      before.current?.focus({ preventScroll: true });
      web.sendMenuCommand(command);
    });
  return (
    <FocusHome value={() => before.current}>
      <div
        role="group"
        aria-label={t("Menu")}
        className={styles.bar}
        onFocus={({ currentTarget: bar, relatedTarget: left }) => {
          // Moving between the bar's buttons, or back from an open menu, must not replace the
          // remembered element. With no element left behind, the instanceof check below keeps the
          // old one.
          const isFromPage = !bar.contains(left) && !left?.closest('[role="menu"]');
          if (left instanceof HTMLElement && isFromPage) before.current = left;
        }}
      >
        {webMenus(languages).map(({ label, sections }) => (
          <Menu
            key={label}
            label={label}
            width={240}
            align="start"
            trigger={<Button look="ghost">{label}</Button>}
          >
            {sections.map(({ title, entries }) => (
              <MenuSection key={entries[0]?.command} title={title}>
                {entries.map(({ command, label: text, shortcut, isEnabled }) => (
                  <TextMenuItem
                    key={command}
                    shortcut={shortcut}
                    disabled={!isEnabled}
                    onClick={() => choose(command)}
                  >
                    {text}
                  </TextMenuItem>
                ))}
              </MenuSection>
            ))}
          </Menu>
        ))}
      </div>
    </FocusHome>
  );
}

/** The editor takes all other keys itself. */
function commandOf({ key, ctrlKey, metaKey, shiftKey, altKey }: KeyboardEvent): string | undefined {
  // Ctrl or Cmd with a comma matches, but not with Shift or Alt added.
  if (key === "," && (ctrlKey || metaKey) && !shiftKey && !altKey) return "settings";
  return key === "F1" && !ctrlKey && !metaKey && !altKey ? "help" : undefined;
}
