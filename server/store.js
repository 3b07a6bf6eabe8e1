import { randomBytes } from 'node:crypto';
import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

import { addTexts, Refusal } from './refusal.js';

addTexts({
  notSaved: {
    kr: '지금은 서버가 저장할 수 없어요. 잠시 후 다시 시도해 주세요.',
    en: 'The server cannot save anything right now. Please try again later.',
  },
});

/** The file is written anew once its lines of changes are this long. */
const MAX_CHANGES = 4 * 1024 * 1024;

const newState = () => ({
  settings: { messageKey: randomBytes(16).toString('hex'), signingKey: randomBytes(32).toString('hex') },
  lastNo: 1000,
  accounts: [],
});

/**
 * All that outlives a restart: one JSON document. The file holds it in its first line, and in each further one what has
 * changed together since.
 */
export class Store {
  #saved = new WeakMap(); // each object of the document: its members as they were saved
  #isChanging = false;
  #isLooking = false;
  #hasFailed = false;
  #unwritten = ''; // changes that wait for the next ones
  #afterSave = [];
  #changesLength = 0;

  constructor(file) {
    this.file = file;
    let text;
    try {
      text = file && existsSync(file) ? readFileSync(file, 'utf8') : '';
      this.data = text ? read(text) : newState();
    } catch (error) {
      throw new Error(`${file} cannot be read and is left as it is: ${error.message}`);
    }
    this.#remember(this.data);
    if (text && !isOld(text)) this.#shorten();
    else if (file) this.writeWhole();
  }

  /** A number that no account, character or other record has had before. */
  nextNo() {
    return ++this.data.lastNo;
  }

  /** Does something to the document: all that `act` changes is saved at its end, or nothing of it has happened. */
  change(act) {
    if (this.#isChanging) return act();
    this.#isChanging = true;
    try {
      const result = act();
      this.save();
      return result;
    } catch (error) {
      this.#takeBack();
      throw error;
    } finally {
      this.#isChanging = false;
    }
  }

  /**
   * The same for what only shows something. It may set up or renew what it shows; without room for that nobody is
   * refused, and it is saved with the next change.
   */
  look(act) {
    this.#isLooking = true;
    try {
      return this.change(act);
    } finally {
      this.#isLooking = false;
    }
  }

  /** The same for what nobody has asked for, and so nobody is told why it has not happened. */
  tryToChange(act) {
    try {
      this.change(act);
    } catch (error) {
      if (!(error instanceof Refusal)) console.error(error);
    }
  }

  /**
   * Saves what has changed so far. When that is impossible, it takes it back and throws a Refusal. Needed only before
   * something follows that can't be taken back, as in battles.
   */
  save() {
    const changes = [];
    this.#findChanges(this.data, this.data, [], changes);
    // Numbers alone are no news: what has them is gone after a restart. Nor is who was last seen when, for which nobody
    // who comes back may be refused.
    if (!changes.some(([path]) => path[0] !== 'lastNo' && path.at(-1) !== 'seenAt')) {
      this.#postpone(changes);
    } else {
      try {
        this.#write(changes);
        this.#hasFailed = false;
      } catch (error) {
        if (!this.#hasFailed) console.error(`cannot save: ${error.message}`);
        this.#hasFailed = true;
        if (!this.#isLooking) {
          this.#takeBack();
          throw new Refusal('notSaved');
        }
        this.#postpone(changes);
      }
    }
    if (changes.length > 0) this.#remember(this.data);
    for (const act of this.#afterSave.splice(0)) act();
  }

  /** For what tells others of a change: it never happens when the change is taken back. */
  afterSave(act) {
    if (this.#isChanging) this.#afterSave.push(act);
    else act();
  }

  /** They go out with the next ones, in the same line: a full disk may cut it off, but never keeps a part of it. */
  #postpone(changes) {
    if (this.file && changes.length > 0) this.#unwritten += `${toText(changes)},`;
  }

  #write(changes) {
    if (!this.file) return;
    if (!existsSync(this.file)) return this.writeWhole();
    // What a full disk or a crash has cut off stays a line of its own, which nobody can read.
    const line = `\n[${this.#unwritten}${toText(changes)}]`;
    appendFileSync(this.file, line);
    this.#unwritten = '';
    this.#changesLength += line.length;
    if (this.#changesLength > MAX_CHANGES) this.#shorten();
  }

  /** Without room for it the file only goes on growing. */
  #shorten() {
    this.#changesLength = 0;
    try {
      this.writeWhole();
    } catch (error) {
      console.error(`cannot shorten the state file: ${error.message}`);
    }
  }

  /** Puts the document back into one line. */
  writeWhole() {
    mkdirSync(dirname(this.file), { recursive: true });
    const draft = `${this.file}.new`;
    try {
      writeFileSync(draft, JSON.stringify(this.data), { mode: 0o600 });
      renameSync(draft, this.file);
      this.#unwritten = '';
    } catch (error) {
      rmSync(draft, { force: true });
      throw error;
    }
  }

  #remember(object) {
    this.#saved.set(object, Array.isArray(object) ? [...object] : { ...object });
    for (const value of Object.values(object)) if (isObject(value)) this.#remember(value);
  }

  /** Adds [path, value] for each member that is new, and [path] for each that has gone. */
  #findChanges(object, savedObject, path, changes) {
    const saved = this.#saved.get(savedObject);
    for (const key in object) {
      const [now, before] = [object[key], saved[key]];
      if (isObject(now) && isObject(before) && Array.isArray(now) === Array.isArray(before)) {
        path.push(key);
        this.#findChanges(now, before, path, changes);
        path.pop();
      } else if (!Object.is(now, before)) {
        changes.push(now === undefined ? [[...path, key]] : [[...path, key], now]);
      }
    }
    if (Array.isArray(object)) {
      if (object.length < saved.length) changes.push([[...path, 'length'], object.length]);
    } else {
      for (const key in saved) if (!(key in object)) changes.push([[...path, key]]);
    }
  }

  /** Every object gets the members back that it had, so that whoever holds one goes on with it. */
  #takeBack() {
    const { lastNo } = this.data;
    this.#restore(this.data);
    // A room or a battle may have it.
    this.data.lastNo = lastNo;
    this.#afterSave = [];
  }

  #restore(object) {
    const saved = this.#saved.get(object);
    if (Array.isArray(object)) object.length = saved.length;
    else for (const key of Object.keys(object)) if (!(key in saved)) delete object[key];
    Object.assign(object, saved);
    for (const value of Object.values(saved)) if (isObject(value)) this.#restore(value);
  }
}

const isObject = (value) => typeof value === 'object' && value !== null;

/** Changes as a part of a line. */
const toText = (changes) => JSON.stringify(changes).slice(1, -1);

/** Once the document was spread over many lines. */
const isOld = (text) => text.startsWith('{\n');

function read(text) {
  const [first, ...lines] = isOld(text) ? [text] : text.split('\n');
  const data = JSON.parse(first);
  for (const line of lines) for (const [path, ...value] of parseChanges(line)) apply(data, path, value);
  if (!isObject(data?.settings) || !Array.isArray(data.accounts)) throw new Error('it is no saved game');
  return data;
}

function parseChanges(line) {
  try {
    return JSON.parse(line);
  } catch {
    return [];
  }
}

function apply(data, path, value) {
  const key = path.pop();
  const object = path.reduce((one, step) => one[step], data);
  if (value.length > 0) [object[key]] = value;
  else delete object[key];
}
