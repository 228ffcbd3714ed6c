/** The notes as the feed gives them: HTML, or a list of entries for the versions in between. */
export type ReleaseNotes = string | readonly { readonly note?: string | null }[];

const REFERENCES: Readonly<Record<string, string>> = {
  lt: "<",
  gt: ">",
  quot: '"',
  "#39": "'",
  apos: "'",
  nbsp: " ",
  amp: "&",
};

/**
 * The notes as plain lines; none for what the feed shouldn't hold. Tags go first, so that an escaped tag
 * shows as text.
 */
export function releaseNotesText(notes: ReleaseNotes | undefined): string {
  return [notes]
    .flat()
    .map((entry) => (typeof entry === "string" ? entry : entry?.note))
    .join("\n")
    .replace(/<li\b[^>]*>/gi, "• ")
    .replace(/<\/(li|p|h[1-6])\s*>|<br\b[^>]*>/gi, "\n")
    .replace(/<[^>]*>/g, "")
    .replace(/&(lt|gt|quot|#39|apos|nbsp|amp);/g, (_, name: string) => REFERENCES[name] ?? "")
    .split("\n")
    .map((line) => line.trim())
    .filter(Boolean)
    .join("\n");
}
