/*
 * Finds the topics that hold a needle, and the first block within a topic that does. All texts are
 * folded once, when the module loads, and both searches fold the needle in the same way before
 * they look for it as a substring.
 */
import { searchable } from "#page/lib/searchable.ts";
import { HELP_SECTIONS } from "./helpSections.ts";
import type { HelpBlock, HelpTopic } from "./HelpTopic.ts";

interface TopicIndex {
  /**
   * One folded text per block, at the block's own index, so a position found here is valid in the
   * topic's blocks.
   */
  readonly blocks: readonly string[];
  /**
   * Parts are joined by line breaks, so a one-line needle can't match across two of them.
   */
  readonly all: string;
}

const INDEX = new Map(HELP_SECTIONS.map((topic) => [topic.id, indexed(topic)]));

export const HelpSearch = { matching, firstMatchingBlockIndex };

/** The topics that hold the trimmed needle, in the order of the content. */
function matching(needle: string): readonly HelpTopic[] {
  const folded = searchable(needle);
  if (folded === "") return HELP_SECTIONS;
  return HELP_SECTIONS.filter(({ id }) => INDEX.get(id)?.all.includes(folded));
}

/** Undefined where only the topic's title, heading or subtitle holds the needle. */
function firstMatchingBlockIndex({ id }: HelpTopic, needle: string): number | undefined {
  const folded = searchable(needle);
  if (folded === "") return undefined;
  const index = INDEX.get(id)?.blocks.findIndex((text) => text.includes(folded)) ?? -1;
  return index < 0 ? undefined : index;
}

function indexed({ title, heading, subtitle = "", blocks }: HelpTopic): TopicIndex {
  const texts = blocks.map((block) => searchable(blockText(block)));
  return {
    blocks: texts,
    all: [...[title, heading, subtitle].map(searchable), ...texts].join("\n"),
  };
}

function blockText(block: HelpBlock): string {
  if (block.kind !== "shortcuts") return block.text;
  return block.rows.map(({ keys, description }) => `${keys} ${description}`).join("\n");
}
