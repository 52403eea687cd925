import type { PaidOrder } from './transfers';

const DAY = 24 * 60 * 60 * 1000;
const YEARS = 3;

/** Most past orders are completed, a few ended differently. */
function endOf(index: number): Partial<PaidOrder> {
  if (index % 5 === 0)
    return { exchangeLaterStatus: index % 20 ? 'complete' : 'incomplete', transactionState: 'complete' };
  return { transactionState: index % 61 ? 'outward_remittance_complete' : 'refunded', archive: index % 83 === 0 };
}

/**
 * Orders of the last years, newest first, each with the client and recipient of one of the given orders. All have the
 * same fields in the same order, which keeps searches through long lists fast.
 */
export function createPastOrders(like: readonly PaidOrder[], count: number): PaidOrder[] {
  return Array.from({ length: count }, (_, index) => {
    const one = like[index % like.length];
    const { transactionState, exchangeLaterStatus, archive = false } = endOf(index);
    const amountFrom = 500 + ((index * 7_919) % 4_800_000) / 100;
    const isRefunded = transactionState === 'refunded';
    const createdAt = new Date(Date.now() - 3 * DAY - (index * YEARS * 365 * DAY) / count).toISOString();
    return {
      id: 1_000_001 + index,
      reference: `${exchangeLaterStatus ? 'EL' : 'EN'}-${1_000_000 - index}`,
      status: 'deposit_recorded',
      transactionState,
      exchangeLaterStatus,
      refunds: isRefunded ? [{ amount: amountFrom, currency: one.currencyFrom }] : undefined,
      isLiveRate: !exchangeLaterStatus,
      archive,
      createdAt,
      updatedAt: createdAt,
      currencyFrom: one.currencyFrom,
      currencyFromId: one.currencyFromId,
      currencyTo: one.currencyTo,
      currencyToId: one.currencyToId,
      amountFrom,
      amountTo: Math.round(amountFrom * one.rate * 100) / 100,
      rate: one.rate,
      executedRate: one.rate,
      companyId: one.companyId,
      userRecordId: one.userRecordId,
      userRecord: one.userRecord,
      deliverToWallet: false,
      isInitiatedFromWallet: index % 3 === 1,
      inwardTransactionConfirmedAt: createdAt,
      depositAccount: one.depositAccount,
      depositAccountId: one.depositAccountId,
      accountTo: one.accountTo,
    };
  });
}
