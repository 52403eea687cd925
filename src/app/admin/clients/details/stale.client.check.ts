import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isSame } from '@app/core/helpers/changes';
import { ConflictError, isResponseLost } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import { EOnboardingStatusV4 } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { UpdateUser } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import { clientUpdater } from './client.updater';

type DependsOn = (client: UserRecord) => readonly unknown[];

/** The fields that decide whether the client may use the platform. */
export const accessValues: DependsOn = ({ company, profile }) => [
  ...[company?.status, !!company?.isKYBDone, !!profile?.isKYCDone],
];

/** What the client has declared about the person and the company. */
export const declaredPerson: DependsOn = ({ profile = {} }) => [
  ...[profile.firstName, profile.lastName, profile.email, profile.countryCode, profile.telephone],
  ...[profile.dob, profile.bvn, profile.address],
];
export const declaredCompany: DependsOn = ({ company }) => [
  ...[company?.companyName, company?.companyNumber, company?.companyType, company?.country],
  ...[company?.companyCategory, company?.companySubCategory, company?.companyWebsite, company?.incorporationDate],
];

/** Returns the client if its current record already has the wanted values. */
export function clientFinder() {
  const admin = inject(AdminService);
  return async (expected: UserRecord, dependsOn: DependsOn): Promise<UserRecord | undefined> => {
    const { user } = await firstValueFrom(admin.getUserDetails(expected.id));
    return isSame(dependsOn(user), dependsOn(expected)) ? user : undefined;
  };
}

/**
 * Reads a client's record again before a decision about the client. Changes are written to the lists and to the open client;
 * `show` is for callers that hold a separate copy.
 */
export function staleClientCheck() {
  const admin = inject(AdminService);
  const store = inject(Store);
  const updateClient = clientUpdater();
  return (shown: UserRecord, dependsOn: DependsOn, show?: (current: UserRecord) => unknown): Promise<Seen<number>> =>
    ensureUnchanged(shown.id, {
      recordLabel: 'client',
      shown,
      read: async () => (await firstValueFrom(admin.getUserDetails(shown.id))).user,
      dependsOn,
      show: (current) => {
        if (!current) return;
        updateClient(shown, current);
        store.dispatch(UpdateUser(current));
        show?.(current);
      },
    });
}

/**
 * Before a client is verified, warns once if its onboarding was rejected, which the client's own record doesn't show. The next
 * attempt goes ahead.
 */
export function rejectionCheck() {
  const onboarding = inject(OnboardingService);
  const warnedCompanyIds = new Set<unknown>();
  return async ({ companyId, company }: UserRecord): Promise<void> => {
    if (!companyId || warnedCompanyIds.has(companyId)) return;
    const response = await onboarding.getCompanyV4(companyId).catch((failure) => {
      // Not every client has an onboarding record, and not every operator may read it.
      if (isResponseLost(failure)) throw failure;
      return undefined;
    });
    if (response?.onboardingData.status !== EOnboardingStatusV4.REJECTED) return;
    warnedCompanyIds.add(companyId);
    const text = `${company?.companyName ?? 'This client'} was rejected during onboarding. To verify it anyway, press again.`;
    throw new ConflictError('client', text);
  };
}
