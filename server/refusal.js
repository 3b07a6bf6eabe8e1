/** What players are told, mostly when a request is refused. All else that is said stands in the file that says it. */
const TEXTS = {
  badRequest: { kr: '요청을 이해할 수 없어요.', en: 'The request could not be understood.' },
  unknownRequest: { kr: '아직 준비되지 않은 기능이에요.', en: 'This feature is not available yet.' },
  notEntered: { kr: '게임에 먼저 접속해 주세요.', en: 'Please enter the game first.' },
  allSlotsOpen: { kr: '더 이상 슬롯을 열 수 없어요.', en: 'All slots are open.' },
  bought: { kr: '구매했어요.', en: 'bought.' },
};

export function addTexts(texts) {
  const twice = Object.keys(texts).find((name) => Object.hasOwn(TEXTS, name));
  if (twice) throw new Error(`two texts are called ${twice}`);
  Object.assign(TEXTS, texts);
}

export function textFor(name, language) {
  return TEXTS[name][language];
}

/** Thrown by a request's handler; the player sees its text. `details` are further members of the reply. */
export class Refusal extends Error {
  constructor(name, details = {}) {
    super(name);
    Object.assign(this, { textName: name, details });
  }
}
