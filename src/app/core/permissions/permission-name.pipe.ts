/*
 * Turns a permission's name, or its level if one is given, into the label to show, and falls back
 * to the name itself.
 */
import { Pipe, PipeTransform } from '@angular/core';

const levels: Record<string, string> = { write: 'Write', read: 'Read only' };
const paymentPermissions = ['Make Payment To Account', 'Make Payment To Another Business'];
const paymentLevels: Record<string, string> = {
  write: 'Write only',
  approve: 'Approve only',
  write_approve: 'Write & approve',
};
const onOffPermissions = ['Add Wallets', 'Add Funds', 'Add Account', 'Update Account', 'Delete Account'];

/** The name of a permission in the role editor, or of the level at which it's given. */
@Pipe({ name: 'permissionName' })
export class PermissionNamePipe implements PipeTransform {
  transform(name: string, accessLevel?: string | null, entityType?: string | null): string {
    const level = accessLevel ?? '';
    if (name === 'EWallets') return 'Accounts & Wallets';
    if (name === 'Collect Payment' && !level) return 'Pay by link';
    // Anything but a button is labelled by its level: "write" gives "Write", and a missing or
    // unknown level gives the name.
    if (entityType !== 'button') return levels[level] ?? name;
    if (paymentPermissions.includes(name)) return paymentLevels[level] ?? name;
    // On/off buttons ignore the level: "Add Funds" with "write" gives "Allow access".
    return onOffPermissions.includes(name) ? 'Allow access' : name;
  }
}
