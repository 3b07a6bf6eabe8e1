import { createHash } from 'node:crypto';
import { copyFileSync, existsSync, mkdirSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { zipSync } from 'fflate';

const FIRST_PATCH_OF_FOLDER = { skin: 2, monster: 3, map: 3 };
const PACKED_ALREADY = /\.(png|jpg|mp3)$/;
/** Stands in for an empty download folder, so that there is something to fetch. */
const PLACEHOLDER = 'resource/empty.txt';
/** Pictures of announcements: no part of a patch, players fetch each when it is shown. */
const WEB = 'web/';
const ZIP_TIME = new Date(2026, 0, 1);

/**
 * Resource patches and chapter packs, cut from the download folder. The first start publishes the folder as
 * patches 1 to 3; later starts publish what has changed since as one more. A patch holds the files that no
 * later one replaces, so a new player gets each file once.
 */
export class Resources {
  constructor(folder, store, data) {
    this.folder = folder;
    this.chapterOfMap = new Map(data.dungeons.map((dungeon) => [dungeon.d_imgNo, dungeon.d_chapter]));
    const published = (store.data.published ??= { version: 0, files: {} });
    const next = published.version + 1;
    for (const name of this.#list()) {
      if (this.#chapterOf(name) > 1) continue;
      const hash = createHash('sha1').update(this.#read(name)).digest('hex');
      if (published.files[name]?.hash === hash) continue;
      const patch = next > 1 ? next : (FIRST_PATCH_OF_FOLDER[name.split('/')[0]] ?? 1);
      published.files[name] = { hash, patch };
      published.version = Math.max(published.version, patch);
    }
    this.published = published;
  }

  get patchVersion() {
    return this.published.version;
  }

  /** The zip, or null when there is no such patch. */
  patch(number) {
    if (number < 1 || number > this.patchVersion) return null;
    return this.#zip((name) => this.published.files[name]?.patch === number);
  }

  /** Lays what all patches bring into the folder of a device, as if it had fetched them. */
  install(folder) {
    const names = this.#list().filter((name) => this.published.files[name]);
    for (const directory of new Set(names.map(dirname))) mkdirSync(join(folder, directory), { recursive: true });
    for (const name of names) if (name !== PLACEHOLDER) copyFileSync(join(this.folder, name), join(folder, name));
  }

  /** The zip of what a later chapter brings, or null; the first comes with the patches. */
  chapter(number) {
    if (number < 2 || !new Set(this.chapterOfMap.values()).has(number)) return null;
    return this.#zip((name) => this.#chapterOf(name) === number);
  }

  /** A picture for the web, or null. */
  picture(name) {
    const file = join(this.folder ?? '', WEB, `${name}.png`);
    return existsSync(file) ? readFileSync(file) : null;
  }

  /** Battle maps come with their chapter; the thumbnails are shown before it opens. */
  #chapterOf(name) {
    const map = /^map\/(\d+)\/(?!.*_thumb)/.exec(name);
    return map ? (this.chapterOfMap.get(Number(map[1])) ?? 1) : 1;
  }

  #zip(belongs) {
    const entries = { 'map/': new Uint8Array() }; // zip readers refuse an archive without any entry
    for (const name of this.#list().filter(belongs)) {
      // The client makes one directory an entry, so each comes before what lies in it.
      for (let end = name.indexOf('/'); end >= 0; end = name.indexOf('/', end + 1))
        entries[name.slice(0, end + 1)] ??= new Uint8Array();
      entries[name] = [this.#read(name), { level: PACKED_ALREADY.test(name) ? 0 : 6 }];
    }
    return Buffer.from(zipSync(entries, { mtime: ZIP_TIME }));
  }

  #list() {
    const isPublished = (name) => !name.startsWith(WEB) && statSync(join(this.folder, name)).isFile();
    const names = existsSync(this.folder ?? '')
      ? readdirSync(this.folder, { recursive: true }).filter(isPublished).sort()
      : [];
    return names.length ? names : [PLACEHOLDER];
  }

  #read(name) {
    return name === PLACEHOLDER ? Buffer.from('no resources yet\n') : readFileSync(join(this.folder, name));
  }
}
