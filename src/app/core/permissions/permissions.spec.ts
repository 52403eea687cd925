/*
 * Checks which permission names open which actions, flags and menu entries, and how a control
 * looks to someone without the name it asks for. The first two groups pass lists from
 * `ClientPermissions` and `CorePermission` through `grants`, where one shared name is enough. The
 * menu group compares the lists attached to back-office addresses, and the last test renders a
 * guarded button. The permission names are plain strings, so renaming one means changing it in the
 * lists and here.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NgxPermissionsModule } from 'ngx-permissions';

import { menuEntryOf } from '@app/core/pages/admin.menu';
import { AppDataService } from './app-data.service';
import { ClientPermissions } from './client.permissions';
import { CorePermission } from './core.permissions';

/**
 * Holding one of the listed names is enough, and names must match exactly: "WRITE_X" doesn't
 * satisfy a list with only "WRITE_APPROVE_X". An empty list grants nothing.
 */
const grants = (names: string[], ...permissions: string[]) => names.some((name) => permissions.includes(name));

describe('client permissions', () => {
  // The `false` rows matter as much as the others. "WRITE_ALL" opens the key `ALL` but not
  // `SHOW_CARD_MENU`, so a caller that wants both has to combine the lists. Someone who can only
  // request a payment to an account must not be able to approve it.
  it.each([
    ['READ_CARDS', 'SHOW_CARD_MENU', true],
    ['READ_CARDS', 'WRITE_CARD_MENU', false],
    ['WRITE_ALL', 'ALL', true],
    ['WRITE_ALL', 'SHOW_CARD_MENU', false],
    ['WRITE_APPROVE_MAKE_PAYMENT_TO_ACCOUNT', 'MAKE_PAYMENT_TO_ACCOUNT', true],
    ['WRITE_APPROVE_MAKE_PAYMENT_TO_ACCOUNT', 'APPROVE_MAKE_PAYMENT_ACCOUNT', true],
    ['WRITE_APPROVE_MAKE_PAYMENT_TO_ANOTHER_BUSINESS', 'MAKE_PAYMENT_TO_WALLET', true],
    ['WRITE_APPROVE_MAKE_PAYMENT_TO_ANOTHER_BUSINESS', 'APPROVE_MAKE_PAYMENT_TO_WALLET', true],
    ['WRITE_MAKE_PAYMENT_TO_ACCOUNT', 'APPROVE_MAKE_PAYMENT_ACCOUNT', false],
  ] as const)('%s grants %s: %s', (permission, key, expected) => {
    expect(grants(ClientPermissions[key], permission)).toBe(expected);
  });
});

describe('permission flags', () => {
  it('let a member with "Write & approve" pay and see the approval queue', () => {
    const permission = 'WRITE_APPROVE_MAKE_PAYMENT_TO_ACCOUNT';
    expect(grants(CorePermission.makePaymentToAccount, permission)).toBe(true);
    expect(grants(CorePermission.showApprovalQueue, permission)).toBe(true);
    // The permission covers payments to accounts only, so the wallet flag has to stay closed.
    expect(grants(CorePermission.makePaymentToWallet, permission)).toBe(false);
  });

  it.each([
    ['WRITE_MAKE_PAYMENT_TO_ACCOUNT', true],
    ['WRITE_ADD_WALLETS', true],
    ['READ_EWALLETS', false],
  ])('show the approval queue to members who can request something there: %s %s', (permission, expected) =>
    expect(grants(CorePermission.showApprovalQueue, permission)).toBe(expected),
  );

  it('open everything to a role with all permissions', () => {
    // Collects the flags whose list lacks "WRITE_ALL", so a failure names them. A new flag in
    // `CorePermission` needs that name in its list.
    const closed = Object.entries(CorePermission).filter(([, names]) => !grants(names, 'WRITE_ALL'));
    expect(closed).toEqual([]);
  });
});

describe('back-office menu', () => {
  it.each([
    ['/admin/users/business/:reference', CorePermission.showOnboarding],
    ['/admin/v2/users/business/:reference', CorePermission.showOnboarding],
    ['/admin/transactions', CorePermission.showTransaction],
    ['/admin/transactions/wallet', CorePermission.showWalletTransactions],
    ['/admin/admin-users', CorePermission.showConfiguration],
    ['/admin/dashboard', undefined],
  ])('opens %s to holders of %o', (address, permissions) => {
    // The addresses are route patterns with `:reference` left in, not filled-in URLs. `toEqual`
    // compares the names in the lists, so an equal copy passes too.
    expect(menuEntryOf(address)?.permissions).toEqual(permissions);
  });

  it('has no entry for other addresses', () => expect(menuEntryOf('/admin/users')).toBeUndefined());
});

/**
 * The inputs on both sides of the button show whether the strategy reaches past the guarded
 * element.
 */
@Component({
  imports: [NgxPermissionsModule],
  template: `<input /><button *ngxPermissionsOnly="['A']; unauthorisedStrategy: 'disableElement'">Pay</button
    ><input />`,
})
class GuardedComponent {}

// No permissions are loaded, so "A" is missing and the strategy for unauthorised users applies.
it('disables the guarded control, and nothing beside it', async () => {
  TestBed.configureTestingModule({ imports: [NgxPermissionsModule.forRoot()] });
  // Creates the service before the component is rendered, so that whatever its constructor sets up
  // is in place when the directive runs.
  TestBed.inject(AppDataService);
  const fixture = TestBed.createComponent(GuardedComponent);
  await fixture.whenStable();
  const disabled = fixture.nativeElement.querySelectorAll('[disabled]');
  expect([...disabled].map(({ localName }) => localName)).toEqual(['button']);
});
