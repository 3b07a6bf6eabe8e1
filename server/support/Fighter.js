import { distance, nextCell } from '../battle/path.js';
import { attackSeconds } from '../battle/rules.js';

const TICK = 0.25;
const STEP = 0.34; // seconds for one cell

/**
 * Fights a battle as the client does, in simple ways: walks to the nearest monster, strikes, casts, drinks, and
 * moves the monsters while its character owns the room. `request` and `report` send, `receive` takes what comes;
 * `tick` is a quarter of a second.
 */
export class Fighter {
  units = new Map();
  time = 0;
  attacks = []; // swings that will land on the owner's client

  constructor({ userNo, report, request, jobs, skills }) {
    Object.assign(this, { userNo, report, request, jobs, skills });
  }

  /** One part of the battle's detail. */
  read({ roomNo, d_no, mapData, userData = {}, monsterData = {} }) {
    this.roomNo ??= roomNo;
    this.dungeonNo ??= d_no;
    if (mapData) this.blocked = new Set(mapData.blockArea);
    for (const [slot, record] of Object.entries(userData)) {
      const job = this.jobs.find((one) => one.j_no === record.j_no);
      const stats = { attSpeed: record.c_attSpd, attSpeedFactor: job.j_attSpdFactor };
      const unit = { ...record, type: 'C', no: record.slotNo, size: 0, range: job.j_attRange, stats };
      this.#add(slot < 5 ? unit : { ...unit, isFoe: true, patterns: JSON.parse(record.m_pattern) });
      if (record.userNo === this.userNo) this.me = this.units.get(`C${record.slotNo}`);
    }
    for (const record of Object.values(monsterData)) {
      const stats = { attSpeed: record.m_attSpeed, attSpeedFactor: 3 };
      const { patterns, range } = { patterns: JSON.parse(record.m_pattern), range: record.m_attRange };
      this.#add({ ...record, isFoe: true, type: 'M', no: record.m_no, size: record.m_size, range, stats, patterns });
    }
  }

  #add(unit) {
    this.units.set(`${unit.type}${unit.no}`, { ...unit, isDead: unit.hp < 1, busyUntil: 0, castAt: 0 });
  }

  get foes() {
    return [...this.units.values()].filter((unit) => unit.isFoe && !unit.isDead);
  }

  get party() {
    return [...this.units.values()].filter((unit) => !unit.isFoe && !unit.isDead);
  }

  /** What the battle's receiver does with the items that matter here. */
  receive({ mq = [] }) {
    for (const item of mq) {
      const unit = this.units.get(`${item.unitType}${item.no}`);
      const hits = Array.isArray(item.recUnitList) ? item.recUnitList : [];
      const recUnit = (entry) => this.units.get(`${entry.recUnitType}${entry.recNo}`);
      if (item.type === '1' || item.type === '36')
        Object.assign(unit, { x: item.targetX ?? item.x, y: item.targetY ?? item.y });
      if (item.type === '2') {
        for (const { x, y } of item.updateData.oldPoints) this.blocked.delete(`${x}:${y}`);
        for (const { x, y } of item.updateData.newPoints) this.blocked.add(`${x}:${y}`);
      }
      if (item.type === '3') Object.assign(unit, { isDead: true, hp: 0 });
      if (item.type === '4' && unit) this.attacks.push({ unit, hits, at: this.time + 0.4 });
      if (item.type === '12' && item.skillType === 'startSkill') this.#land(unit, item);
      if (['22', '24'].includes(item.type))
        for (const entry of hits) {
          const changed = recUnit(entry);
          changed.hp = entry.beforeHp + entry.valueList.reduce((sum, part) => sum + part.value, 0);
        }
      if (item.type === '23') for (const entry of hits) recUnit(entry).mp = entry.beforeMp + entry.value;
      if (item.type === '24') Object.assign(unit, { isDead: false, x: item.x, y: item.y, count: 0 });
      if (item.type === '25') Object.assign(unit, { count: item.count, countAt: this.time + 1 });
      if (item.type === '37')
        for (const one of this.units.values()) if (one.type === 'C') one.owner = one.no === item.slotNo ? 1 : 0;
      if (item.type === '9') unit.itemList.find((one) => one.i_slotNo === item.itemSlotNo).i_cnt = item.count;
    }
  }

  tick() {
    this.time += TICK;
    const isSecond = this.time % 1 === 0;
    if (isSecond) this.request('battleCommon', 'rud', { roomNo: this.roomNo, slotNo: this.me.no });
    if (this.me.owner) this.#runMonsters(isSecond);
    if (this.me.isDead) return;
    this.#drink();
    const [target] = this.foes.sort((a, b) => distance(a, this.me) - distance(b, this.me));
    if (target && this.time >= this.me.busyUntil) this.#act(this.me, target);
  }

  #runMonsters(isSecond) {
    for (const attack of this.attacks.filter((one) => one.at <= this.time)) {
      const { unit, hits } = attack;
      this.report('4', 1, { ...this.#name(unit), ...NO_SWING, recUnitList: hits, syncDataList: [] });
    }
    this.attacks = this.attacks.filter((one) => one.at > this.time);
    for (const monster of this.foes) {
      const [target] = this.party.sort((a, b) => distance(a, monster) - distance(b, monster));
      const isSeen = target && Math.hypot(target.x - monster.x, target.y - monster.y) * 10 <= monster.m_sight;
      if (isSeen && this.time >= monster.busyUntil) this.#act(monster, target);
    }
    for (const hero of this.units.values())
      if (hero.isDead && hero.count > 0 && this.time >= hero.countAt) {
        hero.countAt = this.time + 1;
        this.report('6', 1, { ...this.#name(hero), startX: 0, startY: 0 });
      }
    if (!isSecond) return;
    const recUnitList = [...this.party, ...this.foes].map((unit) => ({ recUnitType: unit.type, recNo: unit.no }));
    this.report('7', 1, { recUnitList });
    this.report('39', 0, { ct: this.time * 1000 });
  }

  #name(unit) {
    return { unitType: unit.type, no: unit.no };
  }

  /** A skill when there is one, else a blow, else a step closer. */
  #act(unit, target) {
    const skill = this.#readySkill(unit);
    const aim = skill?.skill_targetType === 'TEAM' ? this.#mostHurt() : target;
    if (skill && aim && distance(unit, aim) <= Math.max(skill.now.range, skill.now.options[0].blastRange ?? 0)) {
      const casting = { ...this.#name(unit), skillNo: skill.skill_no, ...this.#aim(aim), ...NO_LISTS };
      this.report('12', 0, { ...casting, skillType: 'casting' });
      Object.assign(unit, {
        busyUntil: this.time + skill.now.castTime + 0.8,
        castAt: this.time + skill.now.coolTime + 1,
      });
      if (this.me.owner) this.report('12', 1, { ...casting, skillType: 'startSkill' });
    } else if (distance(unit, target) <= unit.range) {
      const hits = [{ recUnitType: target.type, recNo: target.no }];
      const seconds = attackSeconds(unit.stats);
      this.report('4', 0, { ...this.#name(unit), ...NO_SWING, recUnitList: hits, syncDataList: [] });
      this.attacks.push({ unit, hits, at: this.time + seconds / 2 });
      if (unit.j_no === 6) this.attacks.push({ unit, hits, at: this.time + seconds / 2 });
      unit.busyUntil = this.time + seconds;
    } else if (unit.m_roam !== 0) {
      this.#step(unit, target);
    }
  }

  #mostHurt() {
    return this.party.find((hero) => hero.hp < hero.maxHp * 0.6);
  }

  #aim(unit) {
    return { targetUnitType: unit.type, targetNo: unit.no, targetX: unit.x, targetY: unit.y };
  }

  #readySkill(unit) {
    if (this.time < unit.castAt || (unit.isFoe && this.time < 8)) return null;
    const numbers = unit.patterns?.skillList ?? this.#learned();
    const skill = this.skills.find((one) => numbers.includes(`|${one.skill_no}|`));
    if (!skill) return null;
    const [now] = JSON.parse(skill.skill_descList);
    if (unit.isFoe) now.coolTime = (unit.patterns.pattern[0].repeatTime ?? 14) * 1.5;
    return unit.mp >= now.needMana ? { ...skill, now } : null;
  }

  #learned() {
    const own = this.skills.filter((skill) => skill.skill_type === 'ACTIVE' && skill.skill_useJob === this.me.j_no);
    const levels = this.me.c_actSkill.split('|').slice(1, -1);
    return own.map((skill, i) => (levels[i] > 0 ? `|${skill.skill_no}|` : '')).join('');
  }

  #land(unit, item) {
    const isMine = unit === this.me || (unit.isFoe && this.me.owner);
    if (!isMine) return;
    const hits = item.targetUnitType === 'none' ? [] : [{ recUnitType: item.targetUnitType, recNo: item.targetNo }];
    this.report('12', 2, { ...item, skillType: 'endSkill', recUnitList: hits });
  }

  #step(unit, target) {
    const cell = nextCell(unit, target, ({ x, y }) => !this.blocked.has(`${x}:${y}`));
    if (cell) this.#walk(unit, { x: unit.x, y: unit.y }, cell);
  }

  #walk(unit, from, to) {
    this.report('1', 2, { ...this.#name(unit), ...from, targetX: to.x, targetY: to.y });
    Object.assign(unit, to, { busyUntil: this.time + STEP });
  }

  #drink() {
    const potion = this.me.itemList.find((item) => item.i_slotNo === -100);
    if (this.me.hp > this.me.maxHp * 0.35 || potion.i_cnt < 1 || this.time < (this.drinkAt ?? 0)) return;
    this.drinkAt = this.time + 10;
    this.report('9', 1, { ...this.#name(this.me), itemSlotNo: potion.i_slotNo, count: potion.i_cnt });
  }
}

const NO_SWING = { orgAttSpd: 0, forAttSpd: 0, targetX: -1, targetY: -1 };
const NO_LISTS = { recUnitList: [], blastPtList: [], syncDataList: [] };
