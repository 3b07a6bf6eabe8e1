import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { zipSync } from 'fflate';

const FIRST_PATCH_OF_FOLDER = { skin: 2, monster: 3, map: 3 };
const PACKED_ALREADY = /\.(png|jpg|mp3)$/;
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
      const patch = next > 1 ? next : FIRST_PATCH_OF_FOLDER[name.split('/')[0]] ?? 1;
      published.files[name] = { hash, patch };
      published.version = Math.max(published.version, patch);
    }
    this.published = published;
    store.save();
  }

  get patchVersion() {
    return this.published.version;
  }

  patch(number) {
    return this.#zip((name) => this.published.files[name]?.patch === number);
  }

  chapter(number) {
    return this.#zip((name) => this.#chapterOf(name) === number);
  }

  /** Battle maps come with their chapter; the thumbnails are shown before it opens. */
  #chapterOf(name) {
    const map = /^map\/(\d+)\/(?!.*_thumb)/.exec(name);
    return map ? this.chapterOfMap.get(Number(map[1])) ?? 1 : 1;
  }

  #zip(belongs) {
    const entries = { 'map/': new Uint8Array() };  // zip readers refuse an archive without any entry
    for (const name of this.#list().filter(belongs)) {
      // The client makes one directory an entry, so each comes before what lies in it.
      for (let end = name.indexOf('/'); end >= 0; end = name.indexOf('/', end + 1)) entries[name.slice(0, end + 1)] ??= new Uint8Array();
      entries[name] = [this.#read(name), { level: PACKED_ALREADY.test(name) ? 0 : 6 }];
    }
    return Buffer.from(zipSync(entries, { mtime: ZIP_TIME }));
  }

  #list() {
    const names = [];
    const walk = (path) => {
      for (const entry of readdirSync(join(this.folder, path), { withFileTypes: true }).sort((a, b) => (a.name < b.name ? -1 : 1))) {
        const name = path + entry.name;
        if (entry.isDirectory()) walk(`${name}/`);
        else names.push(name);
      }
    };
    if (this.folder && existsSync(this.folder) && statSync(this.folder).isDirectory()) walk('');
    return names.length ? names : ['resource/empty.txt'];
  }

  #read(name) {
    const file = this.folder && join(this.folder, name);
    return file && existsSync(file) ? readFileSync(file) : Buffer.from('no resources yet\n');
  }
}
