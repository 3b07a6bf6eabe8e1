import { randomBytes } from 'node:crypto';
import { existsSync, readFileSync, renameSync, writeFileSync, mkdirSync } from 'node:fs';
import { dirname } from 'node:path';

/** All that outlives a restart: one JSON document, written whole after each change. */
export class Store {
  constructor(file) {
    this.file = file;
    this.data =
      file && existsSync(file)
        ? JSON.parse(readFileSync(file, 'utf8'))
        : {
            settings: {
              messageKey: randomBytes(16).toString('hex'),
              signingKey: randomBytes(32).toString('hex'),
            },
            lastNo: 1000,
            accounts: [],
          };
    this.save();
  }

  /** A number that no account, character or other record has had before. */
  nextNo() {
    return ++this.data.lastNo;
  }

  save() {
    if (!this.file) return;
    mkdirSync(dirname(this.file), { recursive: true });
    const draft = `${this.file}.new`;
    writeFileSync(draft, JSON.stringify(this.data, null, 1), { mode: 0o600 });
    renameSync(draft, this.file);
  }
}
