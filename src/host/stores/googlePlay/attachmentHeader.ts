/**
 * Names an uploaded file. A header holds plain characters only: any other name goes along in its
 * encoded form, behind one that every server can read.
 */
export function attachmentHeader(fileName: string): string {
  const plain = fileName.replace(/[^ -~]+/g, "_").replace(/["\\]/g, String.raw`\$&`);
  const header = `attachment; filename="${plain}"`;
  return /^[ -~]*$/.test(fileName) ? header : `${header}; filename*=UTF-8''${encoded(fileName)}`;
}

/** Stricter than in addresses: an apostrophe would end the name's language. */
function encoded(text: string): string {
  // A name may have been cut within a character; the encoder takes only whole ones.
  return encodeURIComponent(Buffer.from(text).toString()).replace(
    /['()*]/g,
    (character) => `%${character.charCodeAt(0).toString(16).toUpperCase()}`,
  );
}
