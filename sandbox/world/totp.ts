import { createHmac, randomBytes } from 'node:crypto';

const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567';
const PERIOD = 30_000;

export function newSecret(): string {
  return Array.from(randomBytes(32), (byte) => letters[byte % 32]).join('');
}

/** The code that an authenticator app shows at a given time. */
export function totp(secret: string, at = Date.now()): string {
  const bits = [...secret].map((letter) => letters.indexOf(letter).toString(2).padStart(5, '0')).join('');
  const key = Buffer.from(bits.match(/.{8}/g)!.map((byte) => parseInt(byte, 2)));
  const counter = Buffer.alloc(8);
  counter.writeBigUInt64BE(BigInt(Math.floor(at / PERIOD)));
  const digest = createHmac('sha1', key).update(counter).digest();
  const value = digest.readUInt32BE(digest[19] & 15) & 0x7fffffff;
  return `${value % 1_000_000}`.padStart(6, '0');
}

/** Whether the app has shown this code in the last `minutes`, give or take a period. */
export function isTotp(secret: string, code: string, minutes: number): boolean {
  const now = Date.now();
  for (let at = now + PERIOD; at > now - minutes * 60_000 - PERIOD; at -= PERIOD)
    if (totp(secret, at) === code) return true;
  return false;
}
