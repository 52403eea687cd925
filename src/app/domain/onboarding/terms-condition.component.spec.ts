/*
 * Covers showing the terms and downloading them, with a mocked back end. Every test first renders
 * the component for user 5 and answers the request for the text; the download tests then start a
 * download and answer its requests in turn.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { ToasterService } from '@app/core/notices/toaster.service';
import { TermsConditionComponent } from './terms-condition.component';

describe('TermsConditionComponent', () => {
  let backEnd: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    backEnd = TestBed.inject(HttpTestingController);
  });
  afterEach(() => vi.restoreAllMocks());

  async function show(response: object | null, firstName?: string) {
    const fixture = TestBed.createComponent(TermsConditionComponent);
    fixture.componentRef.setInput('user', { id: 5, profile: { firstName } });
    // Runs change detection so that the component has received its user and sent the request
    // expected on the next line.
    TestBed.tick();
    backEnd.expectOne(({ url }) => url.endsWith('/users/5/terms/display')).flush(response);
    await fixture.whenStable();
    return fixture;
  }

  // An empty response shows the fallback text. In the second case the text has to survive while
  // the script element and the onclick attribute disappear.
  it.each([
    [null, 'No Document Available...'],
    [{ result: { attachment: { attachmentContent: '<p onclick="x()">Hello<script>x()</script></p>' } } }, 'Hello'],
  ])('shows the response %o as "%s"', async (response, text) => {
    const { nativeElement } = await show(response);
    expect(nativeElement.textContent).toContain(text);
    expect(nativeElement.querySelector('script, [onclick]')).toBeNull();
  });

  // Without a first name, nothing follows the hyphen, rather than the word "undefined".
  it.each([
    ['Mara', 'Lumra Terms & Conditions-Mara.pdf'],
    [undefined, 'Lumra Terms & Conditions-.pdf'],
  ])('names the file downloaded for %s "%s"', async (firstName, name) => {
    const fileNames: string[] = [];
    // Records the file name instead of starting a real download. It has to be a regular function,
    // because an arrow function wouldn't receive the clicked link as "this".
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
      fileNames.push(this.download);
    });
    URL.createObjectURL = () => 'blob:1';
    URL.revokeObjectURL = () => undefined;
    const { componentInstance } = await show(null, firstName);
    // Awaited only at the end, since it can't finish before both requests below are answered.
    const download = componentInstance.download();
    // The payload is JSON text within the response, hence the inner quotes; decoded, it's the path
    // requested next.
    backEnd.expectOne(({ url }) => url.endsWith('/terms/download')).flush({ result: { Payload: '"/files/t.pdf"' } });
    await Promise.resolve();
    // The file is requested only after the first response has been processed, so the expectation
    // is retried until then.
    await vi.waitFor(() => backEnd.expectOne('/files/t.pdf').flush(new Blob()));
    await download;
    expect(fileNames).toEqual([name]);
  });

  it('explains why a download failed', async () => {
    const error = vi.spyOn(TestBed.inject(ToasterService), 'error');
    const { componentInstance } = await show(null);
    const download = componentInstance.download();
    backEnd.expectOne(({ url }) => url.endsWith('/terms/download')).flush(null, { status: 500, statusText: '-' });
    // The promise resolves despite the status 500, so the failure reaches the user only through
    // the notice.
    await download;
    expect(error).toHaveBeenCalledWith('Some error occurred. Please try again');
  });
});
