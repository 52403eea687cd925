/*
 * Lets an operator choose a type, a country and a file, and hands them to `DocumentUploads`,
 * either as a new document or as a replacement. `docToBeReplaced` holds the mode: while it is set,
 * the two selects describe that document, and the choices for a new one wait in `newDocument`.
 * `replaceDocument` and `addNewDocument` switch between the modes, and both fill the selects
 * through `selectDetails`. `processFile` reads the resulting state, starts the upload and closes
 * the panel without waiting.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, booleanAttribute, computed, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { countryOption } from '@app/core/countries/country.names';
import { COUNTRY_DATA } from '@app/core/countries/country.data';
import { isSameId } from '@app/core/lists/by.id';
import type { UserRecord } from '@app/core/session/user.record';
import type { OnboardingDocument } from '@app/domain/documents/document';
import { getDocumentsState } from '@app/domain/documents/documents.state';
import type { OnboardingRecord, OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioFileDropComponent } from '@brio/file-drop.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { CompanyUnderReview } from '../company.under.review';
import { ownerName } from '../ubo-check/owner.name';
import { DocumentListComponent } from './document-list.component';
import { DocumentUploads } from './document.uploads';
import { categoriesOf } from './documents.of';
import { EarlierChecksComponent } from './earlier-checks.component';

/**
 * The set removes repeated names, so that each country is offered once.
 */
const countries = [...new Set(COUNTRY_DATA.map(({ name }) => name))].map((name) => countryOption(name, name));

type DocumentDetails = Pick<OnboardingDocument, 'typeId' | 'country'>;

/** Adds a document to the company under review or one of its owners, or replaces the file of an existing one. */
@Component({
  selector: 'app-upload-document',
  imports: [
    BrioBannerComponent,
    BrioFileDropComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    DocumentListComponent,
    EarlierChecksComponent,
  ],
  template: `
    <br-panel [heading]="heading()">
      @if (docToBeReplaced(); as document) {
        <br-banner
          action="Add a new one instead"
          [text]="
            'The next file will replace ' +
            (document.title || 'the chosen document') +
            '. It will then be reviewed again.'
          "
          (onAction)="addNewDocument()"
        />
      }
      <br-select
        label="Document type"
        hint="Choose it first, then the file."
        placeholder="Choose a type"
        [required]="!docToBeReplaced()"
        [options]="documentTypesOptions()"
        [(value)]="activeDocumentType"
      />
      <br-select
        optional
        clearable
        label="Issuing country"
        placeholder="Choose a country"
        [options]="countries"
        [(value)]="selectedCountry"
      />
      <br-file-drop label="File" [disabled]="!isReady()" (picked)="processFile($event)" />
      @if (categories().length) {
        <section>
          <h3 class="font-bold">Or replace an existing file</h3>
          @for (category of categories(); track category) {
            <app-document-list
              isUploadModal
              class="-mr-2 -ml-4 text-control"
              [applicant]="applicant()"
              [documentType]="category"
              [shareholderDocuments]="isShareholderDocumentUpload()"
              [shareholderId]="shareholderId()"
              (replaceDocument)="replaceDocument($event)"
            />
          }
        </section>
      }
      @if (isShareholderDocumentUpload() && client(); as client) {
        <app-earlier-checks [user]="client" />
      }
    </br-panel>
  `,
})
export class UploadDocumentComponent implements OnInit {
  /** The client's user record, or the onboarding record if opened for the company. */
  readonly user = input.required<UserRecord | OnboardingRecord>();
  /**
   * `booleanAttribute` also accepts the bare attribute, which then counts as true.
   */
  readonly isShareholderDocumentUpload = input(false, { transform: booleanAttribute });
  /**
   * Left out for the company. It decides which types and categories are offered, and who a new
   * document belongs to.
   */
  readonly shareholderId = input<number | string>();
  readonly shareholder = input<OnboardingShareholder>();
  /** The document to replace, if it was selected before the panel opened. */
  readonly preselectedDocument = input<OnboardingDocument>();

  private readonly uploads = inject(DocumentUploads);
  private readonly review = inject(CompanyUnderReview);
  private readonly panel = inject(DialogRef);
  private readonly documentsState = inject(Store).selectSignal(getDocumentsState);
  /** What was chosen for a new document, while another is being replaced. */
  private newDocument: DocumentDetails = {};

  protected readonly countries = countries;
  protected readonly activeDocumentType = signal<number | string | null>(null);
  protected readonly selectedCountry = signal<string | null>(null);
  protected readonly docToBeReplaced = signal<OnboardingDocument | undefined>(undefined);
  /** The user record that the switches change, if `user` is one. */
  protected readonly client = computed(() => {
    const user = this.user();
    // The two record types are told apart by whether `accessType` exists, whatever its value.
    return 'accessType' in user ? user : undefined;
  });
  /**
   * The template reads this once there are categories to list, so `record()` must have a value by
   * then.
   */
  protected readonly applicant = computed(() => this.review.record()!);
  /**
   * A replacement can go ahead without a chosen type, since `processFile` falls back to that of
   * the existing document.
   */
  protected readonly isReady = computed(() => !!this.activeDocumentType() || !!this.docToBeReplaced());
  protected readonly heading = computed(() => {
    const owner = this.shareholder();
    return owner ? `Upload a document for ${ownerName(owner)}` : 'Upload a company document';
  });
  /**
   * Without an owner, the types that carry a `companyId` are offered; with one, those requested
   * from that owner. A missing title becomes an empty name.
   */
  protected readonly documentTypesOptions = computed(() =>
    this.documentsState()
      .documentTypesV4.filter(({ companyId, shareholderId }) =>
        this.shareholderId() === undefined ? !!companyId : isSameId(shareholderId, this.shareholderId()),
      )
      .map(({ id, title = '', category }) => ({ name: title, detail: category, value: id })),
  );
  /** Categories that already contain documents. */
  protected readonly categories = computed(() =>
    categoriesOf([], this.documentsState().documentsV4 ?? [], this.shareholderId()),
  );

  ngOnInit(): void {
    // Inputs have their values by now, which they don't in the constructor.
    const document = this.preselectedDocument();
    if (document) this.replaceDocument(document);
  }

  replaceDocument(document: OnboardingDocument): void {
    // Stores the choices on the first switch alone. If type 12 is chosen and documents of types 11
    // and 13 are then picked in turn, 12 stays stored; without this test, the second pick would
    // store 11 as the choice for a new document.
    if (!this.docToBeReplaced())
      this.newDocument = {
        typeId: this.activeDocumentType() ?? undefined,
        country: this.selectedCountry() ?? undefined,
      };
    this.docToBeReplaced.set(document);
    this.selectDetails(document);
  }

  protected addNewDocument(): void {
    this.docToBeReplaced.set(undefined);
    // Brings back what was chosen before the replacement, and clears a select for which nothing
    // was.
    this.selectDetails(this.newDocument);
  }

  private selectDetails({ typeId, country }: DocumentDetails): void {
    // The list may lack the type of an existing document, which then keeps it unless another is chosen.
    const isOffered = this.documentTypesOptions().some(({ value }) => value === typeId);
    // With types 11 and 12 on offer, 11 is selected, while 15 leaves the select empty, and
    // `processFile` then sends the document's own 15.
    this.activeDocumentType.set(isOffered ? typeId! : null);
    this.selectedCountry.set(country ?? null);
  }

  /** The upload continues after the panel has closed. */
  processFile([file]: File[]): void {
    // Takes the first file. An empty selection ends here, as does a file with neither a type nor a
    // document to replace.
    if (!file || !this.isReady()) return;
    const documentToReplace = this.docToBeReplaced();
    // A selected type or country wins over the existing one. If the country select is emptied, a
    // document with Norway sends an empty text, while one that had no country sends `undefined`.
    // The owner comes from the replaced document first, then from the input.
    void this.uploads.upload({
      companyId: this.user().companyId!,
      file,
      typeId: this.activeDocumentType() ?? documentToReplace?.typeId,
      // Only an empty text removes the country of an existing document.
      country: this.selectedCountry() ?? (documentToReplace?.country && ''),
      shareholderId: documentToReplace?.shareholderId ?? this.shareholderId(),
      documentToReplace,
    });
    this.panel.close();
  }
}
