import { isWorn } from '../goods/equipment.js';
import { abilityOf, optionsOf } from '../goods/items.js';
import { guildGains } from '../guild/records.js';
import { badgeGain } from './badges.js';

/**
 * All that makes a character stronger than its job and level do, a function each: it returns a list of
 * [option type, value], the types being those of data/itemOptions.json. With a "%" behind the type it is a share of
 * all that comes together, and a third number says what that adds at least. What active skills and their talents do
 * stands in `GameData.skillAt`.
 */
const SOURCES = [wornAbilities, wornOptions, magicEnchants, setBonuses, wornBadge, passiveSkills, guildSkills];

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

function guildSkills(character, data) {
  return guildGains(character, data).map(([no, value]) => [optionType(no, data), value]);
}

function wornBadge(character, data) {
  const gain = badgeGain(character, data);
  return gain ? [[optionType(gain[0], data), gain[1]]] : [];
}

/** What passive skills raise. */
const PASSIVES = {
  pasHp: ['HP%'],
  pasMp: ['MP%'],
  pasRec: ['RECHP%', 'RECMP%'],
  pasAtt: ['ATT%'],
  pasPDef: ['PDEF%'],
  pasMDef: ['MDEF%'],
  pasStr: ['STR%'],
  pasWis: ['WIS%'],
  pasAgi: ['AGI%'],
  pasVit: ['VIT%'],
  pasAggroUp: ['THREAT'],
  pasAggroDown: ['CALM'],
  pasDecMpCost: ['SAVEDMANA'],
};

/** Each level adds one at least, however low the number is that it raises. */
function passiveSkills({ skills }, data) {
  const learned = Object.entries(skills).map(([no, level]) => data.skillAt(Number(no), level));
  return learned
    .filter((skill) => skill?.type === 'PASSIVE')
    .flatMap(({ lv, options: [{ key, value }] }) => PASSIVES[key.trim()].map((type) => [type, value, lv]));
}

/** Adds up all sources: `plus` tells what comes to a type, `share` what its shares of a sum are. */
function sumGains(character, data) {
  const gains = SOURCES.flatMap((source) => source(character, data));
  const add = (type, amountOf) =>
    gains.reduce((sum, [one, ...gain]) => (one === type ? sum + amountOf(...gain) : sum), 0);
  return {
    plus: (type) => add(type, (value) => value),
    share: (type, sum) => add(`${type}%`, (percent, least) => Math.max(least, Math.ceil((sum * percent) / 100))),
  };
}

/** The numbers of the character sheet; battles are fought with them. */
export function sheetStats(character, data) {
  const job = data.job(character.job);
  const grown = character.level - 1;
  const { plus, share } = sumGains(character, data);
  const total = (type, value) => {
    const sum = value + plus(type);
    return sum + share(type, sum);
  };
  const attribute = (type, value) => total(type, value + Math.floor((grown * value) / 20));

  const str = attribute('STR', job.j_str);
  const wis = attribute('WIS', job.j_wis);
  const agi = attribute('AGI', job.j_agi);
  const vit = attribute('VIT', job.j_vit);
  return {
    c_str: str,
    c_wis: wis,
    c_agi: agi,
    c_vit: vit,
    c_hp: total('HP', 100 + vit * 10 + grown * 18),
    c_mp: total('MP', 60 + wis * 6 + grown * 8),
    c_att: total('ATT', Math.max(str, wis, agi) + grown * 2),
    c_criPer: 5 + agi / 5 + plus('CRIPER'),
    c_criDmg: 150 + plus('CRIDMG'),
    c_pDef: total('PDEF', vit + grown * 2),
    c_mDef: total('MDEF', wis + grown * 2),
    c_avoid: agi / 5 + plus('AVOID'),
    c_attSpd: 100 + agi * 2 + plus('ATTSPD'),
    c_castSpd: 50 + wis * 2 + plus('CASTSPD'),
    c_moveSpd: 100 + agi + plus('MOVESPD'),
    c_recHp: total('RECHP', 1 + Math.floor(vit / 6)),
    c_recMp: total('RECMP', 1 + Math.floor(wis / 6)),
  };
}

/** The sheet under the names of the battle, and what only counts there. */
export function battleStats(character, data) {
  const sheet = sheetStats(character, data);
  const { plus } = sumGains(character, data);
  const names = ['hp', 'mp', 'att', 'criPer', 'criDmg', 'pDef', 'mDef', 'avoid', 'recHp', 'recMp'];
  return {
    ...Object.fromEntries(names.map((name) => [name, sheet[`c_${name}`]])),
    attSpeed: sheet.c_attSpd,
    attSpeedFactor: data.job(character.job).j_attSpdFactor,
    threat: 100 + plus('THREAT') - plus('CALM'),
    savedMana: plus('SAVEDMANA'),
  };
}
