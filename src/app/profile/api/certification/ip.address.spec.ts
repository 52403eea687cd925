/*
 * Checks `isIpAddress` against one table of accepted and refused texts, from leading zeros to a
 * tripled colon.
 */
import { isIpAddress } from './ip.address';

it.each([
  ['203.0.113.7', true],
  ['256.0.0.1', false],
  ['10.0.0', false],
  ['010.0.0.1', false],
  ['2001:db8::7', true],
  ['::ffff:203.0.113.7', true],
  ['2001:db8:::7', false],
  ['office.northgate.example', false],
  ['', false],
])('"%s" is an IP address: %s', (text, isValid) => expect(isIpAddress(text)).toBe(isValid));
