import { Service, computed, inject, signal } from '@angular/core';
import { type Action, Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { isAnswerLost, messageOf } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { OnboardingDocumentType } from '@app/domain/documents/document';
import { SetDocumentTypesV4, SetDocumentsV4 } from '@app/domain/documents/documents.action';
import { getDocumentsState } from '@app/domain/documents/documents.state';
import type { OnboardingAnswer, OnboardingCompany, OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { SetApplicantData } from '@app/domain/people/admin.action';
import { getApplicantData } from '@app/domain/people/applicant.selector';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { documentsOf, typesOf } from './documents/documents.of';

export const mayChangeCompany = () => inject(AppDataService).checkIfPermissionExist(CorePermission.companyDetailsWrite);

interface Part<T> {
  /** Its name for the operator; the company's when left out. */
  what?: string;
  /** As it stands on screen. */
  shown: T;
  /** Finds it in the record as it is by now. */
  of: (record: OnboardingRecord) => T | undefined;
  /** What the decision rests on. */
  on: (part: T) => readonly unknown[];
}

/**
 * The onboarding record that an operator has open. What is answered about a company reaches the store only while that
 * company is still the open one, and never after the answer to a later request.
 */
@Service()
export class CompanyUnderReview {
  private readonly onboarding = inject(OnboardingService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private asked = 0;
  private taken = 0;

  readonly record = this.store.selectSignal(getApplicantData);
  private readonly client = this.store.selectSignal(getActiveUserObject);
  /** Where the company stands, in whichever of its two records that is told. */
  readonly standing = computed(() => {
    const [record, client] = [this.record(), this.client()];
    const own = client && client.companyId === record?.companyId ? client.company?.status : undefined;
    return own ?? record?.company?.status;
  });
  private readonly stored = this.store.selectSignal(getDocumentsState);
  /** Of this company nobody knows what it is asked for. */
  private readonly unasked = signal<number | undefined>(undefined);
  readonly lacksDocumentTypes = computed(() => !!this.record() && this.unasked() === this.record()!.companyId);

  isOpen(companyId: number): boolean {
    return this.record()?.companyId === companyId;
  }

  tell(companyId: number, ...actions: Action[]): void {
    if (this.isOpen(companyId)) for (const action of actions) this.store.dispatch(action);
  }

  /** For answers that bring no record. */
  change(companyId: number, changes: Partial<OnboardingRecord>): void {
    if (this.isOpen(companyId)) this.store.dispatch(SetApplicantData({ ...this.record()!, ...changes }));
  }

  changeCompany(companyId: number, changes: Partial<OnboardingCompany>): void {
    this.change(companyId, { company: { ...this.record()?.company, ...changes } });
  }

  /** Before something is decided about the company or a part of it. What has changed is shown, with the documents. */
  ensureUnchanged<T>(companyId: number, { what = 'company', of, ...part }: Part<T>): Promise<Seen<number>> {
    const turn = ++this.asked;
    let record: OnboardingRecord | undefined;
    return ensureUnchanged(companyId, {
      ...part,
      what,
      read: async () => {
        record = (await this.onboarding.getCompanyV4(companyId)).onboardingData;
        return record && of(record);
      },
      show: async () => {
        if (!record) return;
        this.take(companyId, turn, { onboardingData: record });
        await this.loadDocuments(record);
      },
    });
  }

  /** Sends what is answered with the whole record. Fails as the request does. */
  async save(companyId: number, send: () => Promise<OnboardingAnswer>): Promise<OnboardingAnswer> {
    const turn = ++this.asked;
    try {
      const answer = await send();
      this.take(companyId, turn, answer);
      return answer;
    } catch (failure) {
      this.readBack(companyId, failure);
      throw failure;
    }
  }

  /** After a lost answer, the screen shows what has become of the change. */
  readBack(companyId: number, failure: unknown): void {
    if (isAnswerLost(failure)) this.reload(companyId);
  }

  /** Shows what holds now. That it failed, the next action tells. */
  reload(companyId: number): void {
    this.fetch(companyId).catch(() => undefined);
  }

  /** Loads the record anew, and with it the documents: the client may have sent more. */
  async refresh(companyId: number): Promise<void> {
    this.loader.setBusy();
    try {
      const { onboardingData } = await this.fetch(companyId);
      if (onboardingData) await this.loadDocuments(onboardingData);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** What the company and its owners are asked for, and what they have handed in. */
  async loadDocuments(record: OnboardingRecord): Promise<void> {
    const { companyId } = record;
    const show = (types: OnboardingDocumentType[]) =>
      this.tell(companyId, SetDocumentTypesV4(types), SetDocumentsV4(documentsOf(record, types)));
    this.loader.setBusy();
    try {
      show(typesOf(await firstValueFrom(this.onboarding.getOnboardingDocuments({ companyId })), companyId));
      this.unasked.set(undefined);
    } catch (failure) {
      // The record itself knows what was handed in.
      show(this.stored().documentTypesV4);
      this.unasked.set(companyId);
      this.toaster.error(messageOf(failure, 'Error fetching documents'));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Apart from `save`, which would ask again and again while there is no connection. */
  private async fetch(companyId: number): Promise<OnboardingAnswer> {
    const turn = ++this.asked;
    const answer = await this.onboarding.getCompanyV4(companyId);
    this.take(companyId, turn, answer);
    return answer;
  }

  private take(companyId: number, turn: number, { onboardingData }: OnboardingAnswer): void {
    if (!onboardingData || turn <= this.taken || !this.isOpen(companyId)) return;
    this.taken = turn;
    this.store.dispatch(SetApplicantData(onboardingData));
  }
}
