/*
 * Exercises the purpose picker against a fake HTTP back end: a failed load and its repeat, a list
 * that is already there, and the attached file. `setUp` creates the component and waits until it
 * has settled, so its first request is pending by then if it sends one. The tests then answer
 * through `requests` and operate the field with key presses.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { DocumentService } from '@app/domain/documents/document.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { PurposeOfPaymentComponent } from './purpose-of-payment.component';

describe('PurposeOfPaymentComponent', () => {
  const documentTypes = [{ id: 21, title: 'Payment for goods' }];
  let backEnd: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    backEnd = TestBed.inject(HttpTestingController);
  });

  // `match` also takes the requests it returns off the open list. The second `requests()[0]` in a
  // test is therefore the repeated request, not the one already answered.
  const requests = () => backEnd.match(({ params }) => params.get('isPurpose') === 'true');

  async function setUp() {
    const fixture = TestBed.createComponent(PurposeOfPaymentComponent);
    await fixture.whenStable();
    const pressKey = async (key: string) => {
      const field = fixture.nativeElement.querySelector('ng-select input');
      field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
      await fixture.whenStable();
    };
    return { fixture, pressKey, component: fixture.componentInstance };
  }

  it('shows that the purposes failed to load, and reloads them when the empty list is opened', async () => {
    const error = vi.spyOn(TestBed.inject(ToasterService), 'error');
    const { pressKey, component } = await setUp();
    requests()[0].flush({ message: 'Back in a minute.' }, { status: 503, statusText: '-' });
    await vi.waitUntil(() => error.mock.calls.length);
    expect(error).toHaveBeenCalledWith('Back in a minute.');
    await pressKey('ArrowDown');
    requests()[0].flush({ documentTypes });
    await vi.waitUntil(() => document.querySelector('.ng-option')?.textContent.includes('goods'));
    await pressKey('Enter');
    expect(component.paymentPurpose()).toBe(21);
  });

  it('immediately shows the purposes that another picker has loaded', async () => {
    // This has to come before `setUp`, as the component reads the stored purposes once, while it
    // is created.
    TestBed.inject(DocumentService).setPurposeDocs(documentTypes);
    const { pressKey } = await setUp();
    await pressKey('ArrowDown');
    // No request may have gone out, neither on creation nor on opening the list.
    expect([requests().length, document.querySelector('.ng-option')?.textContent.trim()]).toEqual([
      0,
      'Payment for goods',
    ]);
  });

  it.each(['invoice.pdf', 'invoice.xlsx', 'contract.docx'])('keeps %s until it is removed', async (name) => {
    const { fixture, component } = await setUp();
    const file = new File(['paid'], name);
    const fileInput = fixture.nativeElement.querySelector('[type=file]');
    // A browser accepts only a `FileList` for `files`, so the property is redefined on this
    // element to hold a plain array.
    Object.defineProperty(fileInput, 'files', { value: [file] });
    fileInput.dispatchEvent(new Event('change'));
    await fixture.whenStable();
    expect(component.purposeDocument()).toBe(file);
    fixture.nativeElement.querySelector(`[aria-label="Remove ${name}"]`).click();
    expect(component.purposeDocument()).toBeUndefined();
  });
});
