import { type PaymentContext, type PaymentKind, paymentObstacle } from '../../src/app/domain/payments/payment.stops';
import { DELETED } from '../../src/app/domain/recipients/recipient.changes';
import type { Recipient } from '../../src/app/domain/wallets/recipient';

import { byId } from '../routes/paged';
import { refuse } from '../refuse';
import { frozenCents } from './locks';
import type { World } from '.';

/** Why a company can't make this kind of payment. `undefined` if it can. */
export function stopFor(
  world: World,
  paymentKind: PaymentKind,
  companyId: number | undefined,
  context: PaymentContext = {},
) {
  const { companySettings: settings, company } =
    world.people.find(({ record }) => record.companyId === companyId)?.record ?? {};
  return paymentObstacle(paymentKind, { settings, company, ...context });
}

export function demandPaymentAllowed(
  world: World,
  paymentKind: PaymentKind,
  companyId: number | undefined,
  context?: PaymentContext,
): void {
  const stop = stopFor(world, paymentKind, companyId, context);
  if (stop) refuse(409, stop);
}

/** The recipient of a payment, read before any money moves. Refuses a deleted one. */
export const demandRecipient = ({ money }: World, id: Recipient['id'] | null | undefined): Recipient =>
  byId(money.recipients, id ?? undefined) ?? refuse(409, DELETED);

interface Payout {
  reference: string;
  companyId?: number;
}

/** Like `stopFor`, for a payout: also checks the wallet that paid for it and the recipient as it is now. */
export function payoutStop(
  world: World,
  paymentKind: PaymentKind,
  { reference, companyId }: Payout,
  account?: Partial<Recipient> | null,
  isDisputed = false,
): string | undefined {
  const { ledger, recipients } = world.money;
  const payment = ledger.find((entry) => entry.reference === reference && Number(entry.amount) < 0);
  const isFrozen = !!payment && frozenCents(world, payment.walletId) === Infinity;
  return stopFor(world, paymentKind, companyId, { isFrozen, isDisputed, recipient: byId(recipients, account?.id) });
}
