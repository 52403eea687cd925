/*
 * Checks which obstacle, if any, stands between a viewer and an action on a bank account. Each row
 * names a situation, an action, a viewer, an account and the expected obstacle, where undefined
 * means allowed. The viewers are variations of one client who may do everything, so a row differs
 * only in what it tests.
 */
import { AccountAction, BeneficiaryAccount, ActionObstacle, Viewer, actionObstacle } from './account.rules';

const account = { id: 1, adminVerified: 'approved' } as BeneficiaryAccount;
const client: Viewer = { allowEdit: true, isAdmin: false, hasPermission: () => true };
/**
 * Keeps allowEdit from the client, so an operator is refused payments but can still change
 * accounts.
 */
const operator = { ...client, isAdmin: true };
const pendingAccount: BeneficiaryAccount = { ...account, adminVerified: 'pending' };
const withoutBankPayouts = { ...client, settings: { bankOutDisabled: true } };
const blocked = { ...client, settings: { blockBeneficiary: true } };
const withoutWalletPayouts = { ...client, settings: { walletOutDisabled: true } };

// The same switch gives different results because actions differ in payment kind: with wallet
// payouts off, sendMoney passes as "toAccount", while sendMoneyWallet stops as
// "fromWalletToAccount". Approval matters only to payments, so a pending account can be edited but
// not paid.
it.each<[string, AccountAction, Viewer, BeneficiaryAccount, ActionObstacle | undefined]>([
  ['all is well', 'sendMoney', client, account, undefined],
  ['the permission is missing', 'sendMoney', { ...client, hasPermission: () => false }, account, 'user'],
  ['an operator looks at a client’s account', 'withdrawMoneyWallet', operator, account, 'user'],
  ['payouts to bank accounts are off', 'sendMoney', withoutBankPayouts, account, 'company'],
  ['payouts to bank accounts are off', 'withdrawMoneyAccount', withoutBankPayouts, account, 'company'],
  ['payouts to bank accounts are off', 'withdrawMoneyWallet', withoutBankPayouts, account, 'company'],
  ['payouts from wallets are off', 'sendMoney', withoutWalletPayouts, account, undefined],
  ['payouts from wallets are off', 'sendMoneyWallet', withoutWalletPayouts, account, 'company'],
  ['payouts from wallets are off', 'withdrawMoneyWallet', withoutWalletPayouts, account, 'company'],
  ['payouts from wallets are off', 'withdrawMoneyAccount', withoutWalletPayouts, account, undefined],
  [
    'recipients are blocked, and the account is someone else’s',
    'sendMoney',
    blocked,
    { ...account, isSelfAccount: false },
    'company',
  ],
  [
    'recipients are blocked, but the account is the client’s own',
    'sendMoney',
    blocked,
    { ...account, isSelfAccount: true },
    undefined,
  ],
  ['the account is waiting for approval', 'withdrawMoneyAccount', client, pendingAccount, 'approval'],
  ['the account is waiting for approval', 'editAccount', client, pendingAccount, undefined],
  ['an operator may edit', 'deleteAccount', operator, account, undefined],
  ['the list is read only', 'editAccount', { ...client, allowEdit: false }, account, 'user'],
])('when %s, knows whether to allow "%s"', (_, action, viewer, subject, obstacle) => {
  expect(actionObstacle(action, subject, viewer)).toBe(obstacle);
});
