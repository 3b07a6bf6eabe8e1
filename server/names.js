import { addTexts, Refusal } from './refusal.js';

addTexts({
  badName: { kr: '사용할 수 없는 이름이에요.', en: 'This name cannot be used.' },
  nameTaken: { kr: '이미 사용 중인 이름이에요.', en: 'This name is already taken.' },
});

const NAME = /^[A-Za-z0-9가-힣]{2,8}$/;

/** Refuses what no character or guild can be called; `isTaken` tells whether one has that name. */
export function checkName(name, isTaken) {
  if (typeof name !== 'string' || !NAME.test(name)) throw new Refusal('badName');
  if (isTaken(name)) throw new Refusal('nameTaken');
}
