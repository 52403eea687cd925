/** Codewords of a symbol, error correction codewords of a block, blocks, and where alignment patterns stand: by version. */
const versions: readonly (readonly [total: number, check: number, blocks: number, alignment: readonly number[]])[] = [
  [26, 10, 1, []],
  [44, 16, 1, [6, 18]],
  [70, 26, 1, [6, 22]],
  [100, 18, 2, [6, 26]],
  [134, 24, 2, [6, 30]],
  [172, 16, 4, [6, 34]],
  [196, 18, 4, [6, 22, 38]],
  [242, 22, 4, [6, 24, 42]],
  [292, 22, 5, [6, 26, 46]],
  [346, 26, 5, [6, 28, 50]],
  [404, 30, 5, [6, 30, 54]],
  [466, 22, 8, [6, 32, 58]],
  [532, 22, 9, [6, 34, 62]],
  [581, 24, 9, [6, 26, 46, 66]],
  [655, 24, 10, [6, 26, 48, 70]],
  [733, 28, 10, [6, 26, 50, 74]],
  [815, 28, 11, [6, 30, 54, 78]],
  [901, 26, 13, [6, 30, 56, 82]],
  [991, 26, 14, [6, 30, 58, 86]],
  [1085, 26, 16, [6, 34, 62, 90]],
];

/**
 * The QR code of a text as rows of dark and light modules, with medium error correction; nothing for a text of more
 * than 666 bytes. Its mask is always the chequered one, which every reader takes.
 */
export function qrCode(text: string): boolean[][] | undefined {
  // Capacity is counted in UTF-8 bytes, not characters: "é" takes two.
  const bytes = [...new TextEncoder().encode(text)];
  // Finds the smallest symbol that fits. 14 bytes need 14 * 8 + 12 = 124 bits and fit the first
  // row's (26 - 10) * 8 = 128; 15 bytes need 132 and move on to the second.
  const version = versions.findIndex(([total, check, blocks], index) => {
    const header = index < 9 ? 12 : 20;
    return bytes.length * 8 + header <= (total - check * blocks) * 8;
  });
  if (version < 0) return undefined;
  const [total, check, blocks, alignment] = versions[version];
  // `codewords` takes the index into the table, while `draw` takes the version, which is one
  // higher.
  return draw(version + 1, alignment, interleave(codewords(bytes, version, total - check * blocks), check, blocks));
}

/** The text with its mode and length before it, filled up to the capacity. */
function codewords(bytes: number[], version: number, capacity: number): number[] {
  // The length field has 8 bits up to version 9 and 16 from version 10. Together with the 4 bits
  // of the mode, this must match the `header` of 12 or 20 in `qrCode`, or a text could outgrow the
  // symbol chosen for it.
  const bits =
    bitsOf(4, 4) + bitsOf(bytes.length, version < 9 ? 8 : 16) + bytes.map((byte) => bitsOf(byte, 8)).join('');
  const closed = (bits + '0000').slice(0, capacity * 8);
  const whole = closed.padEnd(Math.ceil(closed.length / 8) * 8, '0');
  const words = whole.match(/.{8}/g)!.map((word) => parseInt(word, 2));
  // Unused capacity is filled with 0xec and 0x11 in turn, as the XOR with both switches from one
  // to the other.
  for (let pad = 0xec; words.length < capacity; pad ^= 0xec ^ 0x11) words.push(pad);
  return words;
}

function bitsOf(value: number, length: number): string {
  return value.toString(2).padStart(length, '0');
}

/** Splits the data into blocks, the longer ones last, and takes from them in turn, as from their check words. */
function interleave(data: number[], check: number, count: number): number[] {
  // For example, version 8 has 242 - 4 * 22 = 154 data words in 4 blocks: two of 38, then two of
  // 39.
  const short = Math.floor(data.length / count);
  const shortBlocks = count - (data.length % count);
  let start = 0;
  const blocks = Array.from({ length: count }, (_, index) => {
    const end = start + short + (index < shortBlocks ? 0 : 1);
    const block = data.slice(start, end);
    start = end;
    return block;
  });
  // Takes the first word of every list, then the second, and so on. A shorter list yields an empty
  // array at the end, which flattening removes; a word of 0 is kept.
  const inTurn = (lists: number[][]) =>
    Array.from({ length: Math.max(...lists.map(({ length }) => length)) }, (_, index) =>
      lists.flatMap((list) => list[index] ?? []),
    ).flat();
  return [...inTurn(blocks), ...inTurn(blocks.map((block) => remainder(block, check)))];
}

/** Multiplies in the field of 256 elements over x⁸ + x⁴ + x³ + x² + 1. */
function multiply(a: number, b: number): number {
  let product = 0;
  // Doubles the product for each bit of `b`, from the highest, and reduces it when it would exceed
  // 8 bits. Thus 128 times 2 is 256 ^ 0x11d = 29.
  for (let bit = 7; bit >= 0; bit--) product = (product << 1) ^ ((product >> 7) * 0x11d) ^ (((b >> bit) & 1) * a);
  return product;
}

/** The Reed-Solomon check words of a block. */
function remainder(block: number[], length: number): number[] {
  // Built from one factor per check word, with the roots 1, 2, 4 and so on, highest power first.
  // Two check words give [1, 3, 2].
  let generator = [1];
  for (let index = 0, root = 1; index < length; index++, root = multiply(root, 2))
    generator = [...generator, 0].map((value, place) => value ^ multiply(generator[place - 1] ?? 0, root));
  const words = [...block, ...Array<number>(length).fill(0)];
  for (let index = 0; index < block.length; index++) {
    // Read before the loop, since the generator's leading 1 turns this very word into 0. What
    // remains behind the block after the long division are the check words.
    const factor = words[index];
    generator.forEach((value, place) => (words[index + place] ^= multiply(value, factor)));
  }
  return words.slice(block.length);
}

/**
 * Places the fixed patterns first and the data last. A module that is still undefined is free for
 * data, so everything reserved must be set before the final loop.
 */
function draw(version: number, alignment: readonly number[], words: number[]): boolean[][] {
  const size = version * 4 + 17;
  const modules: boolean[][] = Array.from({ length: size }, () => Array(size));
  // Draws concentric squares around a centre. The bounds matter at the corners, where the light
  // margin of a finder pattern reaches beyond the grid.
  const ring = (row: number, column: number, reach: number, isDark: (distance: number) => boolean) => {
    for (let y = -reach; y <= reach; y++)
      for (let x = -reach; x <= reach; x++)
        if (modules[row + y] && column + x >= 0 && column + x < size)
          modules[row + y][column + x] = isDark(Math.max(Math.abs(x), Math.abs(y)));
  };

  for (let place = 0; place < size; place++) modules[6][place] = modules[place][6] = place % 2 === 0;
  for (const [row, column] of [
    [3, 3],
    [3, size - 4],
    [size - 4, 3],
  ])
    ring(row, column, 4, (distance) => distance !== 2 && distance !== 4);
  // Alignment patterns stand at all crossings of these positions, except the three taken by finder
  // patterns.
  const last = alignment.at(-1);
  for (const row of alignment)
    for (const column of alignment)
      if (!(row === 6 && column === 6) && !(row === 6 && column === last) && !(row === last && column === 6))
        ring(row, column, 2, (distance) => distance !== 1);

  // Medium correction and the chequered mask.
  const format = 0b101010000010010;
  const bit = (value: number, place: number) => ((value >> place) & 1) === 1;
  for (let place = 0; place < 15; place++) {
    // Both copies of the format bits skip row or column 6, which holds the timing pattern.
    const along = place < 6 ? place : place < 8 ? place + 1 : size - 15 + place;
    modules[along][8] = bit(format, place);
    const across = place < 8 ? size - 1 - place : place === 8 ? 7 : 14 - place;
    modules[8][across] = bit(format, place);
  }
  modules[size - 8][8] = true;

  // From version 7 on, the symbol states its version in two mirrored areas, with 12 check bits:
  // version 7 gives 0x07c94.
  if (version >= 7) {
    let check = version;
    for (let place = 0; place < 12; place++) check = (check << 1) ^ ((check >> 11) * 0x1f25);
    const value = (version << 12) | check;
    for (let place = 0; place < 18; place++) {
      const [near, far] = [Math.floor(place / 3), size - 11 + (place % 3)];
      modules[near][far] = modules[far][near] = bit(value, place);
    }
  }

  const bits = words.map((word) => bitsOf(word, 8)).join('');
  let next = 0;
  for (let right = size - 1; right >= 1; right -= 2) {
    // Column 6 belongs to the timing pattern, so the pairs to its left shift by one: 8 and 7, then
    // 5 and 4.
    if (right === 6) right = 5;
    for (let step = 0; step < size; step++)
      for (const column of [right, right - 1]) {
        // Pairs are filled upwards and downwards in turn, starting upwards at the right edge.
        const row = ((right + 1) & 2) === 0 ? size - 1 - step : step;
        if (modules[row][column] !== undefined) continue;
        // The mask inverts modules whose row and column add up to an even number. Once the bits
        // run out, the remaining modules count as 0 and are masked too.
        modules[row][column] = (bits[next++] === '1') !== ((row + column) % 2 === 0);
      }
  }
  return modules;
}
