/*
 * Puts one interface for reading, changing and linking documents in front of three kinds of
 * access. The services are injected once in `shelves`, which therefore has to run in an injection
 * context; the shelves themselves can be created later. With a session, documents come from the
 * store and changes go through `companySaves`. With a verification link, both come and go through
 * the onboarding service, authorised by the token.
 */
import { Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { type Observable, firstValueFrom } from 'rxjs';

import { OnceOnly } from '@app/core/requests/once.only';
import type { SubmittedDocument } from '@app/domain/documents/document';
import { companySaves } from '@app/domain/onboarding/company.saves';
import { type BatchEntry, EPostActionRq, type ShareholderDocument } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import {
  getOnboardingCompanyDocuments,
  getOnboardingShareholderDocuments,
} from '@app/domain/onboarding/onboarding.v4.selector';

type Id = number | string;

/** Access to the documents of a company or an owner. */
export interface DocumentShelf {
  documents: Signal<readonly SubmittedDocument[]>;
  change(entry: BatchEntry<SubmittedDocument>): Promise<void>;
  link(key: string): Observable<{ url?: string }>;
}

/** Creates shelves for a company's documents or those of one of its owners. */
export function shelves() {
  const onboarding = inject(OnboardingService);
  const once = inject(OnceOnly);
  const store = inject(Store);
  const saves = companySaves();
  // With `requireSync` the observable has to emit on subscription, otherwise this throws. In
  // return the signal has a value from the start and its type excludes undefined.
  const linked = toSignal(onboarding.shareholderDocuments$, { requireSync: true });

  return {
    ofCompany: (companyId: Id): DocumentShelf => ({
      documents: store.selectSignal(getOnboardingCompanyDocuments),
      change: (entry) => saves.send({ companyDocuments: [entry] }, {}, companyId),
      link: (key) => onboarding.generateFileDownloadLink(companyId, key),
    }),

    ofOwner: (companyId: Id, shareholderId: Id): DocumentShelf => ({
      documents: store.selectSignal(getOnboardingShareholderDocuments(shareholderId)),
      change: (entry) => saves.send({ shareholderDocuments: [withOwner(entry, shareholderId)] }, {}, companyId),
      link: (key) => onboarding.generateFileDownloadLink(companyId, key),
    }),

    /** For owners who came by a verification link and have no session. */
    ofLink: (token: string, shareholderId: Id): DocumentShelf => ({
      documents: linked,
      async change(entry) {
        const documents = [withOwner(entry, shareholderId)];
        const send = () => firstValueFrom(onboarding.updateCurrentShareholder({ token, documents }));
        const read = () => firstValueFrom(onboarding.getCurrentShareholder(token));
        // Each stored document is spread over the whole answer, so one entry has the document's
        // own fields as well as the `shareholderData` taken from the result below. An owner
        // without a verification gives an empty list.
        const made = async () => {
          const answer = await read();
          const held = answer.shareholderData.shareholder.verification?.documents ?? [];
          return held.map((one) => ({ ...answer, ...one }));
        };
        // Additions go through `once.run`, which gets a way to look up what is already stored.
        // Other actions, such as deletions, are sent directly.
        const isNew = entry.action === EPostActionRq.ADD;
        const { shareholderData } = await (isNew
          ? once.run({ what: [token, documents], send, existing: made, sent: entry.data })
          : send());
        onboarding.updateShareholderDataSubject(shareholderData);
      },
      link: (key) => onboarding.generateShareholderFileDownloadLink(key, token),
    }),
  };
}

function withOwner(entry: BatchEntry<SubmittedDocument>, shareholderId: Id): BatchEntry<ShareholderDocument> {
  // The owner's id is written last, so it replaces one already in the data. Both levels are
  // copied, which leaves the caller's entry unchanged.
  return { ...entry, data: { ...entry.data, shareholderId } };
}
