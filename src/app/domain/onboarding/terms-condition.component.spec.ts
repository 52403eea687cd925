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

  async function show(answer: object | null, firstName?: string) {
    const fixture = TestBed.createComponent(TermsConditionComponent);
    fixture.componentRef.setInput('user', { id: 5, profile: { firstName } });
    TestBed.tick();
    backEnd.expectOne(({ url }) => url.endsWith('/users/5/terms/display')).flush(answer);
    await fixture.whenStable();
    return fixture;
  }

  it.each([
    [null, 'No Document Available...'],
    [{ result: { attachment: { attachmentContent: '<p onclick="x()">Hello<script>x()</script></p>' } } }, 'Hello'],
  ])('shows the response %o as "%s"', async (answer, text) => {
    const { nativeElement } = await show(answer);
    expect(nativeElement.textContent).toContain(text);
    expect(nativeElement.querySelector('script, [onclick]')).toBeNull();
  });

  it.each([
    ['Mara', 'Lumra Terms & Conditions-Mara.pdf'],
    [undefined, 'Lumra Terms & Conditions-.pdf'],
  ])('names the file downloaded for %s "%s"', async (firstName, name) => {
    const saved: string[] = [];
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
      saved.push(this.download);
    });
    URL.createObjectURL = () => 'blob:1';
    URL.revokeObjectURL = () => undefined;
    const { componentInstance } = await show(null, firstName);
    const downloaded = componentInstance.download();
    backEnd.expectOne(({ url }) => url.endsWith('/terms/download')).flush({ result: { Payload: '"/files/t.pdf"' } });
    await Promise.resolve();
    await vi.waitFor(() => backEnd.expectOne('/files/t.pdf').flush(new Blob()));
    await downloaded;
    expect(saved).toEqual([name]);
  });

  it('explains why a download failed', async () => {
    const failed = vi.spyOn(TestBed.inject(ToasterService), 'error');
    const { componentInstance } = await show(null);
    const downloaded = componentInstance.download();
    backEnd.expectOne(({ url }) => url.endsWith('/terms/download')).flush(null, { status: 500, statusText: '-' });
    await downloaded;
    expect(failed).toHaveBeenCalledWith('Some error occurred. Please try again');
  });
});
