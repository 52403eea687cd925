import { AdminFooterSideMenus, AdminSideMenus } from '@app/core/pages/admin.menu';
import { ClientPermissions } from './client.permissions';
import { CorePermission } from './core.permissions';

const grants = (names: string[], ...held: string[]) => names.some((name) => held.includes(name));

describe('client permissions', () => {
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
  ] as const)('%s and %s: %s', (held, key, expected) => {
    expect(grants(ClientPermissions[key], held)).toBe(expected);
  });
});

describe('permission flags', () => {
  it('lets a member with "Write & approve" pay and see the approval queue', () => {
    const held = 'WRITE_APPROVE_MAKE_PAYMENT_TO_ACCOUNT';
    expect(grants(CorePermission.makePaymentToAccount, held)).toBe(true);
    expect(grants(CorePermission.showApprovalQueue, held)).toBe(true);
    expect(grants(CorePermission.makePaymentToWallet, held)).toBe(false);
  });

  it('opens everything to a role with all permissions', () => {
    const closed = Object.entries(CorePermission).filter(([, names]) => !grants(names, 'WRITE_ALL'));
    expect(closed).toEqual([]);
  });
});

describe('back-office menu', () => {
  const menus = [...AdminSideMenus, ...AdminFooterSideMenus];
  const groupOf = (address: string) =>
    menus.filter(({ submenus }) => submenus?.some(({ path }) => address.includes(path!))).map(({ title }) => title);

  it.each([
    ['/admin/users/business/:reference', 'Clients'],
    ['/admin/v2/users/business/:reference', 'Clients'],
    ['/admin/transactions/exchange', 'Orders'],
    ['/admin/admin-users', 'Manage'],
  ])('finds %s under %s', (address, group) => {
    expect(groupOf(address)).toEqual([group]);
  });

  it('gives every page one group, and none a path that covers others', () => {
    const pages = menus.flatMap(({ submenus = [] }) => submenus.map(({ path }) => path!));
    const covering = pages.filter((path) => !path || pages.filter((other) => other.includes(path)).length > 1);
    expect(covering).toEqual([]);
  });
});
