import { type Passage, type Road, paymentObstacle } from '../../src/app/domain/payments/payment.stops';
import { DELETED } from '../../src/app/domain/recipients/recipient.changes';
import type { Recipient } from '../../src/app/domain/wallets/recipient';

import { byId } from '../routes/paged';
import { refuse } from '../refuse';
import { frozenCents } from './locks';
import type { World } from '.';

/** Why a company's money can't take a road. `undefined` if it can. */
export function stopFor(world: World, road: Road, companyId: number | undefined, more: Passage = {}) {
  const { companySettings: settings, company } =
    world.people.find(({ record }) => record.companyId === companyId)?.record ?? {};
  return paymentObstacle(road, { settings, company, ...more });
}

export function demandRoad(world: World, road: Road, companyId: number | undefined, more?: Passage): void {
  const stop = stopFor(world, road, companyId, more);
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
  road: Road,
  { reference, companyId }: Payout,
  account?: Partial<Recipient> | null,
  isDisputed = false,
): string | undefined {
  const { ledger, recipients } = world.money;
  const paid = ledger.find((one) => one.reference === reference && Number(one.amount) < 0);
  const isFrozen = !!paid && frozenCents(world, paid.walletId) === Infinity;
  return stopFor(world, road, companyId, { isFrozen, isDisputed, recipient: byId(recipients, account?.id) });
}
