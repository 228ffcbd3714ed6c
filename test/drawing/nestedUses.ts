/** Artwork that stands for 10 to the power of `depth` rectangles, in a few lines. */
export function nestedUses(depth: number): string {
  const groups = Array.from({ length: depth }, (_, level) => {
    const parts = `<use href="#part${level}"/>`.repeat(10);
    return `<g id="part${level + 1}">${parts}</g>`;
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10"><rect id="part0" width="10" height="10"/>${groups.join("")}</svg>`;
}
