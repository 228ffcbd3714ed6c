/** Fields whose text reaches the project a moment after it was typed. Each tells whether it had one. */
const fields = new Set<() => boolean>();

export function addField(handOver: () => boolean): () => void {
  fields.add(handOver);
  return () => fields.delete(handOver);
}

/** True when a field had a text that the project lacked. */
export function handOverTypedTexts(): boolean {
  return [...fields].filter((handOver) => handOver()).length > 0;
}
