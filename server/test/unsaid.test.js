import assert from 'node:assert/strict';
import { readdirSync } from 'node:fs';
import { test } from 'node:test';

import { read } from '../support/gameSources.js';

/** What the game understands though this server never says it, by the reason. */
const UNSAID = {
  'no account is banned, and no device has too many': 'user_id loginIdList',
  'there is no notice for the title': 'cont',
  'the wallet comes as a whole': 'changedGold changedDiamond',
  'whatever a letter brings is an item': 'chargeInfo',
  'points of the event come from what bosses drop': 'survivalEvent',
  'records know it, and no screen shows it': 'd_challengeReward i_isDrop login_date',
  'the packs of the figures say it': 'packCount',
  'times are sent as what is left of them': 'addTime',
  'nobody has a skill that looks so': 'blast2 buffBlast buffHit bulletHead mes2 mes3 tile2',
  'nobody has a skill that does so': 'isLink upgradeSkillList upgradeSkillNo',
  'no monster fights by such a pattern': 'coordType limitTime randCondition waitTime',
};

const sources = (folder, pattern) =>
  readdirSync(new URL(`../../${folder}`, import.meta.url), { recursive: true })
    .filter((name) => pattern.test(name) && !/node_modules|^(test|support|developer)\//.test(name))
    .map((name) => read(`${folder}/${name}`).replaceAll(/\/\/.*/g, ''))
    .join('\n');

// A page or a skill may be finished on one side and never be reached from the other.
test('what the game reads, the server or its data say', () => {
  const said = new Set(sources('server', /\.(js|json)$/).match(/\w+/g));
  const readings = sources('Classes', /\.(cpp|h)$/).matchAll(/\["(\w+)"\]|\bread\(\w+, "(\w+)"/g);
  const keys = new Set([...readings].map(([, key, member = key]) => member));
  assert.ok(keys.size > 500);
  const known = Object.values(UNSAID).join(' ').split(' ');
  assert.deepEqual([...keys].filter((key) => !said.has(key) && !known.includes(key)), []);
});
