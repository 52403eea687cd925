import { CLEARBANK_SUPPORTED_CURRENCY } from '@app/domain/banks/clearbank.utils';
import { partnerOf, partners } from '@app/domain/banks/partners';
import { PayoutUtils } from './payout.utils';

/** Under which vendor's name a payout waits for its approval. */
export const approvalVendors: Readonly<Record<string, string>> = {
  manual: 'Manual',
  ...Object.fromEntries(partners.flatMap(({ code, queue }) => (queue ? [[code, queue]] : []))),
};

/** Whether a payout in this mode waits for its approval, in place of going out at once. */
export const isQueuedMode = (mode: string): boolean => mode === 'manual' || partnerOf(mode)?.queue !== undefined;

const byFlutterwave = ['EUR', 'GBP', 'KES', 'NGN', 'UGX', 'ZAR', 'USD'];
const african = ['GHS', 'KES', 'UGX', 'NGN', 'ZAR'];

/** The partner whose list of banks the recipient's is chosen from, where it has codes of its own for them. */
export function bankListOf(mode: string, currency: string): 'flutterwave' | 'fcmb' | null {
  if (mode === 'flutterwave' && african.includes(currency)) return 'flutterwave';
  return mode === 'fcmb' && currency === 'NGN' ? 'fcmb' : null;
}

/** All ways in which a payout can be made in a currency. */
export function payoutModes(
  amount: number,
  currency: string,
  hasFcmbBanks: boolean,
): { name: string; value: string }[] {
  return [
    { name: 'Manual', value: 'manual' },
    { name: 'Escrow', value: 'escrow' },
    ...(CLEARBANK_SUPPORTED_CURRENCY.includes(currency) ? [{ name: 'Clearbank', value: 'clearbank' }] : []),
    ...(byFlutterwave.includes(currency) ? [{ name: 'Flutterwave', value: 'flutterwave' }] : []),
    ...(hasFcmbBanks && currency === 'NGN' ? [{ name: 'FCMB, by bank code', value: 'fcmb' }] : []),
    ...PayoutUtils.getSupportedVendors(amount, currency).map(({ label, code }) => ({ name: label, value: code })),
  ];
}
