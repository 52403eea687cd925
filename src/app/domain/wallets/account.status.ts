import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { BankAccount, Wallet, WalletAccount } from './wallet';

export type BankAccountStatus = 'ACTIVE' | 'CLOSED' | 'TERMINATED';

const isOpen = { ACTIVE: true, CLOSED: false, TERMINATED: false } satisfies Record<BankAccountStatus, boolean>;

/** Whether a bank account still takes and sends payments. The status may be in upper or lower case; without one, it's open. */
export const isAccountOpen = ({ status }: Pick<BankAccount, 'status'>): boolean =>
  !status || (isOpen[status.toUpperCase() as BankAccountStatus] ?? false);

/** The name of a status that isn't known here, which doesn't mean that the account is closed. Empty for other statuses. */
export const unknownStatusOf = ({ status }: Pick<BankAccount, 'status'>): string =>
  !status || status.toUpperCase() in isOpen ? '' : new EnumFormatterPipe().transform(status);

/** The accounts of a wallet that take payments. A closed account leaves room for another. */
export const openAccounts = ({ walletAccounts = [] }: Pick<Wallet, 'walletAccounts'>): WalletAccount[] =>
  walletAccounts.filter(({ virtualAccount }) => isAccountOpen(virtualAccount));
