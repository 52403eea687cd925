import { createHmac, randomBytes } from 'node:crypto';

const base32Letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567';
const PERIOD = 30_000;

export function newSecret(): string {
  return Array.from(randomBytes(32), (byte) => base32Letters[byte % 32]).join('');
}

/** The code that an authenticator app shows at a given time. */
export function totp(secret: string, time = Date.now()): string {
  const bits = [...secret].map((letter) => base32Letters.indexOf(letter).toString(2).padStart(5, '0')).join('');
  const key = Buffer.from(bits.match(/.{8}/g)!.map((byte) => parseInt(byte, 2)));
  const counter = Buffer.alloc(8);
  counter.writeBigUInt64BE(BigInt(Math.floor(time / PERIOD)));
  const digest = createHmac('sha1', key).update(counter).digest();
  const value = digest.readUInt32BE(digest[19] & 15) & 0x7fffffff;
  return `${value % 1_000_000}`.padStart(6, '0');
}

/** Whether the app has shown this code in the last `minutes`, give or take a period. */
export function isTotp(secret: string, code: string, minutes: number): boolean {
  const now = Date.now();
  for (let time = now + PERIOD; time > now - minutes * 60_000 - PERIOD; time -= PERIOD)
    if (totp(secret, time) === code) return true;
  return false;
}
