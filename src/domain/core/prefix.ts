/** The first code points of the text: no character is cut in half. */
export function prefix(text: string, length: number): string {
  return text.length <= length ? text : [...text].slice(0, length).join("");
}
