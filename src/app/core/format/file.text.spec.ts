/*
 * Checks the texts for file sizes and the names taken from storage keys.
 */
import { fileNameOf, formatFileSize } from './file.text';

// The unit is chosen before rounding, so 999,999 bytes are 999.999 KB, written as "1000.00 KB".
it.each([
  [undefined, '...'],
  [0, '-'],
  [999, '999 bytes'],
  [1000, '1.00 KB'],
  [999_999, '1000.00 KB'],
  [1_000_000, '1.00 MB'],
])('writes a size of %s as "%s"', (bytes, text) => expect(formatFileSize(bytes)).toBe(text));

it.each([
  ['kyc/501/0b6e8c2e-4f1d-4a53-9d3c-2f1f6f1f2a10-scan-1.pdf', 'scan-1.pdf'],
  ['scan-1.pdf', 'scan-1.pdf'],
])('shows the file %s as %s', (key, name) => expect(fileNameOf(key)).toBe(name));
