/** The ways to pay. Menus, pages and panels all use these names. */
export const paymentOptions = {
  atLumraRate: { title: 'Send at the Lumra rate', text: 'Converted on the way', icon: 'currency_exchange' },
  fromWallet: { title: 'Pay from a wallet', text: 'From a wallet in this currency', icon: 'account_balance_wallet' },
  fromBankAccount: { title: 'Pay from a bank account', text: 'From your account with Lumra', icon: 'account_balance' },
  betweenWallets: { title: 'Convert between wallets', text: 'From one currency into another', icon: 'swap_horiz' },
} as const;

/**
 * Returns a copy, so the shared option keeps its general text. With EUR the text becomes “From
 * your EUR wallet”. Without a code, or with an empty one, the general text stays.
 */
export function fromWalletIn(code?: string) {
  return { ...paymentOptions.fromWallet, ...(code && { text: `From your ${code} wallet` }) };
}

/**
 * Here the code is required, as the text is replaced in every case. Title and icon stay those of
 * the shared option.
 */
export function fromBankAccountIn(code: string) {
  return { ...paymentOptions.fromBankAccount, text: `From your ${code} account with Lumra` };
}
