import { createCipheriv, createDecipheriv, createHash, randomBytes } from 'node:crypto';

const IV_BYTES = 12;
const TAG_BYTES = 16;

/** The AES key that both sides derive from the message key: its bytes from 16 on, then the first 16, hashed. */
export function cipherKey(messageKey) {
  const bytes = Buffer.from(messageKey, 'utf8');
  return createHash('sha256').update(bytes.subarray(16, 48)).update(bytes.subarray(0, 16)).digest();
}

export function encipher(text, key) {
  const iv = randomBytes(IV_BYTES);
  const cipher = createCipheriv('aes-256-gcm', key, iv);
  return Buffer.concat([iv, cipher.update(text, 'utf8'), cipher.final(), cipher.getAuthTag()]).toString('base64');
}

/** The plain text, or null when `text` was not enciphered with `key`. */
export function decipher(text, key) {
  const bytes = Buffer.from(text, 'base64');
  if (bytes.length < IV_BYTES + TAG_BYTES) return null;
  const plain = createDecipheriv('aes-256-gcm', key, bytes.subarray(0, IV_BYTES), { authTagLength: TAG_BYTES });
  plain.setAuthTag(bytes.subarray(-TAG_BYTES));
  try {
    return plain.update(bytes.subarray(IV_BYTES, -TAG_BYTES), undefined, 'utf8') + plain.final('utf8');
  } catch {
    return null;
  }
}
