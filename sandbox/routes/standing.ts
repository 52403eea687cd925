import { EClientStatus } from '../../src/app/core/session/company';

import type { World } from '../world';

/** Where a company stands, in all that is kept about it. Only those of an active one stay signed in. */
export function setStanding(world: World, companyId: number | undefined, status: EClientStatus): void {
  const review = world.onboarding.get(companyId!);
  if (review) review.company = { ...review.company, status };
  for (const { record } of world.people) {
    if (record.companyId !== companyId) continue;
    record.company = { ...record.company!, status };
    if (status !== EClientStatus.ACTIVE)
      for (const [token, id] of world.sessions) if (id === record.id) world.sessions.delete(token);
  }
}
