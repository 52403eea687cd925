/*
 * Puts upload boxes, identity-check blocks, file boxes and result tables on one page and acts as
 * the host that keeps uploaded files. Each upload box is tied to a form control; when it reports
 * that it is done, `save` turns the control's keys into stored files, writes them back through
 * `store` and raises `isSaved`. `storedFiles` remembers what was saved last. Country codes and
 * shareholder documents come from services, the remaining data from fixed samples.
 */
import { Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { map } from 'rxjs';

import { FileBoxComponent } from '@app/domain/awaiting-a-page/documents/file-box.component';
import { KycBlockComponent } from '@app/domain/awaiting-a-page/documents/kyc-block.component';
import { ShareholderKycBlockComponent } from '@app/domain/awaiting-a-page/documents/shareholder-kyc-block.component';
import { ShuftiDataTableComponent } from '@app/domain/onboarding/shufti-data-table/shufti-data-table.component';
import { TermsConditionComponent } from '@app/domain/onboarding/terms-condition.component';
import { StoredFile, UploadBoxComponent } from '@app/domain/awaiting-a-page/documents/upload-box.component';
import { DocumentService } from '@app/domain/documents/document.service';
import { RegistrationService } from '@app/domain/people/registration.service';
import type { KycDocument } from '../app/domain/documents/document';

/**
 * `documentType` can be called above its definition because function declarations are hoisted; a
 * `const` arrow function in its place would throw here.
 */
const companyDocuments: KycDocument[] = [
  {
    id: 1101,
    status: 'approved',
    createdAt: '2026-06-03',
    documentType: documentType(1, 'Certificate of incorporation'),
  },
  { id: 1102, status: 'approved', createdAt: '2026-06-03', documentType: documentType(2, 'Register of shareholders') },
  { id: 1103, status: 'disapproved', createdAt: '2026-06-12', documentType: documentType(6, 'Utility bill') },
  { id: 1104, status: 'pending', createdAt: '2026-12-18', documentType: documentType(7, 'Bank statement') },
];

/**
 * The category follows from the id alone: 6 and 7 become proof of address, 1 and 2 business
 * documents. The limit itself, 5, still counts as business.
 */
function documentType(id: number, title: string) {
  const isAddress = id > 5;
  return {
    id,
    title,
    category: isAddress ? 'Proof of Business Address (issued within the last 3 months)' : 'Business Documents',
  };
}

/** The widgets for documents and identity checks. They need a signed-in user. */
@Component({
  selector: 'sheet-documents',
  imports: [
    FileBoxComponent,
    KycBlockComponent,
    ReactiveFormsModule,
    ShareholderKycBlockComponent,
    ShuftiDataTableComponent,
    TermsConditionComponent,
    UploadBoxComponent,
  ],
  template: `
    <div class="flex min-h-dvh flex-col gap-8 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">Documents and checks</h1>
      <form class="grid items-start gap-6 md:grid-cols-3" [formGroup]="form">
        <app-upload-box
          required
          label="Certificate of incorporation"
          formControlName="certificate"
          [(shouldClose)]="isSaved"
          (onDone)="save('certificate')"
        />
        <app-upload-box
          allowMultiple
          label="Supporting documents"
          formControlName="supporting"
          [(shouldClose)]="isSaved"
          (onDone)="save('supporting')"
          (onDelete)="remove($event.file)"
        />
        <app-upload-box
          required
          label="Proof of business address"
          formControlName="address"
          error="Add a proof that is not older than three months."
          [(shouldClose)]="isSaved"
          (onDone)="save('address')"
        />
      </form>
      <div class="grid items-start gap-8 lg:grid-cols-2">
        <app-kyc-block isUserLoggedIn isOnboarding [documents]="documents" [countryCodes]="countries()" />
        <div class="flex flex-col gap-8">
          <app-shareholder-kyc-block isAdmin [shareholderId]="5010" [documents]="shareholderDocuments()" />
          <app-kyc-block isAdmin [documents]="null" />
          <div>
            @for (state of states; track state) {
              <br-file-box hasProgressBar [uploadState]="state" [file]="file" (onRemove)="removed.set($event.name)" />
            }
          </div>
        </div>
      </div>
      <div class="grid items-start gap-8 lg:grid-cols-3">
        <app-shufti-data-table [shuftiProData]="person" />
        <app-shufti-data-table type="address" [shuftiProData]="person" />
        <app-shufti-data-table forAML [shuftiProData]="null" />
      </div>
      <app-terms-condition />
    </div>
  `,
})
export class DocumentsSectionComponent {
  /**
   * Must stand above `form`, which reads it while the fields are initialised. The name doubles as
   * id, and removal goes by that id, so names in this list have to be unique.
   */
  private readonly storedFiles: Record<'certificate' | 'supporting' | 'address', StoredFile[]> = {
    certificate: [],
    supporting: ['statement-november.pdf', 'statement-december.pdf'].map((name) => ({
      id: name,
      name,
      size: 0,
      url: `/files/${name}`,
    })),
    address: [],
  };
  /**
   * A control may hold stored files or plain upload keys, hence the union type.
   * `Validators.required` treats an empty array as missing, so `certificate` starts invalid and
   * turns valid with its first entry.
   */
  protected readonly form = new FormGroup({
    certificate: new FormControl<(StoredFile | string)[]>(this.storedFiles.certificate, Validators.required),
    supporting: new FormControl<(StoredFile | string)[]>(this.storedFiles.supporting),
    address: new FormControl<(StoredFile | string)[]>([]),
  });
  /**
   * One signal serves all three boxes, and each can write it back. Setting a signal to the value
   * it already has notifies nobody, so it has to return to false before another save can be
   * noticed.
   */
  protected readonly isSaved = signal(false);
  protected readonly removed = signal('');
  protected readonly states = ['zero', 'uploading', 'finished'] as const;
  protected readonly file = { name: 'Articles of association.pdf', size: 1_254_000 };

  protected readonly documents = companyDocuments;
  /**
   * `toSignal` subscribes at once and needs the injection context of a field initialiser. The
   * initial value gives the template an array before the answer comes.
   */
  protected readonly countries = toSignal(inject(RegistrationService).getCountryCodes(), { initialValue: [] });
  /**
   * Undefined until the service answers. The 5010 has to match the `shareholderId` in the
   * template, so that the block and its documents belong together.
   */
  protected readonly shareholderDocuments = toSignal(
    inject(DocumentService)
      .getShareholderDocument('101', 5010)
      .pipe(map(({ documents }) => documents)),
  );
  /**
   * Two tables share this object, while the third gets null. The results mix 1, 0 and null, so a
   * table has to cope with each.
   */
  protected readonly person = {
    verification_data: {
      address: {
        full_address: '18 Canal Street, Manchester M1 3HE',
        selected_type: ['utility_bill', 'bank_statement'],
        supported_types: ['utility_bill', 'bank_statement', 'tax_bill'],
      },
    },
    verification_result: {
      face: 1,
      document: { document_visibility: 1, document_must_not_be_expired: 0, selected_type: null },
      address: { full_address: 1, match_address_proofs_with_document_proofs: null },
      background_checks: 1,
    },
  };

  /** Does what a host would do: stores the uploaded files and closes the drawer. */
  protected save(name: 'certificate' | 'supporting' | 'address'): void {
    // The cast is a precondition: the control must hold keys at this point, not stored files. A
    // key `a.pdf` becomes id and name `a.pdf` with the url `/files/a.pdf`; the size stays 0
    // because a key does not tell it.
    const added = (this.form.controls[name].value as string[]).map((key) => ({
      id: key,
      name: key,
      size: 0,
      url: `/files/${key}`,
    }));
    // Supporting documents add up while the other two are replaced: two stored files and one new
    // key make three. The earlier files are taken from `storedFiles`, as the control holds the new
    // keys by now.
    this.store(name, name === 'supporting' ? [...this.storedFiles.supporting, ...added] : added);
    // Raised last, so that whoever reacts to it finds the stored files already in the control.
    this.isSaved.set(true);
  }

  /**
   * Goes by id, so the object from the event need not be the very one in the list. An unknown id
   * leaves the same entries in place.
   */
  protected remove({ id }: StoredFile): void {
    this.store(
      'supporting',
      this.storedFiles.supporting.filter((file) => file.id !== id),
    );
  }

  /**
   * Writes the record and the control together, which keeps them in step. Both then share one
   * array, so callers pass a fresh one instead of editing it in place.
   */
  private store(name: 'certificate' | 'supporting' | 'address', files: StoredFile[]): void {
    this.storedFiles[name] = files;
    this.form.controls[name].setValue(files);
  }
}
