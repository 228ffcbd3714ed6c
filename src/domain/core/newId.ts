/** A fresh id: a random UUID in upper case. */
export function newId(): string {
  return crypto.randomUUID().toUpperCase();
}
