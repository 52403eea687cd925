/*
 * Lists a company's submitted documents and opens one in a new tab on request. An effect waits for
 * the company id, fetches the documents and puts them in the store, where three selectors read
 * them back for one merged list without duplicates. The CompanyDetails instance created here
 * drives the frame around the table, with its loading, failure and no-record states. Opening a
 * file first asks the back end for a download link, and one signal holds off further requests
 * meanwhile.
 */
import { Component, computed, effect, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { badgeOf } from '@app/core/helpers/status.badge';
import { NewTab } from '@app/core/pages/new.tab';
import { connectionErrorOr } from '@app/core/requests/failure';
import { documentBadges } from '@app/domain/documents/document.badges';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { setDocumentsToSubmit } from '@app/domain/onboarding/onboarding.v4.action';
import {
  type DocumentRow,
  getOnboardingBusinessAddressCategoryDocuments,
  getOnboardingBusinessCategoryDocuments,
  getOnboardingCompanyDocuments,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { CompanyDetails } from './company.details';
import { DetailsSectionComponent } from './details-section.component';

/**
 * Serves both as the text for an answer without a link and as the fallback for a failed request.
 */
const NO_LINK = 'Some error occurred while generating the download link. Please try again after some time';

/** The documents that a company has submitted. */
@Component({
  selector: 'v-business-documents',
  imports: [
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    DetailsSectionComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <app-details-section heading="Business documents" [details]="details">
      <br-table label="Documents" rowKey="link" [rows]="documents()" [filtered]="false">
        <ng-template brColumn="Document" phone="title" [of]="documents()" let-row>
          <span class="font-bold">{{ row.name }}</span>
        </ng-template>
        <ng-template brColumn="File" phone="note" [of]="documents()" let-row>{{
          row.originalFilename || '-'
        }}</ng-template>
        <ng-template brColumn="Status" phone="note" [of]="documents()" let-row>
          @if (row.status) {
            @let badge = badgeOf(statuses, row.status);
            <span [class]="'br-badge br-badge-' + badge[1]">{{ badge[0] }}</span>
          }
        </ng-template>
        <ng-template brRowMenu [of]="documents()" let-row>
          <br-icon-button
            size="sm"
            icon="download"
            [label]="'Open ' + row.name"
            [disabled]="!row.link"
            [busy]="openingLink() === row.link"
            (onClick)="viewFile(row.link)"
          />
        </ng-template>
        <br-state whenEmpty icon="description" heading="No data available" text="You haven’t uploaded any documents." />
      </br-table>
    </app-details-section>
  `,
})
export class BusinessDocumentsComponent {
  /**
   * Without the argument, an onboarding record that is already in the store is used again instead
   * of being reloaded.
   */
  protected readonly details = new CompanyDetails();
  private readonly store = inject(Store);
  private readonly onboarding = inject(OnboardingService);
  private readonly tabs = inject(NewTab);
  private readonly allDocuments = this.store.selectSignal(getOnboardingCompanyDocuments);
  private readonly businessDocuments = this.store.selectSignal(getOnboardingBusinessCategoryDocuments);
  private readonly addressDocuments = this.store.selectSignal(getOnboardingBusinessAddressCategoryDocuments);
  protected readonly statuses = documentBadges;
  protected readonly badgeOf = badgeOf;
  /** The link of the document that is being opened. */
  protected readonly openingLink = signal<string | undefined>(undefined);

  /** Documents in a known category first, then all others. */
  protected readonly documents = computed((): DocumentRow[] => {
    const categorised = [...this.businessDocuments(), ...this.addressDocuments()];
    // A document is recognised by its link, which is also the row key of the table.
    const links = new Set(categorised.map(({ link }) => link));
    // Documents in this list may have their link in url, so that is preferred both for the
    // comparison and for the row. With categorised links a and b, documents with the urls a and c
    // leave only c, which is added at the end under its legacyDocType title or as 'Other
    // document'.
    const others = this.allDocuments()
      .filter(({ url, link }) => !links.has(url ?? link))
      .map(({ url, link, legacyDocType, ...document }) => ({
        ...document,
        name: legacyDocType?.title ?? 'Other document',
        link: url ?? link,
      }));
    return [...categorised, ...others];
  });

  constructor() {
    // The id is undefined until the user is in the store. The effect runs again when it appears or
    // changes.
    effect(() => {
      const companyId = this.details.companyId();
      if (companyId) void this.setDocuments(companyId);
    });
  }

  protected async viewFile(link?: string): Promise<void> {
    // One file is opened at a time: while a link is set, clicks on other rows are ignored as well.
    if (!link || this.openingLink()) return;
    // The template compares this link with that of each row, so only the clicked button is shown
    // as busy.
    this.openingLink.set(link);
    const companyId = this.details.companyId()!;
    // openFile is given a function instead of a finished link, so the request starts only when it
    // calls that function.
    await this.tabs.openFile(
      async () => (await firstValueFrom(this.onboarding.generateFileDownloadLink(companyId, link))).url,
      { missing: NO_LINK, failed: (failure) => connectionErrorOr(failure, NO_LINK) },
    );
    // Ends the busy mark and lets the next file be opened.
    this.openingLink.set(undefined);
  }

  /** If the document types don't load, the documents are still listed. */
  private async setDocuments(companyId: number | string): Promise<void> {
    // A failed request becomes undefined, so it causes no unhandled rejection in the effect, which
    // doesn't await this method. The store then keeps the documents it had.
    const documents = await firstValueFrom(
      this.onboarding.getOnboardingDocuments({ companyId, showDefault: true }),
    ).catch(() => undefined);
    if (documents) this.store.dispatch(setDocumentsToSubmit({ documents }));
  }
}
