/*
 * Checks the matrix in which a role's permissions are shown and edited. The tests give the
 * component a role and a list of what can be granted, then read the rows, the form controls and
 * the summaries that it derives. Helpers build permissions from short strings and turn controls
 * back into short strings, so that expectations stay readable.
 */
import { TestBed } from '@angular/core/testing';

import type { TeamPermission } from '@app/core/permissions/client.team.permissions';
import { RolesPermissionsComponent } from './roles-permissions.component';

/**
 * Gives one entry per level, all with the same ID and name: 'read write' becomes two entries that
 * differ only in `accessLevel`.
 */
function permission(id: number, name: string, type: string, levels: string, parentId?: number): TeamPermission[] {
  return levels.split(' ').map((accessLevel) => ({ id, name, entityType: type, parentId, accessLevel }));
}

const payment = (levels: string) => permission(2, 'Make Payment To Account', 'button', levels, 1);
/**
 * Covers both kinds of screen. "Send Money" has two child permissions, which become its rows,
 * while "Cards" and "Transaction History" have none and get a row made from their own levels.
 */
const available = [
  ...permission(1, 'Send Money', 'menu', 'read write'),
  ...payment('write approve'),
  ...permission(3, 'At Lumra Rate', 'submenu', 'write', 1),
  ...permission(4, 'Cards', 'menu', 'read write'),
  ...permission(5, 'Transaction History', 'menu', 'read'),
];

describe('RolesPermissionsComponent', () => {
  function show(permissions: TeamPermission[], inputs: object = {}) {
    const fixture = TestBed.createComponent(RolesPermissionsComponent);
    // `inputs` is spread last, so a test can replace the role altogether, as the one for built-in
    // roles does.
    const allInputs = { role: { name: 'Payroll', permissions }, availablePermissions: available, ...inputs };
    for (const [name, value] of Object.entries(allInputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    return fixture.componentInstance;
  }
  // Control names consist of ID, type, name and level, joined by underscores. The level is
  // everything from the fourth part on, because `write_approve` contains an underscore itself:
  // '2_button_Make Payment To Account_write_approve' gives 'write_approve'. This works as long as
  // types and names have no underscore.
  const states = ({ permissionsForm }: RolesPermissionsComponent, id: number) =>
    Object.entries(permissionsForm().controls)
      .filter(([key]) => key.startsWith(`${id}_`))
      .map(
        ([key, { value, enabled }]) =>
          `${key.split('_').slice(3).join('_')}${value ? ' on' : ''}${enabled ? '' : ' locked'}`,
      );

  it('shows one screen for each top-level permission, with all its levels', () => {
    const screens = show([]).reArrangedPermissions();
    const options = screens.map(({ name, isBeta, childPermissions }) => [
      name,
      isBeta,
      ...childPermissions.map((row) => row.controls.map(({ accessLevel }) => accessLevel).join()),
    ]);
    // Some levels are added to those in `available`. The payment is a button that needs approval,
    // so it gets `write_approve` at the end. "At Lumra Rate" starts with `write` and isn't a
    // button, so `read` is put before it. "Send Money" has children, so its own levels make no
    // row.
    expect(options).toEqual([
      ['Send Money', false, 'write,approve,write_approve', 'read,write'],
      ['Cards', true, 'read,write'],
      ['Transaction History', false, 'read'],
    ]);
  });

  // Only the highest level that a role holds is ticked: `read` and `write` together tick `write`
  // alone. For the payment, `write` plus `approve` counts as `write_approve`, although no stored
  // entry has that level.
  it.each([
    ['no permission', [], ['write', 'approve', 'write_approve'], ['read', 'write']],
    ['one level of a permission', payment('write'), ['write on', 'approve', 'write_approve'], ['read', 'write']],
    [
      'both levels of a permission',
      payment('write approve'),
      ['write', 'approve', 'write_approve on'],
      ['read', 'write'],
    ],
    [
      'read access',
      permission(3, 'At Lumra Rate', 'submenu', 'read', 1),
      ['write', 'approve', 'write_approve'],
      ['read on', 'write'],
    ],
    [
      'read and write access',
      permission(3, 'At Lumra Rate', 'submenu', 'read write', 1),
      ['write', 'approve', 'write_approve'],
      ['read', 'write on'],
    ],
  ])('starts with the right options for a role that holds %s', (_, permissions, payments, rates) => {
    const matrix = show(permissions, { isEdit: true });
    expect([states(matrix, 2), states(matrix, 3)]).toEqual([payments, rates]);
  });

  // Each case leaves or sets one condition that locks the form. The last two pass `isEdit`, so
  // that the lock can only come from the role itself.
  it.each([
    ['the role is not being edited', {}],
    ['a built-in role', { isEdit: true, role: { name: 'CLIENT_READER', permissions: [] } }],
    ["the owner's role", { isEdit: true, isClientAdminRole: true }],
  ])('is locked for this reason: %s', (_, inputs) => {
    expect(show([], inputs).permissionsForm().disabled).toBe(true);
  });

  it('grants and revokes full access to a screen', () => {
    const matrix = show(payment('write'), { isEdit: true });
    matrix.toggleScreen('Send Money', { checked: true });
    expect(matrix.getToggleStatus('Send Money')).toBe(true);
    // Full access selects the highest option of each row and locks the others. The `write` that
    // the role already had stays ticked, but can't be changed while `write_approve` is on.
    expect(states(matrix, 2)).toEqual(['write on locked', 'approve locked', 'write_approve on']);
    expect(states(matrix, 3)).toEqual(['read locked', 'write on']);
    matrix.toggleScreen('Send Money', { checked: false });
    expect(matrix.getToggleStatus('Send Money')).toBe(false);
    // Revoking clears and unlocks everything, including the `write` that the role held at the
    // start. It doesn't go back to the earlier selection.
    expect([...states(matrix, 2), ...states(matrix, 3)]).toEqual([
      'write',
      'approve',
      'write_approve',
      'read',
      'write',
    ]);
  });

  // This screen offers nothing above `read`, so holding `read` is already full access. A fixed
  // comparison with `write` would fail here.
  it('recognises full access by the highest level on offer', () => {
    const history = permission(5, 'Transaction History', 'menu', 'read');
    expect([[], history].map((permissions) => show(permissions).getToggleStatus('Transaction History'))).toEqual([
      false,
      true,
    ]);
  });

  // All cases are about "Send Money", the first screen, with its rows for the payment and the
  // rate. Full access takes the top level in both: `write approve` for the payment, but just
  // `write` for the rate, which offers nothing higher.
  it.each([
    ['No access', []],
    ['Read only', permission(3, 'At Lumra Rate', 'submenu', 'read', 1)],
    ['Some access', payment('write')],
    ['Full access', [...payment('write approve'), ...permission(3, 'At Lumra Rate', 'submenu', 'write', 1)]],
  ])('summarises a screen as "%s"', (summary, permissions) => {
    const matrix = show(permissions);
    expect(matrix['summary'](matrix.reArrangedPermissions()[0])).toBe(summary);
  });

  it('locks the other options of a permission while one is selected', () => {
    const matrix = show([], { isEdit: true });
    // Index 1 is "Cards", whose only row offers `read` and then `write`. The control below belongs
    // to this same `read` option.
    const [read] = matrix.reArrangedPermissions()[1].childPermissions[0].controls;
    const checkbox = matrix.permissionsForm().controls['4_menu_Cards_read'];
    // Both steps use the same form, so the second one proves that clearing the option unlocks what
    // the first step locked.
    for (const [isSelected, expected] of [
      [true, ['read on', 'write locked']],
      [false, ['read', 'write']],
    ] as const) {
      // The value is set first, because the lock depends on whether the option is selected at the
      // time of the call.
      checkbox.setValue(isSelected);
      matrix.disableAlternateOptions(read);
      expect(states(matrix, 4)).toEqual(expected);
    }
  });
});
