import { addTexts, Refusal } from '../refusal.js';

addTexts({
  lockedPart: { kr: '아직 구매하지 않은 문장 조각이에요.', en: 'The guild does not own this emblem part yet.' },
});

/** The kinds of parts, in the order of their numbers, and which member of an emblem holds them. */
const PARTS = { SHAPE: 'shape', FRAME: 'frame', PATTERN: 'pattern', SIGIL: 'sigil', SPECIAL: 'special' };
const COLORS = { FRAME_COLOR: 'fColor', PATTERN_COLOR: 'pColor', SIGIL_COLOR: 'sColor' };
const KIND_STEP = 100;

/** All parts that there are; "g_no" is the guild's when it owns the part. */
export function emblemItems(guild, { emblemParts }) {
  const parts = Object.keys(PARTS).flatMap((type, kind) =>
    emblemParts[type].prices.map((price, i) => ({ no: (kind + 1) * KIND_STEP + i + 1, type, code: i + 1, price })),
  );
  const colors = Object.keys(COLORS).flatMap((type, kind) =>
    emblemParts[type].map((rgb, i) => ({ no: (kind + 6) * KIND_STEP + i + 1, type, code: i + 1, price: 0, rgb })),
  );
  return [...parts, ...colors].map((item) => ({ ...item, g_no: guild?.parts.includes(item.no) ? guild.no : 0 }));
}

export function colorOf(type, code, { emblemParts }) {
  const [r, g, b] = emblemParts[type][code - 1].split('|').map(Number);
  return { code, r, g, b };
}

/** The emblem that a client has chosen: only of parts that are free or the guild's own, and in colours that exist. */
export function readEmblem(text, guild, data) {
  let chosen;
  try {
    chosen = JSON.parse(text);
  } catch {
    throw new Refusal('badRequest');
  }
  const items = emblemItems(guild, data);
  const isOpen = (type, code) =>
    items.some((item) => item.type === type && item.code === code && (item.price === 0 || item.g_no > 0));
  const emblem = {};
  for (const [type, key] of Object.entries(PARTS)) {
    emblem[key] = chosen?.[key];
    const isPlain = type === 'SPECIAL' && [0, -1].includes(emblem[key]);
    if (!isPlain && !isOpen(type, emblem[key])) throw new Refusal('lockedPart');
  }
  for (const [type, key] of Object.entries(COLORS)) {
    const code = chosen[key]?.code;
    if (!isOpen(type, code)) throw new Refusal('badRequest');
    emblem[key] = colorOf(type, code, data);
  }
  return emblem;
}
