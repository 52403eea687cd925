import { computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { OnceOnly } from '@app/core/requests/once.only';
import { getCompanyId } from '@app/core/session/session.selector';
import {
  type CompanyUpdateBatch,
  EPostActionRq,
  type OnboardingAnswer,
  type OnboardingRecord,
} from './onboarding.record';
import { OnboardingService } from './onboarding.service';
import { refreshLocalisedOnboardingDocuments, setOnboardingData, updateOnboardingData } from './onboarding.v4.action';

/** What is saved. A form that is saved whole lays its edits over the record as it is by now. */
type Section = CompanyUpdateBatch | ((now: Partial<OnboardingRecord>) => CompanyUpdateBatch);

interface SaveOptions {
  /** The record in the answer stands in for the one that is held. */
  replace?: boolean;
  /** The change may change which documents are asked for. */
  refresh?: boolean;
}

/** Saves sections of the company's onboarding and takes the answer into the store. */
export function companySaves() {
  const onboarding = inject(OnboardingService);
  const once = inject(OnceOnly);
  const store = inject(Store);
  const toaster = inject(ToasterService);
  const ownCompanyId = store.selectSignal(getCompanyId);
  const running = signal(0);

  const read = (companyId: number | string) => firstValueFrom(onboarding.getOnboardingData({ companyId }));

  /** Additions must not be made twice when an answer is lost; everything else can be sent again. */
  function request(companyId: number | string, batch: CompanyUpdateBatch): Promise<OnboardingAnswer> {
    const send = () => firstValueFrom(onboarding.saveOnboardingData({ companyId, ...batch }));
    if (!addsRecords(batch)) return send();
    const made = async () => {
      const answer = await read(companyId);
      return recordsOf(answer.onboardingData).map((id) => ({ ...answer, id }));
    };
    return once.run({ what: ['onboarding', companyId, batch], send, made });
  }

  /** Fails as the request did. */
  async function send(section: Section, { replace, refresh }: SaveOptions = {}, id?: number | string) {
    const companyId = id ?? ownCompanyId()!;
    running.update((count) => count + 1);
    try {
      const batch = typeof section === 'function' ? section((await read(companyId)).onboardingData ?? {}) : section;
      const { onboardingData } = await request(companyId, batch);
      store.dispatch((replace ? setOnboardingData : updateOnboardingData)({ onboardingData }));
      if (refresh) store.dispatch(refreshLocalisedOnboardingDocuments({ companyId }));
    } finally {
      running.update((count) => count - 1);
    }
  }

  return {
    busy: computed(() => running() > 0),
    send,
    /** Gives whether it was saved; else a notice has told why not. */
    async save(section: Section, options?: SaveOptions): Promise<boolean> {
      try {
        await send(section, options);
        return true;
      } catch (failure) {
        toaster.error(messageOf(failure));
        return false;
      }
    },
  };
}

function addsRecords(batch: CompanyUpdateBatch): boolean {
  return Object.values(batch)
    .filter(Array.isArray)
    .some((entries) => entries.some((entry) => entry?.action === EPostActionRq.ADD));
}

/** A name for each record that a save can add. */
function recordsOf({ company, companyDocuments = [], shareholders = [] }: OnboardingRecord): string[] {
  return [
    ...(company?.addresses ?? []).map(({ type }) => `address ${type}`),
    ...companyDocuments.map(({ id }) => `document ${id}`),
    ...shareholders.flatMap(({ id, verification }) => [
      `owner ${id}`,
      ...(verification?.documents ?? []).map((document) => `document ${document.id} of ${id}`),
    ]),
  ];
}
