import { cbc } from '@noble/ciphers/aes.js';
import { bytesToUtf8, concatBytes, equalBytes, randomBytes, utf8ToBytes } from '@noble/ciphers/utils.js';
import { md5 } from '@noble/hashes/legacy.js';

import { environment } from '@env';

const SALT_PREFIX = utf8ToBytes('Salted__');

/** AES-256 with a passphrase, in the common salted format: "Salted__", the salt, then the encrypted text. */
export class Encryptor {
  static encrypt(text: string): string {
    if (!text) return text;
    const salt = randomBytes(8);
    const cipher = cipherFor(salt).encrypt(utf8ToBytes(text));
    return btoa(binaryText(concatBytes(SALT_PREFIX, salt, cipher)));
  }

  static decrypt(text: string): string {
    try {
      const bytes = Uint8Array.from(atob(text), (character) => character.charCodeAt(0));
      if (!equalBytes(bytes.subarray(0, 8), SALT_PREFIX)) return text;
      return bytesToUtf8(cipherFor(bytes.subarray(8, 16)).decrypt(bytes.subarray(16)));
    } catch {
      return text;
    }
  }
}

/** Derives the key (32 bytes) and initialisation vector (16) with MD5, from the previous round, the passphrase and the salt. */
function cipherFor(salt: Uint8Array) {
  const passphrase = utf8ToBytes(environment.ENCRYPT_TRAFFIC_KEY);
  const rounds = [md5(concatBytes(passphrase, salt))];
  while (rounds.length < 3) rounds.push(md5(concatBytes(rounds.at(-1)!, passphrase, salt)));
  const derived = concatBytes(...rounds);
  return cbc(derived.subarray(0, 32), derived.subarray(32, 48));
}

/** Returns the bytes as characters. They're converted one by one, since a call with too many arguments fails. */
function binaryText(bytes: Uint8Array): string {
  return Array.from(bytes, (byte) => String.fromCharCode(byte)).join('');
}
