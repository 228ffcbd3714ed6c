/** Fields whose text reaches the project a moment after it was typed. */
const fields = new Set<() => void>();

export function addField(handOver: () => void): () => void {
  fields.add(handOver);
  return () => fields.delete(handOver);
}

export function handOverTypedTexts(): void {
  for (const handOver of fields) handOver();
}
