/** Takes out of a text what is nobody's business: folders' owners, addresses, tokens and keys. */
export function scrubber(home: string): (text: string) => string {
  return (text) =>
    (home === "" ? text : text.replaceAll(home, "~"))
      .replace(/([a-z]:[\\/]users[\\/])[^\\/\s]+/gi, "$1~")
      .replace(/\/Users\/[^/\s]+/g, "/Users/~")
      .replace(/https?:\/\/[^\s"<>]+/gi, "[URL omitted]")
      .replace(/\bBearer\s+[^\s"<>]+/gi, "Bearer [omitted]")
      .replace(
        /-----BEGIN [^-\n]*PRIVATE KEY-----[^]*?(?:-----END [^-\n]*PRIVATE KEY-----|$)/g,
        "[private key omitted]",
      );
}
