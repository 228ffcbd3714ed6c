import {
  type KeyboardEvent,
  type ReactElement,
  useEffect,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { clamp } from "#domain/core/numbers.ts";
import type { FontSelection } from "#domain/fonts/CustomFont.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import { classes } from "#page/ui/classes.ts";
import { TextButton } from "#page/ui/controls/layout.tsx";
import { systemFontFamilies } from "#render/fonts/systemFontFamilies.ts";
import styles from "./FontList.module.css";
import { type FontEntry, fontGroups } from "./fontGroups.ts";
import { useFontRegistry } from "./useFontRegistry.ts";

interface FontListProps {
  /** The stored font name; empty for the system's font. */
  readonly value: string;
  readonly onPick: (selection: FontSelection) => void;
  readonly onImport: () => void;
}

/** The fonts to choose from, each in its own letters. The arrow keys and Enter work while searching. */
export function FontList({ value, onPick, onImport }: FontListProps): ReactElement {
  const registry = useFontRegistry();
  const installed = useAsync(systemFontFamilies, []);
  const [search, setSearch] = useState("");
  const [marked, setMarked] = useState<number>();
  const field = useRef<HTMLInputElement>(null);
  // A panel leaves the focus where it is; a list as long as this one is for typing.
  useEffect(() => field.current?.focus({ preventScroll: true }), []);

  const families = installed.state === "loaded" ? installed.value : undefined;
  const wanted = search.trim().toLowerCase();
  const all = fontGroups(value, registry, families);
  const groups = all
    .map((group) => group.filter(({ label }) => label.toLowerCase().includes(wanted)))
    .filter((group) => group.length > 0);
  const entries = groups.flat();
  /** The chosen font: the list opens there, and the arrow keys start from it. */
  const start = wanted ? -1 : entries.findIndex(({ selection }) => selection.fontName === value);
  const listId = useId();

  const onKeyDown = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return;
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (step !== undefined && entries.length > 0) {
      setMarked(clamp((marked ?? start) + step, 0, entries.length - 1));
    } else if (event.key === "Enter") {
      const entry = entries[marked ?? (wanted ? 0 : -1)];
      if (entry) onPick(entry.selection);
    } else return;
    event.preventDefault();
  };
  return (
    <div className={styles.panel}>
      <input
        ref={field}
        type="search"
        className={styles.search}
        aria-label={t("Search fonts")}
        aria-controls={listId}
        aria-activedescendant={marked === undefined ? undefined : `${listId}-${marked}`}
        placeholder={t("Search")}
        autoComplete="off"
        spellCheck={false}
        value={search}
        onChange={(event) => {
          setSearch(event.target.value);
          setMarked(undefined);
        }}
        onKeyDown={onKeyDown}
      />
      <TextButton icon="plus" onClick={onImport}>
        {t("Pick custom font")}
      </TextButton>
      <FontEntries
        // Each search starts at the top of what it finds.
        key={wanted}
        id={listId}
        entries={entries}
        height={Math.min(all.flat().length * ENTRY_HEIGHT, LIST_HEIGHT)}
        ruled={new Set(groups.slice(1).map(([first]) => first))}
        value={value}
        marked={marked}
        inView={marked ?? start}
        onPick={onPick}
      />
      {!families && <p className={styles.note}>{t("Looking for installed fonts…")}</p>}
      {families?.length === 0 && (
        <p className={styles.note}>{t("The installed fonts can't be listed here.")}</p>
      )}
    </div>
  );
}

const ENTRY_HEIGHT = 28;
const LIST_HEIGHT = 300;
/** Entries kept ready on either side of those in view. */
const SPARE = 4;
const NEIGHBOURS = 2;

interface FontEntriesProps {
  /** The list's id; its entries' ids are this with their place. */
  readonly id: string;
  readonly entries: readonly FontEntry[];
  /** However few a search finds: the field above stays where one types. */
  readonly height: number;
  /** The entries with a rule above. */
  readonly ruled: ReadonlySet<FontEntry | undefined>;
  readonly value: string;
  /** The one that the arrow keys have reached. */
  readonly marked: number | undefined;
  /** The one that the list scrolls to, if any, with its neighbours. */
  readonly inView: number;
  readonly onPick: (selection: FontSelection) => void;
}

/** Only the entries in view are on the page: there can be thousands, each with a font to load. */
function FontEntries(props: FontEntriesProps): ReactElement {
  const { id, entries, height, ruled, value, marked, inView, onPick } = props;
  const list = useRef<HTMLDivElement>(null);
  const [top, setTop] = useState(0);
  useLayoutEffect(() => {
    if (!list.current || inView < 0) return;
    const first = (inView - NEIGHBOURS) * ENTRY_HEIGHT;
    const end = (inView + 1 + NEIGHBOURS) * ENTRY_HEIGHT;
    list.current.scrollTop = clamp(list.current.scrollTop, end - LIST_HEIGHT, first);
  }, [inView]);

  const from = Math.max(0, top - SPARE);
  const shown = entries.slice(from, top + Math.ceil(LIST_HEIGHT / ENTRY_HEIGHT) + SPARE);
  return (
    <div
      ref={list}
      id={id}
      role="listbox"
      aria-label={t("Custom fonts")}
      className={styles.list}
      style={{ height }}
      onScroll={({ currentTarget }) => setTop(Math.floor(currentTarget.scrollTop / ENTRY_HEIGHT))}
    >
      <div
        style={{
          height: entries.length * ENTRY_HEIGHT,
          paddingTop: from * ENTRY_HEIGHT,
        }}
      >
        {shown.map((entry, index) => (
          <button
            key={from + index}
            id={`${id}-${from + index}`}
            type="button"
            role="option"
            aria-selected={entry.selection.fontName === value}
            aria-setsize={entries.length}
            aria-posinset={from + index + 1}
            tabIndex={-1}
            className={classes(
              styles.entry,
              ruled.has(entry) && styles.ruled,
              from + index === marked && styles.marked,
            )}
            style={{ ...entry.style, height: ENTRY_HEIGHT }}
            onClick={() => onPick(entry.selection)}
          >
            {entry.label}
          </button>
        ))}
      </div>
    </div>
  );
}
