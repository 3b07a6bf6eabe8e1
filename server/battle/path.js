/** How far two units are apart, from edge to edge. */
export const distance = (a, b) =>
  Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y)) - ((a.size ?? 0) >> 1) - ((b.size ?? 0) >> 1);

/** The next cell on the shortest way to a unit, found from there backwards, or null. `isFree` tells of one cell. */
export function nextCell({ x: fromX, y: fromY }, target, isFree) {
  const isTarget = (cell) => Math.max(Math.abs(cell.x - target.x), Math.abs(cell.y - target.y)) <= target.size >> 1;
  const seen = new Set([`${target.x}:${target.y}`]);
  for (let ring = [target]; ring.length > 0;) {
    const next = [];
    for (const { x, y } of ring)
      for (let i = 0; i < 9; i++) {
        const cell = { x: x + (i % 3) - 1, y: y + Math.floor(i / 3) - 1 };
        if (cell.x === fromX && cell.y === fromY) return { x, y };
        if (seen.has(`${cell.x}:${cell.y}`) || !(isFree(cell) || isTarget(cell))) continue;
        seen.add(`${cell.x}:${cell.y}`);
        next.push(cell);
      }
    ring = next;
  }
  return null;
}
