/**
 * The id as one part of a store's address, so that it can neither add parts nor start a query.
 * Encoding leaves "." and ".." as they are, and those would climb to another address.
 */
export function storePathSegment(id: string): string {
  if (id === "" || id === "." || id === "..") throw new Error(`"${id}" is no id of a store`);
  return encodeURIComponent(id);
}
