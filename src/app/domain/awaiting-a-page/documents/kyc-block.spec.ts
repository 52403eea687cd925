/*
 * Tests the behaviour of KycBlock through its company and shareholder components, with a real
 * store and a fake HTTP back end. Each test renders a block through show, triggers an action and
 * answers the resulting requests by hand. An upload takes three requests in order: one for a link,
 * one to store the file and one to save the document. Promise chains run between them, so the
 * tests call settle before they expect the next step.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { ToasterService } from '@app/core/notices/toaster.service';
import { SetProfile } from '@app/core/session/auth.action';
import type { KycDocument } from '@app/domain/documents/document';
import { SetDocumentTypes } from '@app/domain/documents/documents.action';
import { environment } from '@env';
import { ShareholderKycBlockComponent } from './shareholder-kyc-block.component';
import { KycBlock } from './kyc-block';
import { KycBlockComponent } from './kyc-block.component';
import { getDocumentsState } from '@app/domain/documents/documents.state';

/**
 * The order matters: kycDocument picks a type by its index, and the first type is the block's
 * default selection.
 */
const types = [
  { id: 1, title: 'Certificate', category: 'Business Documents' },
  { id: 3, title: 'Passport', category: 'Identity Document for Business Owner / Director' },
  { id: 6, title: 'Utility bill', category: 'Proof of Business Address' },
];
/**
 * The type is an index into types, not an ID: kycDocument(9, 1) is a passport, whose type ID is 3.
 * Fields come last, so they can override the type and status.
 */
const kycDocument = (id: number, type = 0, fields: Partial<KycDocument> = {}): KycDocument => ({
  id,
  documentType: types[type],
  status: 'approved',
  ...fields,
});

describe('a block of KYC documents', () => {
  let backEnd: HttpTestingController;
  let store: Store;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    backEnd = TestBed.inject(HttpTestingController);
    store = TestBed.inject(Store);
    // Filling the store before a block is created keeps its constructor from requesting the
    // document types.
    store.dispatch(SetDocumentTypes(types));
    // The country matches the entry in countryCodes that show passes by default, so requests carry
    // 'Kenya' rather than '-'.
    store.dispatch(SetProfile({ id: 5, company: { id: 1, country: 'Kenya' } } as never));
  });
  afterEach(() => vi.restoreAllMocks());

  // The given inputs are spread last, so they replace the defaults for documents and countryCodes.
  async function show<C extends KycBlock>(component: Type<C>, inputs: Record<string, unknown>) {
    const fixture = TestBed.createComponent(component);
    Object.entries({ documents: [], countryCodes: [['Kenya', '+254']], ...inputs }).forEach(([name, value]) =>
      fixture.componentRef.setInput(name, value),
    );
    await fixture.whenStable();
    return { fixture, block: fixture.componentInstance, text: () => fixture.nativeElement.textContent as string };
  }
  // A timeout fires only after the pending promise callbacks have run, which lets the block go on
  // to its next request.
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  const file = new File(['1'], 'scan.pdf', { type: 'application/pdf' });
  // Answers the first two requests of an upload. After settling, the request that saves the
  // document is waiting to be answered.
  const completeUpload = async () => {
    backEnd.expectOne(({ url }) => url.endsWith('/upload-link')).flush({ key: 'k1', link: '/store/k1' });
    backEnd.expectOne('/store/k1').flush('');
    await settle();
  };
  // Fails unless exactly one pending request has this method and address.
  const expectRequest = (method: string, path: string) => backEnd.expectOne({ method, url: environment.apiUrl + path });

  it('saves a file under the type it was picked for, and retries the save without uploading it again', async () => {
    const failed = vi.spyOn(TestBed.inject(ToasterService), 'error');
    const { fixture, block, text } = await show(KycBlockComponent, { isUserLoggedIn: true, isOnboarding: true });
    expect(block.activeDocumentType()).toBe(1);
    block.initiateUpload(3);
    block.processFile([file]);
    // Selecting type 6 while the upload of type 3 is under way must not affect it: the save below
    // still carries documentType 3.
    block.initiateUpload(6);
    await completeUpload();
    const save = expectRequest('POST', '/profile/documents');
    expect(save.request.body).toEqual({ key: 'k1', documentType: 3, country: 'Kenya' });
    save.flush({ message: 'This passport has expired.' }, { status: 422, statusText: '-' });
    await settle();
    await fixture.whenStable();
    expect(failed).toHaveBeenCalledWith('This passport has expired.');

    const buttons = [...fixture.nativeElement.querySelectorAll('button')] as HTMLButtonElement[];
    buttons.find(({ textContent }) => textContent.includes('Try again'))!.click();
    await settle();
    // The save is already pending without another completeUpload, so the retry has reused the key
    // of the stored file.
    expectRequest('POST', '/profile/documents').flush({ document: kycDocument(9, 1, { status: 'pending' }) });
    await settle();
    await fixture.whenStable();
    expect(text()).toContain('Approval Pending');
    expect(store.selectSignal(getDocumentsState)().documents).toMatchObject([{ id: 9 }]);
    // The selection made during the upload outlasts both the failure and the retry.
    expect(block.activeDocumentType()).toBe(6);
  });

  it("replaces a shareholder's document, also for visitors with a link", async () => {
    const ofShareholder = { shareholderId: 7 };
    // The second document differs in having its shareholderId as a string. The final list holds
    // only document 4, so '7' doesn't count as shareholder 7.
    const documents = [kycDocument(4, 1, ofShareholder), kycDocument(5, 1, { shareholderId: '7' })];
    const { fixture, block } = await show(ShareholderKycBlockComponent, { token: 'a/b', documents, ...ofShareholder });
    const open = vi.spyOn(HTMLInputElement.prototype, 'click');
    block.replace(documents[0]);
    // The file picker opens only after the next render, so the click can't be expected straight
    // after replace.
    await fixture.whenStable();
    expect(open).toHaveBeenCalledOnce();
    block.processFile([file]);
    await completeUpload();
    // The slash in the token must be encoded, or it would split the path into further segments.
    const replacement = expectRequest('PUT', '/profile/a%2Fb/kyc/4');
    // Unlike a new document, a replacement sends no document type; the document's ID in the path
    // identifies it.
    expect(replacement.request.body).toEqual({ key: 'k1', country: 'Kenya', ...ofShareholder });
    replacement.flush({ document: kycDocument(4, 1, { ...ofShareholder, status: 'pending' }) });
    await settle();
    expect(block.documentsFor(types[1].category)).toMatchObject([{ id: 4, status: 'pending' }]);
    // The replacement is used up by one file, so a later file isn't taken for this document too.
    expect(block.documentToReplace()).toBeNull();
  });

  // The columns are the viewer, the inputs, whether adding is allowed, the path for opening and
  // the user expected in the request. An operator names the document's owner, a client sends null
  // and a visitor with a link sends no user.
  it.each([
    ['an operator', { isAdmin: true, isUserLoggedIn: true }, false, '/profile/kyc/generate-download-link', 31],
    ['a client', { isUserLoggedIn: true }, true, '/profile/kyc/generate-download-link', null],
    ['a person with a link', { token: 't' }, true, '/profile/t/kyc/download-link', undefined],
  ])('lets %s open documents, and add some only if they own them', async (_, inputs, canAdd, path, user) => {
    const { fixture, block } = await show(KycBlockComponent, inputs);
    expect(!!fixture.nativeElement.querySelector('br-select')).toBe(canAdd);
    block.processFile([file]);
    // Uses match instead of expectOne because it accepts zero requests: processFile returns early
    // for a viewer who can't add.
    expect(backEnd.match(({ url }) => url.endsWith('/upload-link'))).toHaveLength(canAdd ? 1 : 0);
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    // Awaiting here would hang, as the promise settles only once the request below is answered.
    const opened = block.download(kycDocument(4, 0, { userRecordId: 31 }));
    const request = expectRequest('POST', path);
    expect([request.request.body.id, request.request.body.user]).toEqual([4, user]);
    request.flush({ link: `http://old.example/${environment.REGISTER_DOCUMENTS_HOST}/doc/1` });
    await opened;
    // Everything before the document host is dropped from the link, and the address opened uses
    // https.
    expect(open.mock.lastCall![0]).toBe(`https://${environment.REGISTER_DOCUMENTS_HOST}/doc/1`);
  });

  it('says why a document could not be opened', async () => {
    const failed = vi.spyOn(TestBed.inject(ToasterService), 'error');
    const { block } = await show(KycBlockComponent, { isUserLoggedIn: true });
    // Kept unawaited until the failed response has been delivered.
    const opened = block.download(kycDocument(4));
    expectRequest('POST', '/profile/kyc/generate-download-link').flush(
      { message: 'Gone.' },
      { status: 404, statusText: '-' },
    );
    await opened;
    expect(failed).toHaveBeenCalledWith('Gone.');
  });

  // An empty block gives no warning. In the second case, two certificates count as one kind and
  // the pending utility bill doesn't count, leaving two kinds of three. In the last case, all
  // three kinds are approved.
  it('warns until documents of three kinds are approved', async () => {
    const warns = async (documents: object[]) => (await show(KycBlockComponent, { documents })).block.showKYCWarning();
    expect(await warns([])).toBe(false);
    expect(
      await warns([kycDocument(1), kycDocument(2), kycDocument(3, 1), kycDocument(4, 2, { status: 'pending' })]),
    ).toBe(true);
    expect(await warns([kycDocument(1), kycDocument(3, 1), kycDocument(4, 2)])).toBe(false);
  });

  it('warns about a shareholder until both documents are approved', async () => {
    // Replaces the types from beforeEach, so that the block offers the two categories a
    // shareholder needs.
    store.dispatch(SetDocumentTypes([types[1], { id: 11, category: 'Proof of residential address' }] as never));
    const home = { documentType: { id: 11, category: 'Proof of residential address' }, shareholderId: 7 };
    const showShareholder = (documents: object[]) =>
      show(ShareholderKycBlockComponent, { documents, shareholderId: 7 });
    // The approved certificate isn't a kind expected of a shareholder, so only the passport counts
    // and one of two kinds is missing.
    const incomplete = await showShareholder([
      kycDocument(1, 1, { shareholderId: 7 }),
      kycDocument(2, 0, { shareholderId: 7 }),
    ]);
    expect(incomplete.text()).toContain('Two kinds of document must be approved. Still missing: proof of residential');
    // Here home overrides the certificate type, so document 2 becomes the missing proof of
    // address.
    const complete = await showShareholder([kycDocument(1, 1, { shareholderId: 7 }), kycDocument(2, 0, home)]);
    expect(complete.block.showKYCWarning()).toBe(false);
  });
});
