const PAGES = {
  home: {
    kr: ['모험가의 마을', '아이디는 가입할 때 적은 것과 같아요. 이 서버는 이 컴퓨터에서만 돌아가요.'],
    en: ["The Adventurers' Village", 'Your ID is the one you signed up with. This server runs on this computer only.'],
  },
  policy: {
    kr: ['이용 약관', '이 서버는 개발과 시험을 위한 거예요. 계정과 캐릭터는 언제든 지워질 수 있어요.'],
    en: ['Terms of Service', 'This server is for development and tests. Accounts may vanish at any time.'],
  },
  privacy: {
    kr: ['개인정보 처리방침', '아이디, 전자우편 주소, 암호화된 비밀번호만 이 컴퓨터의 파일 하나에 보관해요.'],
    en: ['Privacy Policy', 'Only your ID, e-mail address and hashed password are kept, in a file on this computer.'],
  },
  community: {
    kr: ['모험가 광장', '함께 싸울 동료를 찾고 이야기를 나누는 곳이에요. 이 서버에는 아직 글이 없어요.'],
    en: ["The Adventurers' Square", 'Where players find friends to fight beside. Nobody has written here yet.'],
  },
  refund: {
    kr: ['환불 안내', '이 서버의 상점에서는 돈을 받지 않아요. 산 다이아는 돈으로 바꿀 수 없어요.'],
    en: ['Refunds', 'The shop of this server takes no money, so there is nothing to refund.'],
  },
};

export function page(name, language) {
  const [title, text] = PAGES[name][language];
  return `<!doctype html><html lang="${language === 'kr' ? 'ko' : 'en'}"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>${title}</title>
<body style="font:16px/1.7 sans-serif;max-width:40em;margin:3em auto;padding:0 1em"><h1>${title}</h1><p>${text}</p>`;
}
