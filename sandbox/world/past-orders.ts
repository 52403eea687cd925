import type { StoredOrder } from './transfers';

const DAY = 24 * 60 * 60 * 1000;
const YEARS = 3;

/** Most past orders are completed, a few ended differently. */
function endStateOf(index: number): Partial<StoredOrder> {
  if (index % 5 === 0)
    return { exchangeLaterStatus: index % 20 ? 'complete' : 'incomplete', transactionState: 'complete' };
  return { transactionState: index % 61 ? 'outward_remittance_complete' : 'refunded', archive: index % 83 === 0 };
}

/**
 * Orders of the last years, newest first, each with the client and recipient of one of the given orders. All have the
 * same fields in the same order, which keeps searches through long lists fast.
 */
export function createPastOrders(sampleOrders: readonly StoredOrder[], count: number): StoredOrder[] {
  return Array.from({ length: count }, (_, index) => {
    const sample = sampleOrders[index % sampleOrders.length];
    const { transactionState, exchangeLaterStatus, archive = false } = endStateOf(index);
    const amountFrom = 500 + ((index * 7_919) % 4_800_000) / 100;
    const isRefunded = transactionState === 'refunded';
    const createdAt = new Date(Date.now() - 3 * DAY - (index * YEARS * 365 * DAY) / count).toISOString();
    return {
      id: 1_000_001 + index,
      reference: `${exchangeLaterStatus ? 'EL' : 'EN'}-${1_000_000 - index}`,
      status: 'deposit_recorded',
      transactionState,
      exchangeLaterStatus,
      refunds: isRefunded ? [{ amount: amountFrom, currency: sample.currencyFrom }] : undefined,
      isLiveRate: !exchangeLaterStatus,
      archive,
      createdAt,
      updatedAt: createdAt,
      currencyFrom: sample.currencyFrom,
      currencyFromId: sample.currencyFromId,
      currencyTo: sample.currencyTo,
      currencyToId: sample.currencyToId,
      amountFrom,
      amountTo: Math.round(amountFrom * sample.rate * 100) / 100,
      rate: sample.rate,
      executedRate: sample.rate,
      companyId: sample.companyId,
      userRecordId: sample.userRecordId,
      userRecord: sample.userRecord,
      deliverToWallet: false,
      isInitiatedFromWallet: index % 3 === 1,
      inwardTransactionConfirmedAt: createdAt,
      depositAccount: sample.depositAccount,
      depositAccountId: sample.depositAccountId,
      accountTo: sample.accountTo,
    };
  });
}
