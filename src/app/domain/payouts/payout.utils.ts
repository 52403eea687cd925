import { partners } from '@app/domain/banks/partners';

export interface PayoutVendor {
  label: string;
  /** The payment mode that chooses it. */
  code: string;
}

export const PayoutUtils = {
  /** Who can carry this currency, in the order in which they are offered. Any amount is carried today. */
  getSupportedVendors(_amount: number, currency: string): PayoutVendor[] {
    return partners.filter(({ pays }) => pays?.(currency)).map(({ name: label, code }) => ({ label, code }));
  },
};
