/*
 * Runs uploads through Angular's HTTP client, with an interceptor that answers in place of the
 * server. The `upload` helper creates the component, picks a file and waits until the requests are
 * done, then returns the last request that wasn't a GET, the `uploaded` spy and the visible text.
 * `requests` is emptied by each upload, but `isFailing` keeps its value between tests.
 */
import { HttpInterceptorFn, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';

import { DocumentUploaderComponent } from './document-uploader.component';

describe('the upload field for one document', () => {
  const requests: string[] = [];
  let isFailing = false;
  const backEnd: HttpInterceptorFn = ({ url, method }) => {
    const path = new URL(url, 'https://x.example').pathname.replace(/^\/api/, '');
    if (method !== 'GET') requests.push(`${method} ${path}`);
    // The request for the upload link already fails, so no file is sent and the message comes from
    // that first step.
    if (isFailing && !url.includes('store')) return throwError(() => ({ error: { message: 'Not today.' } }));
    // One body answers every step: `link` and `key` serve the request for an upload slot, and
    // `document` the request that saves it.
    const body = { link: 'https://store.example/signed', key: 'k1', document: { id: 5 } };
    return of(new HttpResponse({ status: 200, body }));
  };

  async function upload(inputs: object) {
    requests.length = 0;
    TestBed.configureTestingModule({ providers: [provideHttpClient(withInterceptors([backEnd]))] });
    const fixture = TestBed.createComponent(DocumentUploaderComponent);
    for (const [name, value] of Object.entries({ headingText: 'Proof', ...inputs }))
      fixture.componentRef.setInput(name, value);
    const uploaded = vi.fn();
    fixture.componentInstance.uploaded.subscribe(uploaded);
    await fixture.whenStable();
    const chooser = fixture.nativeElement.querySelector('[type=file]');
    // A script can't assign a plain array to `files`, so an own property hides the built-in one.
    Object.defineProperty(chooser, 'files', { value: [new File(['x'], 'Scan.PDF', { type: 'application/pdf' })] });
    chooser.dispatchEvent(new Event('change'));
    // A timer fires after the queued promise callbacks, which lets the chain of requests finish
    // before the results are read.
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
    return { uploaded, last: requests.at(-1), text: fixture.nativeElement.textContent };
  }

  it('saves a document for the signed-in client, and replaces a stored one', async () => {
    isFailing = false;
    const { uploaded, last } = await upload({ isUserLoggedIn: true, activeDocumentType: 3 });
    expect([last, uploaded.mock.calls]).toEqual(['POST /profile/documents', [[undefined]]]);
    // The module can't be configured again once it has created a component, and `upload`
    // configures it on every call.
    TestBed.resetTestingModule();
    expect((await upload({ isUserLoggedIn: true, replaceDocument: { id: 5 } })).last).toBe('PUT /profile/documents/5');
  });

  it('keeps the token of a link within its part of the path, and emits nothing', async () => {
    const { uploaded, last } = await upload({ token: 'a/../b', activeDocumentType: 3 });
    // Unencoded, `a/../b` would be resolved by the URL parser and the path would end up as
    // `/profile/b/kyc`.
    expect([last, uploaded.mock.calls.length]).toEqual(['POST /profile/a%2F..%2Fb/kyc', 0]);
  });

  it('uploads the file and leaves the rest to a host that keeps its own records', async () => {
    const saveUpload = vi.fn(async () => undefined);
    const { uploaded, last } = await upload({ token: 't', saveUpload });
    // The file itself is the last thing sent, so no request to save a KYC document followed.
    expect(last).toMatch(/^PUT .*signed/);
    expect(uploaded).toHaveBeenCalledOnce();
    expect(saveUpload).toHaveBeenCalledWith({
      fileName: 'Scan.PDF',
      fileType: 'application/pdf',
      fileUrl: 'https://store.example/signed',
      fileKey: 'k1',
    });
  });

  it('says why a file was refused, and offers to try again', async () => {
    isFailing = true;
    const { text } = await upload({ isUserLoggedIn: true });
    expect(text).toContain('Not today.');
    expect(text).toContain('Try again');
  });
});
