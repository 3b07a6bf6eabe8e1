import { isWorn } from './goods/equipment.js';
import { abilityOf, optionsOf } from './items.js';

/**
 * All that makes a character stronger than its job and level do, a function each: it returns a list of
 * [option type, value], the types being those of data/itemOptions.json.
 */
const SOURCES = [wornAbilities, wornOptions, magicEnchants, setBonuses];

const optionType = (no, data) => data.itemOptions[no - 1].o_type;
const wornItems = (character) => character.items.filter(isWorn);

/** What an item's base ability raises, as the item's own page calls it. A rune's is a time and raises nothing. */
const ABILITIES = { HAND: 'ATT', NECK: 'MDEF', FINGER: 'MDEF', RUNE: null };

function wornAbilities(character, data) {
  return wornItems(character).map((item) => {
    const kind = data.item(item.no);
    return [kind.i_part in ABILITIES ? ABILITIES[kind.i_part] : 'PDEF', abilityOf(item, kind).full];
  });
}

function wornOptions(character, data) {
  const options = wornItems(character).flatMap((item) => optionsOf(item, data.item(item.no), data));
  return options.filter(([no]) => no > 0).map(([no, value]) => [optionType(no, data), value]);
}

function magicEnchants(character, data) {
  const magic = wornItems(character).flatMap(
    (item) => data.magicEnchants.find(({ me_no }) => me_no === item.magic) ?? [],
  );
  return magic.flatMap(({ gains }) => gains.map(([no, value]) => [optionType(no, data), value]));
}

function setBonuses(character, data) {
  const worn = new Set(wornItems(character).map(({ no }) => no));
  return data.itemSets.flatMap(({ items, bonuses }) => {
    const pieces = items.filter((no) => worn.has(no)).length;
    return bonuses
      .filter((bonus) => bonus.pieces <= pieces)
      .map(({ gain: [no, value] }) => [optionType(no, data), value]);
  });
}

/** The numbers of the character sheet. */
export function sheetStats(character, data) {
  const job = data.jobs.find((one) => one.j_no === character.job);
  const grown = character.level - 1;
  const gains = {};
  for (const [type, value] of SOURCES.flatMap((source) => source(character, data)))
    gains[type] = (gains[type] ?? 0) + value;
  const plus = (type) => gains[type] ?? 0;
  const attribute = (type, value) => value + Math.floor((grown * value) / 20) + plus(type);

  const str = attribute('STR', job.j_str);
  const wis = attribute('WIS', job.j_wis);
  const agi = attribute('AGI', job.j_agi);
  const vit = attribute('VIT', job.j_vit);
  return {
    c_str: str,
    c_wis: wis,
    c_agi: agi,
    c_vit: vit,
    c_hp: 100 + vit * 10 + grown * 18 + plus('HP'),
    c_mp: 60 + wis * 6 + grown * 8 + plus('MP'),
    c_att: Math.max(str, wis, agi) + grown * 2 + plus('ATT'),
    c_criPer: 5 + agi / 5 + plus('CRIPER'),
    c_criDmg: 150 + plus('CRIDMG'),
    c_pDef: vit + grown * 2 + plus('PDEF'),
    c_mDef: wis + grown * 2 + plus('MDEF'),
    c_avoid: agi / 5 + plus('AVOID'),
    c_attSpd: 100 + agi * 2 + plus('ATTSPD'),
    c_castSpd: 50 + wis * 2 + plus('CASTSPD'),
    c_moveSpd: 100 + agi + plus('MOVESPD'),
    c_recHp: 1 + Math.floor(vit / 6) + plus('RECHP'),
    c_recMp: 1 + Math.floor(wis / 6) + plus('RECMP'),
  };
}

/** What passive skills raise, in percent. */
const PASSIVES = {
  pasHp: ['hp'],
  pasMp: ['mp'],
  pasRec: ['recHp', 'recMp'],
  pasAtt: ['att'],
  pasPDef: ['pDef'],
  pasMDef: ['mDef'],
  pasStr: ['att', 'pDef'],
  pasWis: ['att', 'mp', 'mDef'],
  pasAgi: ['att', 'attSpeed'],
  pasVit: ['hp', 'pDef'],
  pasAggroUp: ['threat'],
};

/** The numbers that a battle is fought with: the sheet's, and what passive skills make of them. */
export function battleStats(character, data) {
  const sheet = sheetStats(character, data);
  const names = ['hp', 'mp', 'att', 'criPer', 'criDmg', 'pDef', 'mDef', 'avoid', 'recHp', 'recMp'];
  const stats = {
    ...Object.fromEntries(names.map((name) => [name, sheet[`c_${name}`]])),
    attSpeed: sheet.c_attSpd,
    attSpeedFactor: data.jobs.find((one) => one.j_no === character.job).j_attSpdFactor,
    threat: 100,
    savedMana: 0,
  };
  for (const [no, level] of Object.entries(character.skills)) {
    const skill = data.skillAt(Number(no), level);
    if (skill?.type === 'PASSIVE') applyPassive(stats, skill.options[0]);
  }
  return stats;
}

function applyPassive(stats, { key, value }) {
  if (key === 'pasDecMpCost') stats.savedMana = value;
  else if (key === 'pasAggroDown') stats.threat -= value;
  else for (const name of PASSIVES[key.trim()] ?? []) stats[name] = Math.round(stats[name] * (1 + value / 100));
}
