/*
 * Checks which type and country the upload panel sends around the replacement of a document. Each
 * case starts with type 12 chosen for a new document, picks an existing document of type 11, makes
 * at most one change and drops a file. A mock stands in for `DocumentUploads`, and its last call
 * is compared.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { SetDocumentTypesV4 } from '@app/domain/documents/documents.action';
import { SetApplicantData } from '@app/domain/people/admin.action';
import { layerStub } from '@brio/layer.testing';
import { DocumentUploads } from './document.uploads';
import { UploadDocumentComponent } from './upload-document.component';

describe('UploadDocumentComponent', () => {
  const [certificate, lease] = [
    { typeId: 11, country: 'Norway' },
    { typeId: 12, country: undefined },
  ];
  const upload = vi.fn();
  let panel: UploadDocumentComponent;

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: DialogRef, useValue: layerStub() },
        { provide: DocumentUploads, useValue: { upload } },
      ],
    });
    const record = { id: 1, companyId: 1 };
    const store = TestBed.inject(Store);
    store.dispatch(SetApplicantData(record));
    // Both types need a `companyId` to be offered, as the panel gets no owner; a type not on offer
    // would not be selected.
    store.dispatch(SetDocumentTypesV4([certificate, lease].map(({ typeId: id }) => ({ id, companyId: 1 }))));
    const fixture = TestBed.createComponent(UploadDocumentComponent);
    fixture.componentRef.setInput('user', record);
    fixture.detectChanges();
    panel = fixture.componentInstance;
    // Set before a replacement begins, so that the third case has a choice to return to.
    panel['activeDocumentType'].set(lease.typeId);
  });

  // The changes are functions because `panel` doesn't exist yet when this table is built. In the
  // second case, Norway with an emptied select becomes an empty text.
  it.each([
    ['keeps the type and country of a document that is replaced', () => undefined, certificate],
    ['removes an emptied country', () => panel['selectedCountry'].set(null), { ...certificate, country: '' }],
    ['returns to the type chosen for a new document', () => panel['addNewDocument'](), lease],
  ])('%s', (_, change, sent) => {
    panel.replaceDocument({ id: 7, ...certificate });
    change();
    panel.processFile([new File([], 'new.pdf')]);
    expect(upload).toHaveBeenLastCalledWith(expect.objectContaining(sent));
  });
});
