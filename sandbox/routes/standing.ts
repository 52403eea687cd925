import { EClientStatus } from '../../src/app/core/session/company';

import type { World } from '../world';

export function endSessions({ people, sessions }: World, companyId: number | undefined): void {
  const own = people.filter(({ record }) => record.companyId === companyId).map(({ record }) => record.id);
  for (const [token, id] of sessions) if (own.includes(id)) sessions.delete(token);
}

/** Where a company stands, in all that is kept about it. Only those of an active one stay signed in. */
export function setStanding(world: World, companyId: number | undefined, status: EClientStatus): void {
  const review = world.onboarding.get(companyId!);
  if (review) review.company = { ...review.company, status };
  for (const { record } of world.people) {
    if (record.companyId !== companyId) continue;
    record.company = { ...record.company!, status };
  }
  if (status !== EClientStatus.ACTIVE) endSessions(world, companyId);
}
