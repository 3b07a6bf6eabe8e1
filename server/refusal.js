/** What players are told, mostly when a request is refused. */
const TEXTS = {
  badRequest: { kr: '요청을 이해할 수 없습니다.', en: 'The request could not be understood.' },
  unknownRequest: { kr: '아직 준비되지 않은 기능입니다.', en: 'This feature is not available yet.' },
  notEntered: { kr: '게임에 먼저 접속해 주세요.', en: 'Please enter the game first.' },
  wrongLogin: { kr: '아이디 또는 비밀번호가 올바르지 않습니다.', en: 'Wrong ID or password.' },
  badAccountForm: { kr: '입력한 내용을 다시 확인해 주세요.', en: 'Please check what you entered.' },
  idTaken: { kr: '이미 사용 중인 아이디입니다.', en: 'This ID is already taken.' },
  badSignature: {
    kr: '로그인 정보가 만료되었습니다. 다시 로그인해 주세요.',
    en: 'Your login has expired. Please log in again.',
  },
  slotClosed: { kr: '아직 열리지 않은 슬롯입니다.', en: 'This slot is still locked.' },
  slotTaken: { kr: '이미 캐릭터가 있는 슬롯입니다.', en: 'This slot already has a character.' },
  slotEmpty: { kr: '캐릭터가 없는 슬롯입니다.', en: 'This slot has no character.' },
  allSlotsOpen: { kr: '더 이상 슬롯을 열 수 없습니다.', en: 'All slots are open.' },
  noDiamonds: { kr: '다이아몬드가 부족합니다.', en: 'Not enough diamonds.' },
  noGold: { kr: '골드가 부족합니다.', en: 'Not enough gold.' },
  noSeals: { kr: '인장이 부족합니다.', en: 'Not enough seals.' },
  noCrystals: { kr: '크리스탈이 부족합니다.', en: 'Not enough crystals.' },
  bagFull: { kr: '가방에 빈 칸이 없습니다.', en: 'Your bag is full.' },
  allBagOpen: { kr: '가방의 모든 칸이 열려 있습니다.', en: 'All bag slots are open.' },
  itemGone: { kr: '가지고 있지 않은 아이템입니다.', en: 'You do not have this item.' },
  tooMany: { kr: '가진 것보다 많은 수량입니다.', en: 'You do not have that many.' },
  fewMaterials: { kr: '재료가 부족합니다.', en: 'Not enough materials.' },
  notWorn: { kr: '착용할 수 없는 아이템입니다.', en: 'This item cannot be worn.' },
  otherJob: { kr: '다른 직업의 아이템입니다.', en: 'This item is for another job.' },
  lowLevel: { kr: '레벨이 부족합니다.', en: 'Your level is too low.' },
  otherOwner: { kr: '다른 캐릭터에게 귀속된 아이템입니다.', en: 'This item is bound to another character.' },
  notReady: { kr: '퀵슬롯에 넣을 수 없는 아이템입니다.', en: 'This item does not go into a quick slot.' },
  quickSlotsFull: { kr: '빈 퀵슬롯이 없습니다.', en: 'All quick slots are taken.' },
  notSold: { kr: '상점에서 팔지 않는 아이템입니다.', en: 'The shop does not sell this item.' },
  notUsed: { kr: '사용할 수 없는 아이템입니다.', en: 'This item cannot be used.' },
  fatigueFull: { kr: '피로도가 이미 가득합니다.', en: 'Your stamina is already full.' },
  noSkillsLearned: { kr: '초기화할 스킬이 없습니다.', en: 'There are no skills to reset.' },
  noSkillPoints: { kr: '스킬 포인트가 부족합니다.', en: 'You have no skill points left.' },
  skillMastered: { kr: '이미 최고 레벨인 스킬입니다.', en: 'This skill is already at its highest level.' },
  skillFirst: { kr: '스킬을 먼저 배워야 합니다.', en: 'Learn the skill first.' },
  talentChosen: { kr: '이미 특성을 선택한 스킬입니다.', en: 'This skill already has its talent.' },
  priceChanged: { kr: '가격이 바뀌었습니다. 다시 확인해 주세요.', en: 'The price has changed. Please check it again.' },
  badgeNotEarned: { kr: '아직 얻지 못한 배지입니다.', en: 'You have not earned this badge yet.' },
  badgeMastered: { kr: '이미 최고 레벨인 배지입니다.', en: 'This badge is already at its highest level.' },
  secretBadge: { kr: '숨은 업적을 달성하면 얻습니다.', en: 'Earned by a hidden achievement.' },
  skinOwned: { kr: '이미 가지고 있는 스킨입니다.', en: 'You already have this skin.' },
  skinNotOwned: { kr: '가지고 있지 않은 스킨입니다.', en: 'You do not have this skin.' },
  sold: { kr: '판매했습니다.', en: 'sold.' },
  bought: { kr: '구매했습니다.', en: 'bought.' },
  skillsReset: { kr: '스킬과 특성을 초기화했습니다.', en: 'Your skills and talents were reset.' },
  fatigueRestored: { kr: '피로도를 회복했습니다.', en: 'Your stamina was restored.' },
  notPaid: { kr: '결제가 확인되지 않았습니다.', en: 'The payment could not be confirmed.' },
  fullyBuilt: { kr: '이미 최고 등급인 건물입니다.', en: 'This building cannot grow any further.' },
  noCharacter: { kr: '존재하지 않는 캐릭터입니다.', en: 'There is no such character.' },
  noReward: { kr: '받을 수 있는 보상이 없습니다.', en: 'There is no reward to receive.' },
  bingoDone: { kr: '오늘은 이미 참여했습니다.', en: 'You have already played today.' },
  badName: { kr: '사용할 수 없는 이름입니다.', en: 'This name cannot be used.' },
  nameTaken: { kr: '이미 사용 중인 이름입니다.', en: 'This name is already taken.' },
  badJob: { kr: '선택할 수 없는 직업입니다.', en: 'This job cannot be chosen.' },
  recommenderKnown: { kr: '추천 코드는 한 번만 입력할 수 있습니다.', en: 'You can enter only one code.' },
  unknownCode: { kr: '존재하지 않는 추천 코드입니다.', en: 'Nobody has this code.' },
  favoriteAdded: { kr: '즐겨찾기에 추가했습니다.', en: 'Added to your favorites.' },
  favoriteRemoved: { kr: '즐겨찾기에서 삭제했습니다.', en: 'Removed from your favorites.' },
  blocked: { kr: '차단했습니다.', en: 'Blocked.' },
  unblocked: { kr: '차단을 풀었습니다.', en: 'Unblocked.' },
  noMana: { kr: '마나가 부족합니다.', en: 'Not enough mana.' },
  coolTime: { kr: '아직 사용할 수 없습니다.', en: 'Not ready yet.' },
  noBattle: { kr: '참여 중인 전투가 없습니다.', en: 'You are not in a battle.' },
  hotTime: { kr: '핫타임이 시작되었습니다!', en: 'Hot time has begun!' },
  newChallenge: { kr: '오늘의 도전 던전이 열렸습니다.', en: "Today's challenge dungeon is open." },
  newMail: { kr: '우편이 도착했습니다.', en: 'You have new mail.' },
  achieved: { kr: '업적 달성!', en: 'Achieved:' },
  otherDevice: { kr: '다른 기기에서 접속하여 연결을 종료합니다.', en: 'You have logged in on another device.' },
};

export function textFor(name, language) {
  return TEXTS[name][language];
}

/** Thrown by a request's handler; the player sees its text. */
export class Refusal extends Error {
  constructor(name) {
    super(name);
    this.textName = name;
  }
}
