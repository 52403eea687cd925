import { computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import { OnceOnly } from '@app/core/requests/once.only';
import { getCompanyId } from '@app/core/session/session.selector';
import {
  type CompanyUpdateBatch,
  EPostActionRq,
  type OnboardingResponse,
  type OnboardingRecord,
} from './onboarding.record';
import { OnboardingService } from './onboarding.service';
import { refreshLocalisedOnboardingDocuments, setOnboardingData, updateOnboardingData } from './onboarding.v4.action';

/** What to save. Forms that save all their fields pass a function, which applies the edits to the current record. */
type Section = CompanyUpdateBatch | ((current: Partial<OnboardingRecord>) => CompanyUpdateBatch);

interface SaveOptions {
  /** Whether the response replaces the stored record instead of being merged into it. */
  replace?: boolean;
  /** Whether the change may affect which documents are requested. */
  refresh?: boolean;
}

/** Saves sections of the company's onboarding and puts the response into the store. */
export function companySaves() {
  const onboarding = inject(OnboardingService);
  const once = inject(OnceOnly);
  const takeTurn = inTurn();
  const store = inject(Store);
  const toaster = inject(ToasterService);
  const ownCompanyId = store.selectSignal(getCompanyId);
  const runningSaves = signal(0);

  const read = (companyId: number | string) => firstValueFrom(onboarding.getOnboardingData({ companyId }));

  /** A lost response mustn't lead to a second addition; everything else can be sent again. */
  function request(companyId: number | string, batch: CompanyUpdateBatch): Promise<OnboardingResponse> {
    const send = () => firstValueFrom(onboarding.saveOnboardingData({ companyId, ...batch }));
    const sent = firstAddedRecord(batch);
    if (!sent) return send();
    const readRecords = async () => {
      const response = await read(companyId);
      return recordsOf(response.onboardingData).map((record) => ({ ...response, ...record }));
    };
    return once.run({ actionKey: ['onboarding', companyId, batch], send, existing: readRecords, sent });
  }

  /** Rejects with the request's error. */
  async function send(section: Section, { replace, refresh }: SaveOptions = {}, id?: number | string) {
    const companyId = id ?? ownCompanyId()!;
    runningSaves.update((count) => count + 1);
    try {
      const { onboardingData } = await takeTurn(['onboarding', companyId], async () => {
        const batch = typeof section === 'function' ? section((await read(companyId)).onboardingData ?? {}) : section;
        return request(companyId, batch);
      });
      store.dispatch((replace ? setOnboardingData : updateOnboardingData)({ onboardingData }));
      if (refresh) store.dispatch(refreshLocalisedOnboardingDocuments({ companyId }));
    } finally {
      runningSaves.update((count) => count - 1);
    }
  }

  return {
    busy: computed(() => runningSaves() > 0),
    send,
    /** Returns whether the section was saved; if not, a notice explains why. */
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

/** The first record that a save adds, keyed by its kind. */
function firstAddedRecord(batch: CompanyUpdateBatch): object | undefined {
  const { companyAddresses, companyDocuments, shareholders, shareholderDocuments } = batch;
  const entriesByKind = {
    address: companyAddresses,
    document: companyDocuments,
    owner: shareholders,
    proof: shareholderDocuments,
  };
  for (const [kind, entries] of Object.entries(entriesByKind)) {
    const added = entries?.find(({ action }) => action === EPostActionRq.ADD);
    if (added) return { [kind]: added.data };
  }
  return undefined;
}

/** All records of the kinds that a save can add. */
function recordsOf({ company, companyDocuments = [], shareholders = [] }: OnboardingRecord) {
  return [
    ...(company?.addresses ?? []).map((address) => ({ id: `address ${address.type}`, address })),
    ...companyDocuments.map((document) => ({ id: `document ${document.id}`, document })),
    ...shareholders.flatMap((owner) => [
      { id: `owner ${owner.id}`, owner },
      ...(owner.verification?.documents ?? []).map((proof) => ({
        id: `document ${proof.id} of ${owner.id}`,
        proof: { ...proof, shareholderId: owner.id },
      })),
    ]),
  ];
}
