/** The entry's value, which the map no longer holds: for what is waited for, and comes once. */
export function takeOut<Key, Value>(map: Map<Key, Value>, key: Key): Value | undefined {
  const value = map.get(key);
  map.delete(key);
  return value;
}
