/*
 * Checks the shared helpers for lists, records, masking, dates, line fitting, comparison and
 * permission names, mostly by exact results at the edges of their input. Most tests need no
 * preparation. The collected permission names are the exception: they outlive a call, so that test
 * clears them before and between uses.
 */
import type { FormattedPermission } from '@app/core/session/session';
import { DeepCompare } from './deep.compare';
import { StringOverflowBuilder } from '@app/core/awaiting-a-page/string.overflow.builder';
import { UserRolesUtils } from '@app/core/permissions/user.roles.utils';
import { Utils } from './utils';

describe('Utils', () => {
  it('paginates lists, picks fields and checks that records are complete', () => {
    const list = Array.from({ length: 25 }, (_, index) => index + 1);
    // Page 3 would cover indexes 20 to 29, of which five exist; page 4 starts past the end and is
    // empty.
    expect([Utils.paginate(list, 3, 10), Utils.paginate(list, 4, 10)]).toEqual([[21, 22, 23, 24, 25], []]);
    // The result follows the key order of the record, not that of the names.
    expect(Object.keys(Utils.pick(['b', 'a'], { a: 1, b: 2, c: 3 }))).toEqual(['a', 'b']);
    expect(Utils.isObjectComplete({ a: 0, address: { city: '' } }, ['a'])).toBe(true);
    expect(Utils.isObjectComplete({ address: { city: '' } }, ['address.city'])).toBe(false);
  });

  it('masks most of an email address and a phone number', () => {
    expect(Utils.maskEmail('mara@northgate.example')).toBe('m••••a@northgate.example');
    // A dash marks where the country code ends; without one, only the plus sign stays readable in
    // front.
    expect(Utils.maskPhone('+44-7700900218')).toBe('+44 •••••••218');
    expect(Utils.maskPhone('+447700900218')).toBe('+•••••••••218');
    expect([Utils.maskEmail(null), Utils.maskPhone('')]).toEqual(['', '']);
  });

  it('returns empty text for an invalid date', () => {
    expect([Utils.getMonth(2), Utils.getOrdinalNumeral(22)]).toEqual(['March', '22nd']);
    expect([Utils.getMonth(NaN), Utils.getOrdinalNumeral(NaN), Utils.formatDateToYYYYMMDD(new Date(NaN))]).toEqual([
      '',
      '',
      '',
    ]);
  });

  it('fits words into lines', () => {
    const short = new StringOverflowBuilder(10);
    // Each call adds a text and takes out one line, so a long text comes out over later calls:
    // "again" waits until the third, where it still fits with "x yz" in 10 characters.
    const lines = ['hello world again', 'x', 'yz'].map((text) => short.appendAndPop(text));
    expect(lines).toEqual(['hello ', 'world ', 'again x yz']);
    expect(new StringOverflowBuilder(35).appendAndPop('Flat 3/B, Main-St.')).toBe('Flat 3 B  Main St ');
    const long = new StringOverflowBuilder(4);
    // Empty texts add nothing and just take out what is left, here ten letters at up to four a
    // line.
    expect(['lighthouse', '', ''].map((text) => long.appendAndPop(text).trim()).join('')).toBe('lighthouse');
  });

  it('lists changed fields at every depth', () => {
    const compare = new DeepCompare();
    expect(compare.getUpdatedFields({ a: 1, b: { c: 2 } }, { a: 1, b: { c: 3 } })).toEqual([
      { field: 'c', changes: { oldValue: 2, newValue: 3 } },
    ]);
    expect(compare.deepCompare({ a: 1 }, { a: '1' })).toBe(false);
    expect(compare.deepCompare({ a: [1, { b: 2 }] }, { a: [1, { b: 2 }] })).toBe(true);
  });
});

it('formats the names of permissions, and collects them until they are cleared', () => {
  const name = (accessLevel: string, permission: string) =>
    UserRolesUtils.createUserRolesFromIPermission([{ accessLevel, permission } as FormattedPermission]);
  // Names that were collected earlier would otherwise appear in the first result.
  UserRolesUtils.cleanFormattedRoles();
  name('read', 'Bank Accounts');
  expect(name('write', 'Send Money')).toEqual(['READ_BANK_ACCOUNTS', 'WRITE_SEND_MONEY']);
  UserRolesUtils.cleanFormattedRoles();
  expect(name('approve', 'Cards')).toEqual(['APPROVE_CARDS']);
});
