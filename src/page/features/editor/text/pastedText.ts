/** A cell of a spreadsheet comes with a line break at its end, which would move the text up unseen. */
export function pastedText(clipboard: DataTransfer): string {
  return clipboard.getData("text/plain").replace(/\r\n?/g, "\n").replace(/\n$/, "");
}
