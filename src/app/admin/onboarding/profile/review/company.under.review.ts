import { Service, computed, inject, signal } from '@angular/core';
import { type Action, Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { isResponseLost, messageOf } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { OnboardingDocumentType } from '@app/domain/documents/document';
import { SetDocumentTypesV4, SetDocumentsV4 } from '@app/domain/documents/documents.action';
import { getDocumentsState } from '@app/domain/documents/documents.state';
import type { OnboardingResponse, OnboardingCompany, OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { SetApplicantData } from '@app/domain/people/admin.action';
import { getApplicantData } from '@app/domain/people/applicant.selector';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { documentsOf, typesOf } from './documents/documents.of';

export const canChangeCompany = () => inject(AppDataService).checkIfPermissionExist(CorePermission.companyDetailsWrite);

interface Part<T> {
  /** Name of the part in messages to the operator; "company" by default. */
  recordLabel?: string;
  /** The part as shown on screen. */
  shown: T;
  /** Finds the part in the current record. */
  selectPart: (record: OnboardingRecord) => T | undefined;
  /** The values that the decision is based on. */
  dependsOn: (part: T) => readonly unknown[];
}

/** The onboarding record that an operator has open. Responses about other companies don't reach the store. */
@Service()
export class CompanyUnderReview {
  private readonly onboarding = inject(OnboardingService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);

  readonly record = this.store.selectSignal(getApplicantData);
  private readonly client = this.store.selectSignal(getActiveUserObject);
  /** The company's status, from whichever of its two records contains it. */
  readonly companyStatus = computed(() => {
    const [record, client] = [this.record(), this.client()];
    const clientStatus = client && client.companyId === record?.companyId ? client.company?.status : undefined;
    return clientStatus ?? record?.company?.status;
  });
  private readonly documentsState = this.store.selectSignal(getDocumentsState);
  /** The company whose requested documents didn't load. */
  private readonly companyWithoutTypes = signal<number | undefined>(undefined);
  readonly lacksDocumentTypes = computed(
    () => !!this.record() && this.companyWithoutTypes() === this.record()!.companyId,
  );

  isOpen(companyId: number): boolean {
    return this.record()?.companyId === companyId;
  }

  dispatchIfOpen(companyId: number, ...actions: Action[]): void {
    if (this.isOpen(companyId)) for (const action of actions) this.store.dispatch(action);
  }

  /** For responses that don't contain the record. */
  applyChanges(companyId: number, changes: Partial<OnboardingRecord>): void {
    if (this.isOpen(companyId)) this.store.dispatch(SetApplicantData({ ...this.record()!, ...changes }));
  }

  applyCompanyChanges(companyId: number, changes: Partial<OnboardingCompany>): void {
    this.applyChanges(companyId, { company: { ...this.record()?.company, ...changes } });
  }

  /** Checks the company or a part of it before a decision. If it has changed, shows the current version with its documents. */
  ensureUnchanged<T>(
    companyId: number,
    { recordLabel = 'company', selectPart, ...part }: Part<T>,
  ): Promise<Seen<number>> {
    const recordAtRequest = this.record();
    let record: OnboardingRecord | undefined;
    return ensureUnchanged(companyId, {
      ...part,
      recordLabel,
      read: async () => {
        record = (await this.onboarding.getCompanyV4(companyId)).onboardingData;
        return record && selectPart(record);
      },
      show: async () => {
        if (!record) return;
        await this.applyResponse(companyId, recordAtRequest, { onboardingData: record });
        await this.loadDocuments(companyId);
      },
    });
  }

  /** Sends a request whose response contains the whole record. Rejects if the request does. */
  async save(companyId: number, send: () => Promise<OnboardingResponse>): Promise<OnboardingResponse> {
    const recordAtRequest = this.record();
    try {
      const response = await send();
      await this.applyResponse(companyId, recordAtRequest, response).catch(() => {
        // The record couldn't be loaded again, but the response contains at least this change.
        if (this.isOpen(companyId)) this.store.dispatch(SetApplicantData(response.onboardingData));
      });
      return response;
    } catch (failure) {
      this.reloadIfResponseLost(companyId, failure);
      throw failure;
    }
  }

  /** After a lost response, reloads the record to show whether the change was made. */
  reloadIfResponseLost(companyId: number, failure: unknown): void {
    if (isResponseLost(failure)) this.reload(companyId);
  }

  /** Shows the current record. Errors are ignored, as the next action will report them. */
  reload(companyId: number): void {
    this.fetch(companyId).catch(() => undefined);
  }

  /** Reloads the record with its documents, as the client may have sent more. */
  async refresh(companyId: number): Promise<void> {
    this.loader.setBusy();
    try {
      await this.fetch(companyId);
      await this.loadDocuments(companyId);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Loads which documents the company and its owners are asked for, and shows those that they have submitted. */
  async loadDocuments(companyId: number): Promise<void> {
    const show = (types: OnboardingDocumentType[]) => {
      if (!this.isOpen(companyId)) return;
      this.store.dispatch(SetDocumentTypesV4(types));
      this.store.dispatch(SetDocumentsV4(documentsOf(this.record()!, types)));
    };
    this.loader.setBusy();
    try {
      show(typesOf(await firstValueFrom(this.onboarding.getOnboardingDocuments({ companyId })), companyId));
      this.companyWithoutTypes.set(undefined);
    } catch (failure) {
      // The submitted documents are in the record itself.
      show(this.documentsState().documentTypesV4);
      this.companyWithoutTypes.set(companyId);
      this.toaster.error(messageOf(failure, 'Error fetching documents'));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Doesn't use `save`, which reloads after a lost response, and so would never stop while there's no connection. */
  private async fetch(companyId: number): Promise<void> {
    const recordAtRequest = this.record();
    const response = await this.onboarding.getCompanyV4(companyId);
    await this.applyResponse(companyId, recordAtRequest, response);
  }

  /** If something else has been shown since the request, the response may lack it, so the record is loaded again. */
  private async applyResponse(
    companyId: number,
    recordAtRequest: OnboardingRecord | null,
    { onboardingData }: OnboardingResponse,
  ): Promise<void> {
    if (!onboardingData || !this.isOpen(companyId)) return;
    if (this.record() === recordAtRequest) this.store.dispatch(SetApplicantData(onboardingData));
    else await this.fetch(companyId);
  }
}
