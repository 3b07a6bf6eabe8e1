import { HEIGHT, readMap, WIDTH } from '../maps.js';

const key = (x, y) => `${x}:${y}`;

/** A unit of size s covers the square of cells within s / 2 of its own. */
function footprint({ x, y, size }) {
  const half = size >> 1;
  const cells = [];
  for (let dx = -half; dx <= half; dx++) for (let dy = -half; dy <= half; dy++) cells.push({ x: x + dx, y: y + dy });
  return cells;
}

/** The cells of a battlefield: which are blocked for ever, and on which somebody stands. */
export class Ground {
  #blocked;
  #units = new Map();

  constructor(imgNo, savedMaps) {
    const { blocked, places } = readMap(imgNo, savedMaps);
    this.places = places;
    this.#blocked = new Set(blocked);
  }

  isOpen({ x, y }) {
    return x >= 0 && x < WIDTH && y >= 0 && y < HEIGHT && !this.#blocked.has(key(x, y));
  }

  isFree(cell) {
    return this.isOpen(cell) && !this.#units.has(key(cell.x, cell.y));
  }

  /** All that cannot be entered now, as the client reads it. */
  blockArea() {
    return [...this.#blocked, ...this.#units.keys()];
  }

  /**
   * Moves a unit to a cell, or off the field without one. The result is what clients must free and block: only
   * foes stand in the way. A character's next step would be blocked by itself where it is shown a little later.
   */
  place(unit, cell) {
    const left = this.#count(unit, -1);
    if (!cell) return { oldPoints: left, newPoints: [] };
    Object.assign(unit, { x: cell.x, y: cell.y });
    const entered = this.#count(unit, 1);
    return { oldPoints: left.filter((point) => !this.#units.has(key(point.x, point.y))), newPoints: entered };
  }

  #count(unit, change) {
    if (!unit.isFoe || (change < 0 && !unit.stands)) return [];
    unit.stands = change > 0;
    return footprint(unit).filter((cell) => {
      if (!this.isOpen(cell)) return false;
      const name = key(cell.x, cell.y);
      const count = (this.#units.get(name) ?? 0) + change;
      if (count > 0) this.#units.set(name, count);
      else this.#units.delete(name);
      return count === (change > 0 ? 1 : 0);
    });
  }
}
