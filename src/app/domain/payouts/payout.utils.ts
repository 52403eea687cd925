import { partners } from '@app/domain/banks/partners';

export interface PayoutVendor {
  label: string;
  /** The payment mode that selects this vendor. */
  code: string;
}

export const PayoutUtils = {
  /** The vendors that can pay out this currency, in the order in which they are offered. Currently, they take any amount. */
  getSupportedVendors(_amount: number, currency: string): PayoutVendor[] {
    return partners.filter(({ pays }) => pays?.(currency)).map(({ name: label, code }) => ({ label, code }));
  },
};
