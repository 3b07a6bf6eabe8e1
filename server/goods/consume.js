import { MAX_FATIGUE } from '../characterInfo/characters.js';
import { forgetSkills } from '../characterInfo/skills.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import { kindRecord } from './items.js';

addTexts({
  notUsed: { kr: '사용할 수 없는 아이템이에요.', en: 'This item cannot be used.' },
  fatigueFull: { kr: '피로도가 이미 가득해요.', en: 'Your stamina is already full.' },
  skillsReset: { kr: '스킬과 특성을 초기화했어요.', en: 'Your skills and talents were reset.' },
  fatigueRestored: { kr: '피로도를 회복했어요.', en: 'Your stamina was restored.' },
});

/**
 * What happens when an item of the bag is used, by the member of "i_desc" that says what it is for. The result is the
 * reply. Vouchers stay in the bag until the player has chosen.
 */
const USES = { fatigue: rest, box: openBox, choice: offerMaterials, resetsSkills: resetSkills, changesJob: offerGear };

export function consume(goods, rNo, context) {
  const kind = goods.kind(goods.find(rNo));
  const use = kind.i_type === 'CONSUME' && Object.keys(USES).find((key) => kind.i_desc?.[key]);
  if (!use) throw new Refusal('notUsed');
  return USES[use](goods, rNo, kind.i_desc, context);
}

function rest(goods, rNo, { fatigue }, { language }) {
  const { character } = goods;
  if (character.fatigue >= MAX_FATIGUE) throw new Refusal('fatigueFull');
  goods.take(rNo, 1);
  character.fatigue = Math.min(MAX_FATIGUE, character.fatigue + fatigue);
  return { addFatigue: fatigue, currentFatigue: character.fatigue, msg: textFor('fatigueRestored', language) };
}

function resetSkills(goods, rNo, desc, { language }) {
  forgetSkills(goods.character);
  goods.take(rNo, 1);
  return { skillInit: 1, msg: textFor('skillsReset', language) };
}

/**
 * There must be room for any prize before one is drawn: a full bag can't choose. The client shows the prize apart from
 * the list of what else the box gives.
 */
function openBox(goods, rNo, { box }, { random }) {
  const prizes = box === 'gear' ? gearPrizes(goods) : goods.data.boxes[box];
  goods.take(rNo, 1);
  goods.needRoom(Math.max(...prizes.map(([, no, count]) => goods.slotsFor([{ no, count }]))));
  const [no, count] = draw(prizes, random);
  goods.add(no, count);
  return {
    miracleBoxItem: 1,
    itemList: [],
    itemInfo: kindRecord(goods.data.item(no), { i_cnt: count }),
    ...goods.wallet,
  };
}

/** One of a list of [weight, ...what]. */
export function draw(list, random) {
  let rest = random() * list.reduce((sum, [weight]) => sum + weight, 0);
  const [, ...drawn] = list.find(([weight]) => (rest -= weight) < 0);
  return drawn;
}

/** For the character's job, and not far above its level. */
const gearPrizes = ({ character, data }) =>
  data
    .gearFor(character.job)
    .filter(({ i_reqLevel }) => i_reqLevel <= character.level + 5)
    .sort((a, b) => b.i_reqLevel - a.i_reqLevel)
    .slice(0, 12)
    .map(({ i_no }) => [1, i_no, 1]);

function offerMaterials({ data }, rNo, { choice }) {
  return { selectItemTicket: data.boxes[choice].map(([no, count]) => kindRecord(data.item(no), { i_cnt: count })) };
}

export function takeMaterial(goods, rNo, iNo) {
  const { choice } = goods.kind(goods.find(rNo)).i_desc ?? {};
  const chosen = choice && goods.data.boxes[choice].find(([no]) => no === iNo);
  if (!chosen) throw new Refusal('badRequest');
  goods.take(rNo, 1);
  goods.add(...chosen);
}

/** The weapon of the character's own job that stands beside another job's. */
const counterpart = ({ character, data }, { i_part, i_grade, i_useJob }) =>
  i_useJob > 0 &&
  i_useJob !== character.job &&
  data.items.find((kind) => kind.i_part === i_part && kind.i_grade === i_grade && kind.i_useJob === character.job);

/** Each offer shows what the player will have, under the number of the weapon given for it. */
function offerGear(goods) {
  const offers = goods.bag.flatMap((item) => {
    const kind = counterpart(goods, goods.kind(item));
    return kind ? [{ ...goods.record({ ...item, no: kind.i_no }) }] : [];
  });
  return { jobChangeItemList: offers };
}

export function changeGear(goods, rNo, targetRNo) {
  const item = goods.find(targetRNo);
  const kind = counterpart(goods, goods.kind(item));
  if (!goods.kind(goods.find(rNo)).i_desc?.changesJob || !kind) throw new Refusal('badRequest');
  goods.take(rNo, 1);
  item.no = kind.i_no;
}
