/** What players are told when a request is refused: Korean, then English. */
const TEXTS = {
  badRequest: ['요청을 이해할 수 없습니다.', 'The request could not be understood.'],
  unknownRequest: ['아직 준비되지 않은 기능입니다.', 'This feature is not available yet.'],
  notEntered: ['게임에 먼저 접속해 주세요.', 'Please enter the game first.'],
  wrongLogin: ['아이디 또는 비밀번호가 올바르지 않습니다.', 'Wrong ID or password.'],
  badAccountForm: ['입력한 내용을 다시 확인해 주세요.', 'Please check what you entered.'],
  idTaken: ['이미 사용 중인 아이디입니다.', 'This ID is already taken.'],
  badSignature: ['로그인 정보가 만료되었습니다. 다시 로그인해 주세요.', 'Your login has expired. Please log in again.'],
  slotClosed: ['아직 열리지 않은 슬롯입니다.', 'This slot is still locked.'],
  slotTaken: ['이미 캐릭터가 있는 슬롯입니다.', 'This slot already has a character.'],
  slotEmpty: ['캐릭터가 없는 슬롯입니다.', 'This slot has no character.'],
  allSlotsOpen: ['더 이상 슬롯을 열 수 없습니다.', 'All slots are open.'],
  noDiamonds: ['다이아몬드가 부족합니다.', 'Not enough diamonds.'],
  badName: ['사용할 수 없는 이름입니다.', 'This name cannot be used.'],
  nameTaken: ['이미 사용 중인 이름입니다.', 'This name is already taken.'],
  badJob: ['선택할 수 없는 직업입니다.', 'This job cannot be chosen.'],
  otherDevice: ['다른 기기에서 접속하여 연결을 종료합니다.', 'You have logged in on another device.'],
};

export function textFor(name, language) {
  return TEXTS[name][language === 'en' ? 1 : 0];
}

/** Thrown by a request's handler; the player sees its text. */
export class Refusal extends Error {
  constructor(name) {
    super(name);
    this.textName = name;
  }
}
