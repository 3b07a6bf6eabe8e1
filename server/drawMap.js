/** The size of a drawing in data/maps. */
const LINES = 59;
const COLUMNS = 88;
/** So much of its edge is always blocked: nobody may leave the picture. */
const EDGE = 3;

/** What may lie on the ground, by its sign: a terrain's number, or -1 for one of the springs. */
export const TERRAINS = {
  t: -1,
  p: 22,
  ...Object.fromEntries([...'efghijklmn'].map((sign, i) => [sign, i + 1])),
};

/** Around a monster point stands a pack, on the first cells from here that can be reached. */
const PACK_SIZE = 3;
const PACK = [
  { x: 4, y: 0 },
  { x: 0, y: 4 },
  { x: -4, y: 0 },
  { x: 0, y: -4 },
];

/** Where the cell is drawn. */
export const placeOf = ({ x, y }) => ({ line: 124 - x - y, column: x - y + 17 });

/**
 * Draws what the game's map editor has saved as data/maps has it. Paths and water of an earlier drawing stay where
 * they can. Throws an error that lists the faults of a map that nobody could fight on.
 */
export function drawMap({ characterIndex, monsterIndex, bossIndex, blockArea, terrainObject }, earlier = '') {
  const drawing = new Drawing(earlier);
  blockArea?.forEach((index) => drawing.block(index));
  for (let i = 0; i < 5; i++) drawing.put(`${i + 1}`, `C${i + 1}`, characterIndex?.[i]);
  drawing.put('B', 'Boss', bossIndex);
  ['a', 'b'].forEach((sign, i) => drawing.put(sign, `M${i + 1}`, monsterIndex?.[i]));
  for (const { tNo, index } of terrainObject ?? []) {
    const sign = Object.keys(TERRAINS).find((one) => TERRAINS[one] === tNo);
    if (sign) drawing.put(sign, `T${tNo}`, index);
    else drawing.faults.push(`there is no terrain ${tNo}`);
  }
  drawing.findUnreached('1');
  if (drawing.faults.length > 0) throw new Error(`nobody can fight on this map: ${drawing.faults.join(', ')}`);
  ['a', 'b'].forEach((sign, i) => drawing.addPack(sign, monsterIndex[i]));
  return drawing.toString();
}

class Drawing {
  faults = [];
  #earlier;
  #signs;
  #marks = []; // {sign, name, line, column}
  #reached = new Set();

  constructor(earlier) {
    this.#earlier = earlier.split('\n');
    this.#signs = Array.from({ length: LINES }, (_, line) =>
      Array.from({ length: COLUMNS }, (_, column) => this.#groundAt(line, column)),
    );
  }

  #groundAt(line, column) {
    if ((line + column) % 2 === 0) return ' ';
    const isInside = Math.min(line, LINES - 1 - line, column, COLUMNS - 1 - column) >= EDGE;
    return isInside ? this.#keep(':', line, column) ?? '.' : this.#keep('~', line, column) ?? '#';
  }

  #keep(sign, line, column) {
    return this.#earlier[line]?.[column] === sign ? sign : undefined;
  }

  #isFree({ line, column }) {
    return '.:'.includes(this.#signs[line]?.[column] ?? '#');
  }

  block(index) {
    const { line, column } = placeOf(readIndex(index));
    if (this.#signs[line]?.[column]) this.#signs[line][column] = this.#keep('~', line, column) ?? '#';
  }

  put(sign, name, index) {
    const place = placeOf(readIndex(index));
    if (this.#isFree(place)) {
      this.#signs[place.line][place.column] = sign;
      this.#marks.push({ ...place, sign, name });
    } else {
      this.faults.push(`${name} ${index ?? ''} is not on a free cell of its own`);
    }
  }

  /** Notes as a fault what no walk by side steps from that sign reaches. */
  findUnreached(start) {
    this.#reached = new Set(this.#marks.filter(({ sign }) => sign === start).map(keyOf));
    for (const key of this.#reached) {
      const [line, column] = key.split(':').map(Number);
      for (const next of [-1, 1].flatMap((down) => [-1, 1].map((right) => [line + down, column + right])))
        if (!'#~'.includes(this.#signs[next[0]][next[1]])) this.#reached.add(next.join(':'));
    }
    for (const mark of this.#marks)
      if (!this.#reached.has(keyOf(mark))) this.faults.push(`there is no way to ${mark.name}`);
  }

  addPack(sign, index) {
    const { x, y } = readIndex(index);
    PACK.map((step) => placeOf({ x: x + step.x, y: y + step.y }))
      .filter((place) => this.#isFree(place) && this.#reached.has(keyOf(place)))
      .slice(0, PACK_SIZE - 1)
      .forEach(({ line, column }) => (this.#signs[line][column] = sign));
  }

  toString() {
    return this.#signs.map((line) => `${line.join('').trimEnd()}\n`).join('');
  }
}

const keyOf = ({ line, column }) => `${line}:${column}`;

/** The cell "x:y"; one that is drawn nowhere for any other text. */
function readIndex(index) {
  const [x, y] = /^\d+:\d+$/.test(index) ? index.split(':').map(Number) : [-1, -1];
  return { x, y };
}
