/*
 * Carries out the approval or rejection of a company and brings the local state in line with it.
 * Both go through setPlatformAccess, which checks that the reviewed values are unchanged, sends
 * the decision, then updates the record under review and the active client in the store. A
 * rejection first collects a reason in a panel and, for one particular reason, marks the profile
 * as an individual's beforehand. One onceOnly instance serves all these requests and supplies the
 * busy signal. The function calls inject, so it needs an injection context.
 */
import { type Signal, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import { onceOnly } from '@app/core/requests/once.only';
import { individualProfileRejectReason } from '@app/domain/onboarding/onboarding.data';
import { EOnboardingStatusV4, type OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { updateActiveUserObject } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { reviewedValues } from '../reviewed.values';
import { CompanyUnderReview } from '../company.under.review';

const { APPROVED, REJECTED } = EOnboardingStatusV4;

export interface PlatformAccess {
  readonly busy: Signal<boolean>;
  approveProfile(applicant: OnboardingRecord): Promise<void>;
  /** Resolves once the panel has closed, to whether a reason was handled. */
  rejectProfile(applicant: OnboardingRecord, preSetReason?: string): Promise<boolean>;
}

/** The two decisions of a review, which give a company access to the platform or keep it out. */
export function platformAccess(): PlatformAccess {
  const onboarding = inject(OnboardingService);
  const review = inject(CompanyUnderReview);
  const panels = inject(PanelService);
  const loader = inject(LoaderService);
  const toaster = inject(ToasterService);
  const store = inject(Store);
  const user = store.selectSignal(getActiveUserObject);
  const takeTurn = inTurn();
  const deciding = onceOnly();

  // Failures end in a toast and a reload, so the promise resolves either way and callers can't
  // tell the outcome from it.
  async function setPlatformAccess(shown: OnboardingRecord, access: 'grant' | 'revoke', reason?: string) {
    const { companyId } = shown;
    const status = access === 'grant' ? APPROVED : REJECTED;
    const message = access === 'grant' ? 'Access granted successfully.' : 'Access revoked successfully.';
    loader.setBusy();
    try {
      // The id from check is the one that send uses. In send, a null or undefined response is
      // turned into true, so that a request without a result still yields a value.
      await deciding.run({
        record: ['platform access', companyId],
        check: () =>
          review.ensureUnchanged(companyId, { shown, selectPart: (record) => record, dependsOn: reviewedValues }),
        // This also changes whether the client's own record is verified.
        send: (id) =>
          takeTurn(
            ['client', user()?.id],
            async () => (await firstValueFrom(onboarding.updateAccess(id, access, reason))) ?? true,
          ),
        // Answers from a freshly loaded record whether the decision has already taken effect: the
        // record if its status is the wanted one, otherwise undefined.
        resultIfDone: async () => {
          const { onboardingData } = await onboarding.getCompanyV4(companyId);
          return onboardingData.status === status ? onboardingData : undefined;
        },
        message,
      });
      review.applyChanges(companyId, { status });
      // Read again after the request, since another client may have become active. Comparing the
      // company ids keeps this decision from being written to that client.
      const client = user();
      if (client?.company && client.companyId === companyId) {
        // Copies the client and its company instead of changing them, because objects from the
        // store must not be mutated. A grant sets isKYBDone to true, a revocation to false.
        const company = { ...client.company, isKYBDone: access === 'grant' };
        store.dispatch(updateActiveUserObject({ user: { ...client, company } }));
      }
      toaster.success(message);
    } catch (failure) {
      toaster.error(messageOf(failure));
      // A colleague may have changed something that the decision is based on.
      review.reload(companyId);
    } finally {
      loader.unsetBusy();
    }
  }

  /** Marks the profile as an individual's. Returns the updated record, or the unchanged one if that failed. */
  async function markAsIndividual(shown: OnboardingRecord): Promise<OnboardingRecord> {
    const isIndividualProfile = true;
    try {
      const { companyId } = shown;
      const response = await review.save(companyId, () =>
        deciding.run({
          record: ['profile type', companyId],
          check: () =>
            review.ensureUnchanged(companyId, { shown, selectPart: (record) => record, dependsOn: reviewedValues }),
          send: (id) => onboarding.updateCompanyDetails(id, { isIndividualProfile }),
          resultIfDone: async () => {
            const current = await onboarding.getCompanyV4(companyId);
            return current.onboardingData.company?.isIndividualProfile ? current : undefined;
          },
        }),
      );
      toaster.success('Company details updated');
      // A response without a record falls back to the one passed in.
      return response.onboardingData ?? shown;
    } catch (failure) {
      toaster.error(messageOf(failure));
      // The failure has been reported, and the rejection goes on with the record as it was.
      return shown;
    }
  }

  return {
    busy: deciding.busy,
    approveProfile: (applicant) => setPlatformAccess(applicant, 'grant'),
    rejectProfile(applicant, preSetReason = '') {
      // Stays false if the panel is closed without a submitted reason.
      let isHandled = false;
      const panel = panels.open(
        () => lazy(import('./reject-profile-modal.component')).then((m) => m.RejectProfileModalComponent),
        {
          inputs: { preSetReason, company: applicant.company?.name },
          outputs: {
            onSubmit: async (reason) => {
              // An empty reason is ignored and the panel stays open.
              if (!reason) return;
              panel.set({ busy: true });
              const isIndividual = reason === individualProfileRejectReason;
              // The updated record has to be used from here on. reviewedValues includes
              // isIndividualProfile, so with the old record the change just made would differ from
              // the stored value and look like somebody else's.
              const shown = isIndividual ? await markAsIndividual(applicant) : applicant;
              await setPlatformAccess(shown, 'revoke', reason);
              // Set before the panel closes, because the returned promise reads it at that moment.
              // It's true after a failed revocation as well, as setPlatformAccess doesn't throw.
              isHandled = true;
              panel.close();
            },
          },
        },
      );
      return new Promise((resolve) => panel.closed.subscribe(() => resolve(isHandled)));
    },
  };
}
