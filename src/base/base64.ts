/** Reads base64 straight into bytes, for texts that come many times a second. */

const NONE = 255;
const SKIPPED = 64;
const values = new Uint8Array(128).fill(NONE);
for (const character of "= \t\r\n") values[character.charCodeAt(0)] = SKIPPED;
const digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
for (let i = 0; i < digits.length; i++) values[digits.charCodeAt(i)] = i;

let bytes = new Uint8Array(4096);

/** The bytes are at the start of a buffer that the next call overwrites. Null when the text isn't base64. */
export function readBase64(text: string): { bytes: Uint8Array; length: number } | null {
  if (bytes.length < text.length) bytes = new Uint8Array(2 * text.length);
  let length = 0;
  let bits = 0;
  let waiting = 0;
  for (let i = 0; i < text.length; i++) {
    const code = text.charCodeAt(i);
    const value = code < 128 ? values[code] : NONE;
    if (value === NONE) return null;
    if (value === SKIPPED) continue;
    bits = (bits << 6) | value;
    waiting += 6;
    if (waiting < 8) continue;
    waiting -= 8;
    bytes[length++] = bits >> waiting;
  }
  return { bytes, length };
}
