/*
 * Shows the help as a modal with a searchable list of topics beside the chosen article. Its only
 * state is the raw query and the selected topic; the results, the topic on view and the block to
 * scroll to are derived from these on each render. The trimmed needle goes both to the search and
 * to the article, which marks it.
 */
import { type ReactElement, useState } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { TELLS_EACH_LETTER } from "#page/ui/leaveField.ts";
import { Modal } from "#page/ui/Modal.tsx";
import { HelpArticle } from "./HelpArticle.tsx";
import styles from "./HelpDialog.module.css";
import { HelpSearch } from "./HelpSearch.ts";
import { HELP_SECTIONS } from "./helpSections.ts";
import type { HelpTopic } from "./HelpTopic.ts";

interface HelpDialogProps {
  readonly onClose: () => void;
  /** Starts the tour of the editor; absent while no project is open. */
  readonly onTour?: (() => void) | undefined;
}

/** The help's topics with a search, and the chosen one. */
export function HelpDialog({ onClose, onTour }: HelpDialogProps): ReactElement {
  const [selected, select] = useState(HELP_SECTIONS[0]!);
  const [query, setQuery] = useState("");
  // The input keeps the untrimmed query, so that a space can be typed between two words.
  const needle = query.trim();
  const results = HelpSearch.matching(needle);
  // A selected topic that the search filters out gives way to the first result but isn't
  // forgotten: it returns once the query lets it through. Without results it stays on view.
  const shown = results.includes(selected) ? selected : (results[0] ?? selected);

  // For related topics, which need not hold the needle: if the query stayed, the chosen topic
  // could be missing from the results and the first result would show instead. The list's own
  // buttons offer results only, so they keep the query.
  const choose = (topic: HelpTopic): void => {
    setQuery("");
    select(topic);
  };
  return (
    <Modal label={t("Zentarro Help")} onDismiss={onClose} className={styles.dialog}>
      <nav aria-label={t("Help topics")} className={styles.topics}>
        <input
          {...TELLS_EACH_LETTER}
          autoFocus
          type="search"
          aria-label={t("Search Help")}
          placeholder={t("Search Help")}
          className={styles.search}
          value={query}
          onChange={(event) => setQuery(event.currentTarget.value)}
        />
        <div className={styles.list}>
          {results.map((topic) => (
            <button
              key={topic.id}
              type="button"
              aria-current={topic === shown ? "page" : undefined}
              className={styles.topic}
              onClick={() => select(topic)}
            >
              <Icon name={topic.icon} />
              {topic.title}
            </button>
          ))}
          {results.length === 0 && (
            <p className={styles.none}>{t("No results for “%@”.", needle)}</p>
          )}
        </div>
        {onTour && (
          <Button
            className={styles.tour}
            onClick={() => {
              // Comes first, so that the owner has been told to close the help by the time the
              // tour starts.
              onClose();
              onTour();
            }}
          >
            <Icon name="sparkles" />
            {t("Replay Tour")}
          </Button>
        )}
      </nav>
      <HelpArticle
        topic={shown}
        needle={needle}
        target={HelpSearch.firstMatchingBlockIndex(shown, needle)}
        onChoose={choose}
      />
    </Modal>
  );
}
