/*
 * Tests the document list against Angular's fake HTTP back end. Responses are sent by hand, so
 * each test decides their order and can check what happens while a request is still open.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { NgxPermissionsModule } from 'ngx-permissions';

import { ToasterService } from '@app/core/notices/toaster.service';
import { TransactionSupportingDocumentList } from './supporting-document-list.component';

describe('the list of supporting documents', () => {
  let backEnd: HttpTestingController;
  let list: ComponentFixture<TransactionSupportingDocumentList>;
  const text = () => list.nativeElement.textContent as string;
  // Fails unless exactly one open request matches, and takes it out of the open ones. The compared
  // url has no query parameters.
  const expectRequest = (path: string) => backEnd.expectOne(({ url }) => url.endsWith(path));
  // Ids are positions in the page, starting at 0, so documents of different pages can have the
  // same id.
  const page = (...names: string[]) => ({
    items: names.map((name, id) => ({ id, name, url: `${name}.pdf` })),
    metadata: { total: names.length },
  });

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    backEnd = TestBed.inject(HttpTestingController);
    list = TestBed.createComponent(TransactionSupportingDocumentList);
  });

  it('drops a late response for the previous client', async () => {
    list.componentRef.setInput('type', 'client');
    list.componentRef.setInput('user', { id: 101 });
    await list.whenStable();
    // Stays unanswered while the client changes, so that two requests are under way.
    const late = expectRequest('/supporting-documents');
    list.componentRef.setInput('user', { id: 104 });
    await list.whenStable();
    const current = expectRequest('/supporting-documents');
    expect(current.request.params.get('userRecordId')).toBe('104');
    // The newer response comes first. If the late one were accepted, it would replace these rows.
    current.flush(page('Invoice of Brightwater'));
    late.flush(page('Invoice of Northgate'));
    await vi.waitFor(() => expect(text()).toContain('Brightwater'));
    expect(text()).not.toContain('Northgate');
  });

  it('requests favourites once the recipient is known, and reports a missing recipient', async () => {
    const error = vi.spyOn(TestBed.inject(ToasterService), 'error');
    list.componentRef.setInput('type', 'beneficiary');
    list.componentRef.setInput('request', { id: 5, reference: 'TR-5', account: { id: 9 } });
    await list.whenStable();
    // The first category loads without a click; favourites need one.
    expectRequest('/recipient-documents').flush(page());
    const buttons: HTMLButtonElement[] = [...list.nativeElement.querySelectorAll('button')];
    buttons.find(({ textContent }) => textContent!.includes('Favourites'))!.click();
    await list.whenStable();
    // The details of recipient 9 are still open here, so the favourites request has to be held
    // back.
    backEnd.expectNone(({ url }) => url.endsWith('/favourites'));
    expectRequest('/recipients/9').flush({ account: { reference: 'R-9', beneficiaryFirstName: 'Ana' } });
    await vi.waitFor(() => expect(expectRequest('/favourites').request.params.get('reference')).toBe('R-9'));
    // The last name is missing, which leaves the space after Ana.
    expect(text()).toContain('"Ana " (R-9)');

    // This request has no account, so there is no id to load a recipient with.
    list.componentRef.setInput('request', { id: 6, reference: 'TR-6' });
    await list.whenStable();
    expect(error).toHaveBeenCalledWith('We are sorry, but there is no beneficiary for this request.');
    backEnd.expectNone(({ url }) => url.includes('/recipients/'));
  });
});
