/*
 * Drives the upload box through a real form and the real drawer, with only the HTTP back end
 * replaced. A typical test opens the drawer, picks files, clicks buttons by their names and then
 * answers the two requests that each file makes: one for an upload link, one to that link. The box
 * sends files one after another, so the answers have to be given in the same order, and the
 * helpers settle after each step to let the next request go out.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';

import { ToasterService } from '@app/core/notices/toaster.service';
import { UploadBoxComponent } from './upload-box.component';
import './upload-drawer.component'; // loaded here, so that it doesn't count towards a test's timeout

const stored = { id: 7, typeId: 1, name: 'kyc/old.pdf', size: 0, url: '/files/old.pdf' };

/**
 * The template reads form.value.proofs at the moment onDone fires, so the recorded calls also
 * prove that the form holds the new keys before the host is told.
 */
@Component({
  imports: [ReactiveFormsModule, UploadBoxComponent],
  template: `
    <form [formGroup]="form">
      <app-upload-box
        label="Proofs"
        formControlName="proofs"
        [allowMultiple]="allowMultiple()"
        [(shouldClose)]="isSaved"
        (onDone)="done($event, form.value.proofs)"
        (onDelete)="deleted($event)"
      />
    </form>
  `,
})
class HostComponent {
  readonly allowMultiple = signal(true);
  readonly isSaved = signal(false);
  /**
   * Typed as unknown because the control starts with stored records and holds plain string keys
   * after an upload.
   */
  readonly form = new FormGroup({ proofs: new FormControl<unknown>([stored]) });
  readonly done = vi.fn();
  readonly deleted = vi.fn();
}

describe('UploadBoxComponent', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let backEnd: HttpTestingController;

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
    backEnd = TestBed.inject(HttpTestingController);
    await fixture.whenStable();
  });
  // Destroying the host makes the box close its drawer, which would otherwise stay in the document
  // and be found by the next test.
  afterEach(() => fixture.destroy());

  const drawer = () => document.querySelector('app-upload-drawer');
  const rows = () => [...drawer()!.querySelectorAll('li')];
  const click = async (name: string, within: Element = drawer()!) => {
    const buttons = [...within.querySelectorAll('button')];
    // The start of the name is enough, and an aria-label takes precedence over the visible text. A
    // button that isn't found fails the test here.
    buttons.find((button) => (button.ariaLabel ?? button.textContent).trim().startsWith(name))!.click();
    await settle();
  };
  // The timeout lets pending promises and zero-delay timers run first; only then is it worth
  // waiting for Angular to render the result.
  const settle = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  const open = async () => {
    await click('Change', fixture.nativeElement);
    // The drawer's code is loaded on demand, so its appearance is polled for instead of expected
    // after a single turn.
    await vi.waitFor(() => expect(drawer()).not.toBeNull());
    await settle();
  };
  const selectFiles = async (...files: File[]) => {
    const field = drawer()!.querySelector('input')!;
    // A script can't put an array into a file field, so a property on the element hides the
    // built-in one. It's configurable because a test may pick files twice in the same field.
    Object.defineProperty(field, 'files', { value: files, configurable: true });
    field.dispatchEvent(new Event('change'));
    await settle();
  };
  // All files share one name, so tests tell them apart by their size in bytes.
  const pdf = (size = 1) => new File(['x'.repeat(size)], 'scan.pdf', { type: 'application/pdf' });
  /** Answers the requests for the next file, and returns the file's size. */
  const completeUpload = async (key: string, status = 200) => {
    // Fails unless exactly one such request is open, which also proves that two files are never
    // under way together.
    const { request, flush } = bound(backEnd.expectOne(({ url }) => url.endsWith('/upload-link')));
    flush({ key, link: `/store/${key}` });
    backEnd.expectOne(`/store/${key}`).flush('', { status, statusText: '-' });
    await settle();
    return request.body.size;
  };
  // Taking flush out of the request by destructuring would lose its `this`, hence the bind.
  const bound = (test: ReturnType<HttpTestingController['expectOne']>) => ({
    request: test.request,
    flush: test.flush.bind(test),
  });

  it('uploads each file once, continues after a failure, and hands over all keys in the order picked', async () => {
    const failed = vi.spyOn(TestBed.inject(ToasterService), 'error');
    await open();
    await selectFiles(pdf(1), pdf(2));
    await click('Done');
    await completeUpload('a');
    await completeUpload('b', 500);
    expect(failed).toHaveBeenCalledWith('Something went wrong. Please try again.');
    expect(host.done).not.toHaveBeenCalled();

    await click('Try again');
    // Size 2 shows that the retry begins with the file that failed; the first one already has its
    // key "a" and is skipped.
    expect(await completeUpload('c')).toBe(2);
    await click('Done'); // as if the host had failed to save
    // The second "Done" finds nothing left to upload and just hands over the same keys again.
    expect(host.done.mock.calls).toEqual([
      ['proofs', ['a', 'c']],
      ['proofs', ['a', 'c']],
    ]);
    backEnd.verify();

    host.isSaved.set(true);
    await settle();
    // The box resets in an effect, which starts a timer that sets isSaved back to false. That
    // timer may start only at the end of the first wait, so a second one is needed.
    await settle();
    expect([host.isSaved(), drawer()]).toEqual([false, null]);
    // The form passed the keys on without writing them back to the box, so its stored document is
    // still there once the picks are dropped.
    expect(fixture.nativeElement.textContent).toContain('old.pdf');
    expect(fixture.nativeElement.textContent).not.toContain('scan.pdf');
  });

  it('removes exactly the selected row, and leaves stored documents to the host', async () => {
    await open();
    await selectFiles(pdf(1), pdf(2), pdf(3));
    // The newest pick comes first, so the rows have sizes 3, 2 and 1, followed by the stored
    // document. Row 1 is the file of size 2; once it's gone, row 2 is the stored document.
    await click('Remove', rows()[1]);
    await click('Remove', rows()[2]);
    expect(host.deleted).toHaveBeenCalledWith({ file: stored, control: 'proofs' });
    await click('Done');
    expect([await completeUpload('a'), await completeUpload('b')]).toEqual([1, 3]);
  });

  it('keeps only the latest file if just one is allowed', async () => {
    host.allowMultiple.set(false);
    await open();
    await selectFiles(pdf(1));
    await click('Done');
    await completeUpload('a');
    await selectFiles(pdf(2));
    // The second pick replaces the first, although that was uploaded, and any pick hides the
    // stored document, which leaves one row.
    expect(rows()).toHaveLength(1);
    await click('Done');
    await completeUpload('b');
    expect(host.done.mock.lastCall).toEqual(['proofs', ['b']]);
  });

  it('uploads dropped files immediately', async () => {
    await open();
    const items = [pdf(1), pdf(2)].map((file) => ({
      kind: 'file',
      getAsFile: () => file,
      webkitGetAsEntry: () => null,
    }));
    drawer()!
      .querySelector('label')!
      .dispatchEvent(Object.assign(new Event('drop'), { dataTransfer: { items } }));
    await settle();
    await completeUpload('a');
    await completeUpload('b');
    // The keys are handed over once for the whole drop, not once per file.
    expect(host.done).toHaveBeenCalledExactlyOnceWith('proofs', ['a', 'b']);
  });

  it('sends nothing after "Cancel"', async () => {
    await open();
    await selectFiles(pdf());
    await click('Cancel');
    await open();
    await click('Done');
    // "Cancel" dropped the pick, so "Done" has nothing to send: it closes the drawer and leaves
    // the form's value alone.
    expect([drawer(), host.form.value.proofs]).toEqual([null, [stored]]);
    backEnd.verify();
  });
});
