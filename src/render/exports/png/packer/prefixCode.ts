/** The longest alphabet has 286 symbols. */
const MOST_SYMBOLS = 286;
const LONGEST_CODE = 15;

/** The symbols that come up, the rarest first. */
const used = new StaticArray<i32>(MOST_SYMBOLS);
/** The tree whose leaves are those symbols: first the leaves, then what joins two each. */
const weights = new StaticArray<u32>(2 * MOST_SYMBOLS);
const parents = new StaticArray<i32>(2 * MOST_SYMBOLS);
const depths = new StaticArray<i32>(2 * MOST_SYMBOLS);

/**
 * Finds how many bits each symbol's code takes, the less the more often it comes; none if it never
 * does. Codes that would be too long are shortened by evening out the counts.
 */
export function chooseLengths(
  counts: StaticArray<u32>,
  lengths: StaticArray<u8>,
  longest: i32,
): void {
  while (deepestOf(counts, lengths) > longest) {
    for (let symbol = 0; symbol < counts.length; symbol++) {
      if (counts[symbol] > 0) counts[symbol] = (counts[symbol] >> 1) | 1;
    }
  }
}

function deepestOf(counts: StaticArray<u32>, lengths: StaticArray<u8>): i32 {
  const leaves = sortUsed(counts);
  lengths.fill(0);
  if (leaves < 2) {
    // A code of no bits couldn't be told from the next one.
    if (leaves === 1) lengths[used[0]] = 1;
    return leaves;
  }
  for (let leaf = 0; leaf < leaves; leaf++) weights[leaf] = counts[used[leaf]];
  const root = 2 * leaves - 2;
  let leaf = 0;
  let joint = leaves;
  for (let next = leaves; next <= root; next++) {
    weights[next] = 0;
    for (let child = 0; child < 2; child++) {
      const isLeaf = leaf < leaves && (joint === next || weights[leaf] <= weights[joint]);
      const lightest = isLeaf ? leaf++ : joint++;
      parents[lightest] = next;
      weights[next] += weights[lightest];
    }
  }
  let deepest = 0;
  depths[root] = 0;
  for (let node = root - 1; node >= 0; node--) {
    depths[node] = depths[parents[node]] + 1;
    deepest = max(deepest, depths[node]);
    if (node < leaves) lengths[used[node]] = u8(depths[node]);
  }
  return deepest;
}

/** How many symbols come up. */
function sortUsed(counts: StaticArray<u32>): i32 {
  let length = 0;
  for (let symbol = 0; symbol < counts.length; symbol++) {
    if (counts[symbol] === 0) continue;
    let at = length++;
    for (; at > 0 && counts[used[at - 1]] > counts[symbol]; at--) used[at] = used[at - 1];
    used[at] = symbol;
  }
  return length;
}

const nextCodes = new StaticArray<u32>(LONGEST_CODE + 1);

/** The codes that go with the lengths, their first bit lowest. */
export function assignCodes(lengths: StaticArray<u8>, codes: StaticArray<u32>): void {
  let code: u32 = 0;
  for (let length = 1; length <= LONGEST_CODE; length++) {
    nextCodes[length] = code;
    for (let symbol = 0; symbol < lengths.length; symbol++) {
      if (lengths[symbol] === length) code++;
    }
    code <<= 1;
  }
  for (let symbol = 0; symbol < lengths.length; symbol++) {
    const length = lengths[symbol];
    if (length > 0) codes[symbol] = mirrored(nextCodes[length]++, length);
  }
}

function mirrored(code: u32, length: i32): u32 {
  let result: u32 = 0;
  for (let bit = 0; bit < length; bit++) result = (result << 1) | ((code >> bit) & 1);
  return result;
}
