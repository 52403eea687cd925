/*
 * Lists a client's supporting documents under two pills and opens the one that is clicked. The
 * chosen source drives the list: switching it restarts the loading, and the client's own documents
 * are preceded by those from the onboarding, which come from the store and not from the request.
 * Rows from the store are given a source of their own, and this later decides how a file is
 * requested. Documents with a register address skip the download and open directly.
 */
import { Component, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { DocumentRowsComponent } from '@app/admin/documents/document-rows.component';
import { isSameId } from '@app/core/lists/by.id';
import { rowsOf } from '@app/core/lists/rows.page';
import { LoaderService } from '@app/core/notices/loader.service';
import { connectionErrorOr, messageOf } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import type { SupportingDocument } from '@app/domain/documents/document';
import { DocumentService } from '@app/domain/documents/document.service';
import { getDocumentsState } from '@app/domain/documents/documents.state';
import { registerAddress } from '@app/domain/documents/register.address';
import { BrioPillsComponent } from '@brio/pills.component';

/**
 * Both the value of the pill and the source sent with the request, as is the one for transactions
 * below. Changing it changes the query.
 */
const CLIENT_SOURCE = 'INTERCOM';
const TRANSACTIONS_SOURCE = 'MANUAL';
/**
 * Set only on the rows built from the store. open() relies on it to tell them from rows that came
 * with the request.
 */
const ONBOARDING_SOURCE = 'Onboarding';
const CATEGORY = 'Supporting Documents';

/** The documents kept for a client: its own, and those for its payments. */
@Component({
  selector: 'v-user-details-supporting-docs',
  imports: [BrioPillsComponent, DocumentRowsComponent],
  host: { class: 'block' },
  template: `
    <br-pills
      class="mb-2"
      label="Documents"
      [options]="menus"
      [value]="source()"
      (onChange)="setCurrentTemplate($event.value)"
    />
    <app-document-rows
      [list]="list"
      [emptyText]="source() === menus[0].value ? noClientDocumentsText : noTransactionDocumentsText"
      (opened)="open($event)"
    />
  `,
})
export class UserDetailsSupportingDocsComponent {
  readonly user = input.required<UserRecord>();

  private readonly documents = inject(DocumentService);
  private readonly loader = inject(LoaderService);
  private readonly tabs = inject(NewTab);
  private readonly documentsState = inject(Store).selectSignal(getDocumentsState);
  protected readonly noClientDocumentsText =
    'Documents that the client sends later appear here. Those from the new onboarding are under “Onboarding”.';
  protected readonly noTransactionDocumentsText = 'Documents that prove what payments are for appear here.';
  protected readonly menus = [
    { name: 'Client Documents', value: CLIENT_SOURCE },
    { name: 'Transaction Documents', value: TRANSACTIONS_SOURCE },
  ];
  protected readonly source = signal(CLIENT_SOURCE);
  /**
   * Loads rows for the current client. The list passes in the id and the query, while the source
   * is read from the signal at the time of loading.
   */
  protected readonly list = rowsOf<number, SupportingDocument>(
    () => this.user().id,
    async (userRecordId, query) => {
      // Read once, before the await. If the pill changes during the request, the onboarding rows
      // are still added or left out according to the source that was asked for.
      const source = this.source();
      const { items, metadata } = await this.documents.getSupportingDocuments({ userRecordId, source, ...query });
      return { items: source === CLIENT_SOURCE ? [...this.onboardingRows(userRecordId), ...items] : items, metadata };
    },
    10,
  );

  setCurrentTemplate(source: string): void {
    // The source has to be set before the restart, as the loader reads it when it runs.
    this.source.set(source);
    void this.list.restart();
  }

  protected async open(document: SupportingDocument): Promise<void> {
    const address = registerAddress(document.url);
    // With "noopener" the new page gets no reference to this one. "return void" ends the method
    // here without a value, so that no download follows.
    if (address) return void window.open(address, '_blank', 'noopener');
    return document.source === ONBOARDING_SOURCE
      ? this.downloadUserSupportingDoc(document)
      : this.downloadSupportingDoc(document);
  }

  /** Documents from the onboarding come first. The store may still contain those of another client. */
  private onboardingRows(clientId: number): SupportingDocument[] {
    // The documents may not be loaded yet, which counts as none. Filtering by client matters as
    // much as by category, since the store isn't tied to the client shown.
    return (this.documentsState().documents ?? [])
      .filter((document) => document.documentType?.category === CATEGORY && isSameId(document.userRecordId, clientId))
      .map(({ id, userRecordId, link = '', createdAt }) => ({
        id,
        userRecordId,
        createdAt,
        url: link,
        name: CATEGORY,
        reference: 'Onboarding Supporting Document',
        source: ONBOARDING_SOURCE,
      }))
      .reverse();
  }

  /**
   * Finds the file by its url, together with the client's id. The source 'Purpose of payment' is
   * requested as 'paymentPurpose', and every other source as 'supportingDocs'.
   */
  private downloadSupportingDoc({ url, source }: SupportingDocument): Promise<void> {
    const type = source === 'Purpose of payment' ? 'paymentPurpose' : 'supportingDocs';
    return this.openFile(
      () => this.documents.download(null, this.user().id, url, type),
      (failure) => connectionErrorOr(failure, 'Some error occurred while downloading'),
    );
  }

  /**
   * Onboarding documents are requested by their own id, not by url. The client's id is passed as
   * text here and no type is given.
   */
  private downloadUserSupportingDoc({ id }: SupportingDocument): Promise<void> {
    return this.openFile(() => this.documents.download({ id }, `${this.user().id}`), messageOf);
  }

  /**
   * Shared by both kinds of download. The request is passed as a function, so it isn't made until
   * the tab service calls for the link, and each caller supplies its own wording for a failure.
   */
  private async openFile(
    requestLink: () => ReturnType<DocumentService['download']>,
    failed: (failure: unknown) => string,
  ): Promise<void> {
    this.loader.setBusy();
    await this.tabs.openFile(async () => (await firstValueFrom(requestLink())).link, {
      missing: 'This document has no file.',
      failed,
    });
    this.loader.unsetBusy();
  }
}
