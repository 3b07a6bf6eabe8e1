import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';

import { weekNumber } from './calendar.js';
import { withTalent } from './characterInfo/talents.js';

const readFile = (name) => JSON.parse(readFileSync(new URL(`data/${name}.json`, import.meta.url), 'utf8'));

/** The same with each `{"kr": ..., "en": ...}` in it replaced by the language's own. */
function inLanguage(value, language) {
  if (value === null || typeof value !== 'object') return value;
  if (Array.isArray(value)) return value.map((entry) => inLanguage(entry, language));
  if ('kr' in value) return value[language];
  return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, inLanguage(member, language)]));
}

/** Each `{"kr": ..., "en": ...}` in it. */
function listPairs(value) {
  if (value === null || typeof value !== 'object') return [];
  return 'kr' in value ? [value] : Object.values(value).flatMap(listPairs);
}

/** The client reads some members as JSON inside a text, and number lists as "|1|2|". */
const JSON_TEXTS = [
  'reqLv',
  'skill_effectData',
  't_effectData',
  'm_pattern',
  's_subTabList',
  's_costList',
  's_descList',
  'i_desc',
];
const NUMBER_LISTS = ['d_monsters', 'i_orgAbil', 'i_optAbil', 'i_optValue'];

export function numberList(numbers) {
  return `|${numbers.map((number) => `${number}|`).join('')}`;
}

export function forClient(record) {
  const result = { ...record };
  for (const key of JSON_TEXTS) if (key in result) result[key] = JSON.stringify(result[key]);
  for (const key of NUMBER_LISTS) if (key in result) result[key] = numberList(result[key]);
  return result;
}

/** What a skill does at a level; [first, step] grows by `step` with every level. */
function levelEntry({ levels }, lv) {
  const at = (value) => (Array.isArray(value) ? Number((value[0] + value[1] * (lv - 1)).toFixed(2)) : value);
  const atLevel = (members) => Object.fromEntries(Object.entries(members).map(([key, value]) => [key, at(value)]));
  return { lv, ...atLevel({ ...levels, options: undefined }), options: levels.options.map(atLevel) };
}

function skillForClient({ levels, ...skill }) {
  const table = Array.from({ length: skill.skill_maxLevel }, (_, i) => levelEntry({ levels }, i + 1));
  return { skill_effectData: {}, ...skill, skill_descList: JSON.stringify(table) };
}

/** The client finds an effect or a terrain only when the list is as long as its number, which is the member `key`. */
function fillGaps(records, key, nothing = {}) {
  const last = Math.max(...records.map((record) => record[key]));
  const byNumber = new Map(records.map((record) => [record[key], record]));
  return Array.from({ length: last }, (_, i) => byNumber.get(i + 1) ?? { [key]: i + 1, ...nothing });
}

/** The game's reference data in one language: what the files in data/ hold, and the document that clients load. */
export class GameData {
  #itemsByNo;
  #inventedWords;

  constructor(language, store) {
    const read = (name) => inLanguage(readFile(name), language);
    this.language = language;
    this.store = store;
    this.jobs = read('jobs');
    this.skills = read('skills');
    this.talents = read('talents');
    this.badges = read('badges');
    this.items = read('items');
    this.#itemsByNo = new Map(this.items.map((item) => [item.i_no, item]));
    this.jobSkins = read('jobSkins').map((skin) => this.#withBonusItem(skin));
    this.itemSets = read('itemSets');
    this.boxes = read('boxes');
    this.gambles = read('gambles');
    this.devilDeals = read('devilDeals');
    this.itemOptions = read('itemOptions');
    this.magicEnchants = read('magicEnchants');
    this.dungeons = read('dungeons');
    this.monsters = read('monsters');
    this.terrains = read('terrains');
    this.frings = read('frings');
    this.structures = read('structures');
    this.notices = read('notices');
    this.events = read('events');
    this.rankRewards = read('rankRewards');
    this.guildSkills = read('guildSkills');
    this.emblemParts = read('emblemParts');
    this.inventedGuilds = read('guilds');
    this.#inventedWords = new Map(
      listPairs(readFile('guilds')).flatMap((pair) => Object.values(pair).map((words) => [words, pair[language]])),
    );
    this.quests = read('quests');
    this.achievements = read('achievements');
    this.bingoRewards = read('bingoRewards');
    this.cashProducts = read('cashProducts');
    this.packages = read('packages');
    this.partnerGames = read('partnerGames');
    const experience = read('experience');
    this.characterExpList = experience.character;
    this.fringExpLists = [1, 2, 3, 4, 5].map((grade) => experience[`fring${grade}`]);
    this.gameConfig = read('gameConfig');
    this.lists = {
      characterExpList: experience.character,
      guildExpList: experience.guild,
      jobSkinList: this.jobSkins,
      jobList: this.jobs,
      skillList: this.skills.map(skillForClient).map(forClient),
      attributeList: this.talents.map(({ changes, extra, ...talent }) => talent),
      guildSkillList: this.guildSkills.map(({ bonus, gains, ...skill }) => skill),
      magicEnchantList: this.magicEnchants.map(({ gains, ...enchant }) => enchant),
      optAbilList: this.itemOptions,
      channelInfo: read('channels'),
      chapterList: read('chapters').map(forClient),
      dungeonList: this.dungeons.map(forClient),
      monsterSimpleList: this.monsters.map(forClient),
      effectList: fillGaps(read('effects'), 'effect_no'),
      terrainList: fillGaps(this.terrains, 't_no', { t_effectData: {} }).map(forClient),
      hotTime: read('hotTimes'),
      ...Object.fromEntries(this.fringExpLists.map((list, i) => [`fring${i + 1}List`, list])),
    };
  }

  /** What the invented people and guilds are called and say, from either language into this one. */
  translate(words) {
    return this.#inventedWords.get(words) ?? words;
  }

  /** Of a character or a guild; only invented ones have a name in each language. */
  nameOf({ isInvented, name }) {
    return isInvented ? this.translate(name) : name;
  }

  /** Whether a player means that character or guild; each is found by its name in either language. */
  isCalled(one, name) {
    const wanted = one.isInvented ? this.translate(name) : name;
    return this.nameOf(one).toLowerCase() === wanted.toLowerCase();
  }

  dungeon(no) {
    return this.dungeons.find((dungeon) => dungeon.d_no === no);
  }

  job(no) {
    return this.jobs.find((job) => job.j_no === no);
  }

  item(no) {
    return this.#itemsByNo.get(no);
  }

  /** The equipment that a job can wear. */
  gearFor(job) {
    return this.items.filter(({ i_type, i_useJob }) => i_type === 'EQUIP' && [0, job].includes(i_useJob));
  }

  monster(no) {
    return this.monsters.find((monster) => monster.m_no === no);
  }

  /** What a skill costs and does at a level, with the talent that was chosen for it, if any. */
  skillAt(no, level, talentNo) {
    const skill = this.skills.find((one) => one.skill_no === no);
    if (!skill) return undefined;
    const entry = levelEntry(skill, level);
    const talent = this.talents.find((one) => one.att_no === talentNo);
    const numbers = talent ? withTalent(entry, talent) : entry;
    return { no, type: skill.skill_type, targetType: skill.skill_targetType, ...numbers };
  }

  #withBonusItem(skin) {
    return skin.bonusItem ? { ...skin, bonusItemInfo: forClient(this.item(skin.bonusItem)) } : skin;
  }

  /** The challenge dungeon stays for a week, so that its clears can be compared. */
  challengeOf(week) {
    const normal = this.lists.dungeonList.filter((one) => one.d_difficulty === 'NORMAL' && one.d_isEnable);
    return normal[week % normal.length];
  }

  todayChallenge(now) {
    return { ...this.challengeOf(weekNumber(now)), reward: this.events.challenge.reward };
  }

  /** The message key stays out of it: a cached document must not bring back an old one. */
  document(address, now = Date.now()) {
    const gameConfig = { ...this.gameConfig, todayChallenge: this.todayChallenge(now) };
    return { result: 1, CDNInfo: address, ...this.lists, gameConfig };
  }

  /**
   * Rises whenever the document changes, also after the state was lost: it is the time of the change.
   * No two languages share one.
   */
  version(address) {
    const hash = createHash('sha1')
      .update(JSON.stringify(this.document(address)))
      .digest('hex');
    const documents = (this.store.data.documents ??= {});
    const known = documents[this.language];
    if (known?.hash === hash) return known.version;
    const newest = Math.max(0, ...Object.values(documents).map((one) => one.version));
    const version = Math.max(Math.floor(Date.now() / 1000), newest + 1);
    documents[this.language] = { hash, version };
    return version;
  }
}
