import { Company, type EClientStatus } from '../../src/app/core/session/company';

import type { World } from '../world';

export function endSessions({ people, sessions }: World, companyId: number | undefined): void {
  const own = people.filter(({ record }) => record.companyId === companyId).map(({ record }) => record.id);
  for (const [token, id] of sessions) if (own.includes(id)) sessions.delete(token);
}

/** Where a company stands, in all that is kept about it. Those of one that is shut out do not stay signed in. */
export function setStanding(world: World, companyId: number | undefined, status: EClientStatus): void {
  const review = world.onboarding.get(companyId!);
  if (review) review.company = { ...review.company, status };
  for (const { record } of world.people) {
    if (record.companyId !== companyId) continue;
    record.company = { ...record.company!, status };
  }
  if (Company.lockoutReason(status)) endSessions(world, companyId);
}

/** Whether a company has passed its checks. Who loses that is signed out, and finds the way back at the next sign-in. */
export function setVerified(world: World, companyId: number | undefined, isKYBDone: boolean): void {
  const own = world.people.filter(({ record }) => record.companyId === companyId);
  const isTaken = !isKYBDone && own.some(({ record }) => record.company?.isKYBDone);
  for (const { record } of own) record.company = { ...record.company!, isKYBDone };
  if (isTaken) endSessions(world, companyId);
}
