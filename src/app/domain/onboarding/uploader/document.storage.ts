/*
 * Lets the upload components read, change and link documents without knowing whose they are or how
 * access is granted. `documentStorage` injects everything up front and so needs an injection
 * context, while the three factories it returns can be called at any time. Company and owner
 * changes go through `companySaves`; changes by verification link are queued here, and their
 * response is handed to the service to update the owner's data.
 */
import { Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { type Observable, firstValueFrom } from 'rxjs';

import { inTurn } from '@app/core/requests/in.turn';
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
export interface DocumentStorage {
  documents: Signal<readonly SubmittedDocument[]>;
  change(entry: BatchEntry<SubmittedDocument>): Promise<void>;
  link(key: string): Observable<{ url?: string }>;
}

/** Returns access to a company's documents, or to those of one of its owners. */
export function documentStorage() {
  const onboarding = inject(OnboardingService);
  const once = inject(OnceOnly);
  // Created once for each `documentStorage()` call and shared by the storages it returns, so that
  // two of them for the same owner use the same queue.
  const takeTurn = inTurn();
  const store = inject(Store);
  const saves = companySaves();
  const linkedDocuments = toSignal(onboarding.shareholderDocuments$, { requireSync: true });

  return {
    ofCompany: (companyId: Id): DocumentStorage => ({
      documents: store.selectSignal(getOnboardingCompanyDocuments),
      change: (entry) => saves.send({ companyDocuments: [entry] }, {}, companyId),
      link: (key) => onboarding.generateFileDownloadLink(companyId, key),
    }),

    ofOwner: (companyId: Id, shareholderId: Id): DocumentStorage => ({
      documents: store.selectSignal(getOnboardingShareholderDocuments(shareholderId)),
      change: (entry) => saves.send({ shareholderDocuments: [withOwner(entry, shareholderId)] }, {}, companyId),
      link: (key) => onboarding.generateFileDownloadLink(companyId, key),
    }),

    /** For owners who came by a verification link and have no session. */
    forVerificationLink: (token: string, shareholderId: Id): DocumentStorage => ({
      documents: linkedDocuments,
      async change(entry) {
        const documents = [withOwner(entry, shareholderId)];
        const send = () => firstValueFrom(onboarding.updateCurrentShareholder({ token, documents }));
        const read = () => firstValueFrom(onboarding.getCurrentShareholder(token));
        // Merging the response into each document gives an entry that can be compared as a
        // document and still offers `shareholderData`, which the code below destructures whichever
        // way the result came about.
        const readDocuments = async () => {
          const response = await read();
          const stored = response.shareholderData.shareholder.verification?.documents ?? [];
          return stored.map((document) => ({ ...response, ...document }));
        };
        const isNew = entry.action === EPostActionRq.ADD;
        // Changes for one owner take turns, because each response replaces the owner's data as a
        // whole. If additions 1 and 2 ran in parallel, a response listing just document 1 could
        // arrive last and hide document 2. The lookup for additions runs inside the turn too, so
        // it sees the effect of earlier changes.
        const { shareholderData } = await takeTurn(['owner', shareholderId], () =>
          isNew ? once.run({ actionKey: [token, documents], send, existing: readDocuments, sent: entry.data }) : send(),
        );
        onboarding.updateShareholderDataSubject(shareholderData);
      },
      link: (key) => onboarding.generateShareholderFileDownloadLink(key, token),
    }),
  };
}

function withOwner(entry: BatchEntry<SubmittedDocument>, shareholderId: Id): BatchEntry<ShareholderDocument> {
  // Returns a copy with the owner's id set last, so that it wins over one in the entry's data.
  return { ...entry, data: { ...entry.data, shareholderId } };
}
