/*
 * Works out the routing details of a wallet request from its stored data on each call, with the
 * queue flag read from the world's routing queue.
 */
import type { PaymentStep } from '../../src/app/domain/wallets/wallet.service';

import { PayoutUtils } from '../../src/app/domain/payouts/payout.utils';
import type { World } from '.';

const MINUTE = 60 * 1000;

/** Who could make the payout of a wallet request, its steps so far, and whether it waits to be routed. */
export function routingOf(world: World, reference: string) {
  const request = world.money.requests.find((request) => request.reference === reference);
  // An unknown reference yields empty details with the same fields instead of a refusal.
  if (!request) return { queuingStatus: null, bestProviders: [], paymentTracking: [] };
  const { amount, currency, createdAt, state } = request;
  const vendors = PayoutUtils.getSupportedVendors(Number(amount), currency.currencyName);
  // Steps are dated from the request's creation, so repeated calls give the same times.
  const step = (status: string, minutes: number): PaymentStep => ({
    status,
    createdAt: new Date(Date.parse(createdAt) + minutes * MINUTE).toISOString(),
  });
  // Fees are 0.45, 0.85 and 1.25 times the currency's units per dollar. Steps run newest first.
  return {
    queuingStatus: { isQueued: { paymentQueued: !!world.routingQueue.get(reference)?.paymentQueued } },
    bestProviders: vendors.slice(0, 3).map(({ label: name }, index) => ({
      name,
      fee: (0.45 + index * 0.4) * world.unitsPerDollar[currency.currencyName],
      duration: index ? '1 day' : 'Same day',
    })),
    paymentTracking: [
      ...(state === 'completed' ? [{ ...step('handed_to_bank', 9), provider: vendors[0]?.label }] : []),
      step('monitoring_passed', 1),
      step('requested_by_client', 0),
    ],
  };
}
