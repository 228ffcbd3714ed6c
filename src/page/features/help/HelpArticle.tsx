/*
 * Renders one help topic as a scrollable article, followed by buttons for its related topics. The
 * text of a block is parsed into inline nodes, and the text of each node then goes through the
 * highlighting, so a mark never crosses the border between, say, plain and bold text. Two layout
 * effects place the scroll position before the browser paints. The component holds no state: the
 * caller supplies topic, needle and target, and learns of a chosen related topic through a
 * callback.
 */
import { type ReactElement, type ReactNode, useLayoutEffect, useRef } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Icon } from "#page/ui/Icon.tsx";
import styles from "./HelpArticle.module.css";
import { HELP_SECTIONS } from "./helpSections.ts";
import type { HelpBlock, HelpTopic } from "./HelpTopic.ts";
import { type InlineNode, parseInline } from "./parseInline.ts";

interface HelpArticleProps {
  readonly topic: HelpTopic;
  /** Marked wherever it stands. */
  readonly needle: string;
  /** The block to bring into view. */
  readonly target: number | undefined;
  readonly onChoose: (topic: HelpTopic) => void;
}

export function HelpArticle({ topic, needle, target, onChoose }: HelpArticleProps): ReactElement {
  const pane = useRef<HTMLElement>(null);
  // Has to stand before the next effect: effects run in the order they are declared, so a new
  // topic first goes to its top and then, if there is a target, to that block.
  useLayoutEffect(() => {
    if (pane.current) pane.current.scrollTop = 0;
  }, [topic]);
  // Depends on the topic too, because two topics in a row can have the same target index and the
  // second still needs its scroll. Without a target the selector asks for a block named
  // "undefined", finds none, and the position stays.
  useLayoutEffect(() => {
    const block = pane.current?.querySelector(`[data-block="${target}"]`);
    block?.scrollIntoView({ block: "center" });
  }, [topic, target]);

  return (
    // The keyboard scrolls what has the focus.
    <article ref={pane} tabIndex={0} aria-label={topic.heading} className={styles.pane}>
      <div className={styles.column}>
        <h1 className={styles.title}>{topic.heading}</h1>
        {topic.subtitle && <p className={styles.subtitle}>{topic.subtitle}</p>}
        {topic.blocks.map((block, index) => (
          <div key={index} data-block={index} lang="en" dir="ltr">
            <Block block={block} needle={needle} />
          </div>
        ))}
        <SeeAlso topic={topic} onChoose={onChoose} />
      </div>
    </article>
  );
}

interface BlockProps {
  readonly block: HelpBlock;
  readonly needle: string;
}

function Block({ block, needle }: BlockProps): ReactElement {
  if (block.kind === "shortcuts") {
    return (
      <dl className={styles.shortcuts}>
        {block.rows.map(({ keys, description }) => (
          <div key={keys + description} className={styles.shortcut}>
            <dt>{highlighted(keys, needle)}</dt>
            <dd>{highlighted(description, needle)}</dd>
          </div>
        ))}
      </dl>
    );
  }
  // Shortcut blocks have returned by now, so the remaining kinds all carry a text to parse.
  const text = parseInline(block.text).map((node, index) => (
    <Inline key={index} node={node} needle={needle} />
  ));
  switch (block.kind) {
    case "heading":
      return <h2 className={styles.heading}>{text}</h2>;
    case "paragraph":
      return <p>{text}</p>;
    case "bullet":
      return (
        <div className={styles.bullet}>
          <span aria-hidden>{t("•")}</span>
          <span>{text}</span>
        </div>
      );
    case "tip":
      return (
        <div className={styles.tip}>
          <Icon name="info" size={16} />
          <span>{text}</span>
        </div>
      );
  }
}

interface InlineProps {
  readonly node: InlineNode;
  readonly needle: string;
}

function Inline({ node, needle }: InlineProps): ReactNode {
  const text = highlighted(node.text, needle);
  switch (node.kind) {
    case "text":
      return text;
    case "bold":
      return <strong>{text}</strong>;
    case "italic":
      return <em>{text}</em>;
    case "code":
      return <code className={styles.code}>{text}</code>;
    case "link":
      return (
        <a href={node.url} target="_blank" rel="noreferrer" className={styles.link}>
          {text}
        </a>
      );
  }
}

/** Marks each place of the needle, whatever its letter case. */
function highlighted(text: string, needle: string): ReactNode {
  // An empty pattern would match between all characters and put an empty mark into each gap.
  if (needle === "") return text;
  // Escapes the characters that mean something in a regular expression, so that "ctrl+z" looks for
  // a real plus sign.
  const pattern = needle.replace(/[.*+?^${}()|[\]\\]/g, "\\$&");
  // The capturing group makes split keep the matches, which land on the odd indexes: "Undo or
  // undo" split by "undo" gives "", "Undo", " or ", "undo", "".
  const parts = text.split(new RegExp(`(${pattern})`, "gi"));
  return parts.map((part, index) => (index % 2 === 1 ? <mark key={index}>{part}</mark> : part));
}

function SeeAlso({ topic, onChoose }: Pick<HelpArticleProps, "topic" | "onChoose">): ReactElement {
  // An id without a topic yields an empty array, which flatMap drops, so it gets no button.
  const related = topic.seeAlso.flatMap(
    (id) => HELP_SECTIONS.find((other) => other.id === id) ?? [],
  );
  return (
    <section className={styles.seeAlso}>
      <h2>{t("See also")}</h2>
      <div className={styles.related}>
        {related.map((other) => (
          <button key={other.id} type="button" onClick={() => onChoose(other)}>
            <Icon name={other.icon} />
            {other.title}
          </button>
        ))}
      </div>
    </section>
  );
}
