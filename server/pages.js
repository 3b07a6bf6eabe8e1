import { deflateSync } from 'node:zlib';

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

const WIDTH = 600;
const HEIGHT = 146;
const ICON = 108;
const mix = (from, to, share) => from.map((value, i) => value + (to[i] - value) * share);

/** The title's banner: hills at dusk under a rising moon. */
function colourAt(x, y) {
  const hill = (height, wave, shift) =>
    y > HEIGHT * height + Math.sin(x / wave + shift) * 11 + Math.sin(x / (wave / 2.7)) * 4;
  if (hill(0.86, 70, 2)) return [22, 20, 44];
  if (hill(0.7, 95, 0)) return [44, 36, 76];
  if (hill(0.56, 130, 4)) return [78, 54, 104];
  const fromMoon = Math.hypot(x - 455, y - 42);
  const sky = mix([38, 30, 82], [240, 148, 112], (y / HEIGHT) ** 1.2 * 1.4);
  if (fromMoon < 21) return [255, 240, 205];
  const star = (x * 7919 + y * 104729 + x * y * 31) % 1409 === 0 && y < 70;
  return star ? [255, 255, 240] : mix(sky, [255, 236, 200], Math.max(0, 0.5 - (fromMoon - 21) / 90));
}

let bannerPng;
export function banner() {
  return (bannerPng ??= png(WIDTH, HEIGHT, colourAt));
}

/** A piece of the same evening, under another light for each of the maker's games. */
export function gameIcon(no) {
  return png(ICON, ICON, (x, y) => {
    const colour = colourAt(x + 500 - no * 90, y + 10);
    return colour.map((value, i) => value * (i === no % 3 ? 1.25 : 0.8));
  });
}

function png(width, height, colour) {
  const rows = Buffer.alloc(height * (1 + width * 3));
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      colour(x, y).forEach((value, i) => (rows[y * (1 + width * 3) + 1 + x * 3 + i] = Math.min(value, 255)));
    }
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 2], 8); // 8 bits a channel, RGB
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function chunk(type, data) {
  const body = Buffer.concat([Buffer.from(type), data]);
  const ends = Buffer.alloc(8);
  ends.writeUInt32BE(data.length, 0);
  ends.writeUInt32BE(crc32(body), 4);
  return Buffer.concat([ends.subarray(0, 4), body, ends.subarray(4)]);
}

function crc32(bytes) {
  let crc = ~0;
  for (const byte of bytes) {
    crc ^= byte;
    for (let bit = 0; bit < 8; bit++) crc = (crc >>> 1) ^ (crc & 1 ? 0xedb88320 : 0);
  }
  return ~crc >>> 0;
}
