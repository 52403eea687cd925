import type { BankAccount, Wallet, WalletAccount } from './wallet';

export type BankAccountStatus = 'ACTIVE' | 'CLOSED' | 'TERMINATED';

const isOpen = { ACTIVE: true, CLOSED: false, TERMINATED: false } satisfies Record<BankAccountStatus, boolean>;

/** Whether a bank account still takes and sends payments. Its status comes in any letters; one that never had one is open. */
export const isAccountOpen = ({ status }: Pick<BankAccount, 'status'>): boolean =>
  !status || (isOpen[status.toUpperCase() as BankAccountStatus] ?? false);

/** Those of a wallet that take payments: one that is closed leaves room for another. */
export const openAccounts = ({ walletAccounts = [] }: Pick<Wallet, 'walletAccounts'>): WalletAccount[] =>
  walletAccounts.filter(({ virtualAccount }) => isAccountOpen(virtualAccount));
