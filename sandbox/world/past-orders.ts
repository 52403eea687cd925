import type { PaidOrder } from './transfers';

const DAY = 24 * 60 * 60 * 1000;
const YEARS = 3;

/** Most orders of the past are done; a few came to another end. */
function endOf(index: number): Partial<PaidOrder> {
  if (index % 5 === 0)
    return {
      isLiveRate: false,
      exchangeLaterStatus: index % 20 ? 'complete' : 'incomplete',
      transactionState: 'complete',
    };
  if (index % 61 === 0) return { transactionState: 'refunded' };
  return index % 83 === 0 ? { archive: true } : {};
}

/** Orders of the last years, each like one of those given. The newest first. */
export function createPastOrders(like: readonly PaidOrder[], count: number): PaidOrder[] {
  const done = { status: 'deposit_recorded', transactionState: 'outward_remittance_complete' } as const;
  return Array.from({ length: count }, (_, index) => {
    const one = like[index % like.length];
    const amountFrom = 500 + ((index * 7_919) % 4_800_000) / 100;
    const createdAt = new Date(Date.now() - 3 * DAY - (index * YEARS * 365 * DAY) / count).toISOString();
    const end = endOf(index);
    return {
      ...one,
      ...done,
      ...end,
      ...{ id: 1_000_001 + index, reference: `${end.exchangeLaterStatus ? 'EL' : 'EN'}-${1_000_000 - index}` },
      ...{ amountFrom, amountTo: Math.round(amountFrom * one.rate * 100) / 100, createdAt, updatedAt: createdAt },
    };
  });
}
