import { partnerOf, partners } from '@app/domain/banks/partners';
import { PayoutUtils } from './payout.utils';

/** The vendor names under which payouts wait for approval, by payment mode. */
export const approvalVendors: Readonly<Record<string, string>> = {
  manual: 'Manual',
  ...Object.fromEntries(partners.flatMap(({ code, queue }) => (queue ? [[code, queue]] : []))),
};

/** Whether a payout in this mode waits for approval instead of going out immediately. */
export const isQueuedMode = (mode: string): boolean => mode === 'manual' || partnerOf(mode)?.queue !== undefined;

const africanCurrencies = ['GHS', 'KES', 'UGX', 'NGN', 'ZAR'];

/** The partner from whose list the recipient's bank is selected, if the partner has its own bank codes. */
export function bankListOf(mode: string, currency: string): 'flutterwave' | 'fcmb' | null {
  if (mode === 'flutterwave' && africanCurrencies.includes(currency)) return 'flutterwave';
  return mode === 'fcmb' && currency === 'NGN' ? 'fcmb' : null;
}

/** All ways to make a payout in a currency. */
export function payoutModes(
  amount: number,
  currency: string,
  hasFcmbBanks: boolean,
): { name: string; value: string }[] {
  return [
    { name: 'Manual', value: 'manual' },
    { name: 'Escrow', value: 'escrow' },
    ...partners.filter((partner) => partner.isPayoutMode?.(currency)).map(({ code, name }) => ({ name, value: code })),
    ...(hasFcmbBanks && currency === 'NGN' ? [{ name: 'FCMB, by bank code', value: 'fcmb' }] : []),
    ...PayoutUtils.getSupportedVendors(amount, currency).map(({ label, code }) => ({ name: label, value: code })),
  ];
}
