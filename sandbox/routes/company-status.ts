import { Company, type EClientStatus } from '../../src/app/core/session/company';

import type { World } from '../world';

export function endSessions({ people, sessions }: World, companyId: number | undefined): void {
  const userIds = people.filter(({ record }) => record.companyId === companyId).map(({ record }) => record.id);
  for (const [token, id] of sessions) if (userIds.includes(id)) sessions.delete(token);
}

/** Sets a company's status in all its records. If that locks the company out, its users are signed out. */
export function setCompanyStatus(world: World, companyId: number | undefined, status: EClientStatus): void {
  const onboarding = world.onboarding.get(companyId!);
  if (onboarding) onboarding.company = { ...onboarding.company, status };
  for (const { record } of world.people) {
    if (record.companyId !== companyId) continue;
    record.company = { ...record.company!, status };
  }
  if (Company.lockoutReason(status)) endSessions(world, companyId);
}

/**
 * Sets whether a company has passed its checks. If that is taken back, its users are signed out, and the next sign-in
 * takes them where they can see what to do.
 */
export function setVerified(world: World, companyId: number | undefined, isKYBDone: boolean): void {
  const users = world.people.filter(({ record }) => record.companyId === companyId);
  const isWithdrawn = !isKYBDone && users.some(({ record }) => record.company?.isKYBDone);
  for (const { record } of users) record.company = { ...record.company!, isKYBDone };
  if (isWithdrawn) endSessions(world, companyId);
}
