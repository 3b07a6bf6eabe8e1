import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { mkdirSync, realpathSync } from 'node:fs';
import { createServer } from 'node:net';
import { basename, dirname, join } from 'node:path';

/** All the room that a socket has for its name, since versions of Node differ in how they fill up a shorter one. */
const NAME_LENGTH = 108;

/**
 * Keeps other servers away from a file until `close()` of the result, or throws. The lock is a socket without a file,
 * named after the path: the system takes it back however the process ends.
 */
export async function lockFile(file) {
  mkdirSync(dirname(file), { recursive: true });
  const path = join(realpathSync(dirname(file)), basename(file));
  const name = `\0rvk-${createHash('sha256').update(path).digest('hex')}`.padEnd(NAME_LENGTH, '-');
  const lock = createServer((visitor) => visitor.destroy()).listen(name);
  try {
    await once(lock, 'listening');
  } catch (error) {
    throw error.code === 'EADDRINUSE' ? new Error(`${file} is in use by another server`) : error;
  }
  return lock;
}
